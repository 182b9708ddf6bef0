// Internals of the networking kit: ENet on the engine's clock, the packets, and sessions. A link is an ENet connection,
// and a session survives the loss of its link.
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
using Token = std::array<uint8_t, 16>; // proves to the server that a session belongs to this client

// The first byte of a packet. For each kind: who sends it, and what follows, with the size in bytes. Numbers are
// little-endian.
enum class PacketKind : uint8_t {
    Hello,   // client: version (16), token (16; 0: a new session), count of units received (4)
    Welcome, // server: host ID (4), token (16), count of units received (4), the client's public port (2) and address
    Refused, // server: NetError (4)
    Confirm, // either: count of units received (4)
    // Messages and all kinds below are units. Reliable units are counted.
    Message, // either: bytes
    Call,    // client: loopback (1), number of targets (2), targets (4 each), call number (2), bytes
             // server: sender (4), call number (2), bytes
    Joined,  // server: member (4), group (4), number of members (4), the member's custom data
    Left,    // server: member (4), group (4), number of members (4)
    Offline, // server: like Left
    Online   // server: like Left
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

// Returns the seconds since `last` and sets `last` to now. A long frame counts as 0.25 s, because nothing could be
// received during it.
float SecondsSinceLast(double& last);

HostPtr MakeHost(const ENetAddress* bound, size_t peers);
bool Next(ENetHost& host, ENetEvent& event); // sends and receives; returns false if there are no more events
void Flush(ENetHost& host);
ENetPeer* Connect(ENetHost& host, const ENetAddress& server);
void DisableTimeout(ENetPeer& link); // disables ENet's timeout: we decide when a link is dead
void Close(ENetPeer& link);          // closes the link once everything sent has arrived
bool Transmit(ENetPeer& link, const std::string& packet, bool reliable);

// One end of a session. When it gets a new link, it resends the reliable units that the other end hasn't confirmed.
class Session {
public:
    ENetPeer* link = nullptr;
    bool Send(const std::string& unit, bool reliable); // without a link, reliable units wait and others are lost
    void CountReceived() { ++received_; }
    uint32_t ReceivedCount() const { return received_; }
    // Drops the reliable units that the other end has received. `count` is how many it has received in this session.
    void DropConfirmed(uint32_t count);
    bool AreAllMessagesConfirmed() const { return !link || unconfirmed_.empty(); }
    void Resume(ENetPeer* newLink, uint32_t confirmed);
    void Confirm(); // once per pump: confirms what has arrived, and shows that this end is alive
    // Returns how long the other end has been silent, in seconds. `step`: seconds since the previous call.
    float UpdateSilence(float step);

private:
    std::deque<std::string> unconfirmed_;
    size_t waiting_ = 0; // bytes in unconfirmed_
    uint32_t confirmed_ = 0, received_ = 0, reportedCount_ = 0;
    double pingedAt_ = 0;
    float silence_ = 0;
    enet_uint32 heard_ = 0;
};
}
