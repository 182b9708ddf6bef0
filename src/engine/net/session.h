// For the kit's own sources: ENet on the engine's clock, the packets, and sessions that outlive their links.
#pragma once
#include "engine/net/net_types.h"
#include <cstring>
#include <deque>
#include <enet/enet.h>
#include <memory>
#include <stdexcept>

namespace net {
inline constexpr size_t largestUnit = 4 << 20, mostWaiting = 64 << 20;
inline constexpr enet_uint8 reliableChannel = 0;
using Token = std::array<uint8_t, 16>; // proves to the server whose session it is

enum class PacketKind : uint8_t {
    Hello,   // client: version, token (0: a new session), count of units received
    Welcome, // server: host id, token, count, the client's public address and port
    Refused, // server: error
    Confirm, // either: count
    Message, // from here on units: counted when reliable. The bytes
    Call,    // client: loopback, number of targets, targets, call number, bytes; server: sender, call number, bytes
    Joined,  // server: member, group, count, custom
    Left,    // server: member, group, count
    Offline, // server: as Left
    Online   // server: as Left
};

struct Malformed : std::runtime_error {
    Malformed() : std::runtime_error("malformed packet") {}
};

class PacketWriter {
public:
    explicit PacketWriter(PacketKind k) { Add(k); }
    template<class T> PacketWriter& Add(const T& v) {
        static_assert(std::is_trivially_copyable_v<T>);
        bytes_.append(reinterpret_cast<const char*>(&v), sizeof v);
        return *this;
    }
    PacketWriter& AddBytes(std::string_view b) {
        bytes_ += b;
        return *this;
    }
    operator const std::string&() const { return bytes_; }

private:
    std::string bytes_;
};

class PacketReader {
public:
    explicit PacketReader(const ENetPacket& p) : left_(reinterpret_cast<const char*>(p.data), p.dataLength) {}
    template<class T> T Take() {
        static_assert(std::is_trivially_copyable_v<T>);
        if (left_.size() < sizeof(T)) throw Malformed();
        T v;
        std::memcpy(&v, left_.data(), sizeof v);
        left_.remove_prefix(sizeof v);
        return v;
    }
    std::string_view Rest() const { return left_; }

private:
    std::string_view left_;
};

struct HostDeleter {
    void operator()(ENetHost* h) const { enet_host_destroy(h); }
};
using HostPtr = std::unique_ptr<ENetHost, HostDeleter>;
struct PacketDeleter {
    void operator()(ENetPacket* p) const { enet_packet_destroy(p); }
};
using PacketPtr = std::unique_ptr<ENetPacket, PacketDeleter>;

// The seconds since `last`, which becomes now. A frame that took long counts little: nobody listened meanwhile.
float StepSince(double& last);

HostPtr MakeHost(const ENetAddress* bound, size_t peers);
bool Next(ENetHost& host, ENetEvent& event); // sends, receives; false when nothing is left to tell
void Flush(ENetHost& host);
ENetPeer* Connect(ENetHost& host, const ENetAddress& server);
void KeepAlive(ENetPeer& link); // whether a link is dead is our decision, not ENet's
void Close(ENetPeer& link);     // once all that was sent has arrived
bool Transmit(ENetPeer& link, const std::string& packet, bool reliable);

// One end of a session. What the other end has not confirmed goes out again when a new link takes over.
class Session {
public:
    ENetPeer* link = nullptr;
    bool Send(const std::string& unit, bool reliable); // without a link reliable ones wait
    void CountReceived() { ++received_; }
    uint32_t ReceivedCount() const { return received_; }
    void Confirmed(uint32_t count); // by the other end
    bool IsHeard() const { return !link || unconfirmed_.empty(); }
    void Resume(ENetPeer* newLink, uint32_t confirmed);
    void Confirm(); // once a pump: tells the other end what has arrived, and that this one is there
    // How long the other end has been silent, when the last question was `step` seconds ago.
    float Silence(float step);

private:
    std::deque<std::string> unconfirmed_;
    size_t waiting_ = 0; // bytes of them
    uint32_t confirmed_ = 0, received_ = 0, told_ = 0;
    double pingedAt_ = 0;
    float silence_ = 0;
    enet_uint32 heard_ = 0;
};
}
