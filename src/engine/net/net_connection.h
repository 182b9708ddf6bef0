#pragma once
#include "engine/net/net_types.h"
#include "engine/object/fn.h"
#include <memory>
#include <set>
#include <vector>

namespace net {
class PacketReader;
class Session;
enum class PacketKind : uint8_t;
}

struct NetAddress {
    std::string host;
    uint16_t port = 0;
};
struct NetTarget {
    NetAddress server;
    NetVersion version{};
    bool recover = false; // true: reconnects after an outage, and continues the session
};
struct NetTraffic {
    int64_t bytesSent = 0, bytesReceived = 0, sent = 0, received = 0;
};
struct NetStatistics {
    bool serverUdp = false;
    int directPeers = 0, remotePeers = 0; // all calls go through the server, so all peers are remote
    NetTraffic tcp, udp;                  // tcp: always 0, because everything is sent over UDP
};

// The client's end of a connection to one game server. A unit is a message or a call. Units arrive whole, and reliable
// ones arrive in order. All events are raised inside Pump. If a handler throws, onException is called.
class NetConnection {
public:
    NetConnection();
    ~NetConnection(); // notifies the server, but doesn't wait for a response
    NetConnection(const NetConnection&) = delete;

    bool Connect(const NetTarget& target); // returns false if it fails immediately; otherwise onJoin reports the result
    void Disconnect();                     // disconnects once everything sent has arrived; raises no event
    void Pump();                           // call this once per frame

    // Sends the unit to the server. Returns false if we haven't joined the server, or if there is too much data.
    bool Send(const SendContext& context, std::string_view unit);
    // Calls the hosts and groups in `to`. This only reaches groups that we are in, and their members. Returns false if
    // we haven't joined the server, or if there is too much data. Returns true even if the call reaches nobody.
    bool Call(const std::vector<HostId>& to, const SendContext& context, uint16_t number, std::string_view payload);

    HostId LocalId() const { return id_; }
    bool GetPublicAddress(NetAddress& address) const; // false: not known yet
    NetStatistics Statistics() const;

    NetTimes times;
    Action<const NetProblem&> onJoin;           // called when joining succeeded (error None) or failed
    Action<const NetProblem&> onLeave;          // the server or the network has ended the connection
    Action<HostId, std::string_view> onMessage; // sender, unit
    Fn<bool(HostId sender, uint16_t number, std::string_view payload)> onCall; // returns false if `number` is unknown
    Action<> onOffline, onOnline; // called when the connection is lost, and when it has recovered
    Action<const Membership&> onPeerJoin, onPeerLeave, onPeerOffline, onPeerOnline;
    Action<const NetProblem&> onWarning, onError;
    Action<HostId, const std::exception&> onException;

private:
    struct Link;
    enum class State { Idle, Joining, Joined, Recovering };
    bool Open();
    void Welcome(net::PacketReader& packet);
    void Receive(net::PacketReader& packet, bool reliable);
    void Deliver(net::PacketKind kind, net::PacketReader& unit);
    void HandleTimeouts(float step);
    void SetState(State s);
    void End(NetError error, const char* comment);
    void CountReceived(std::string_view bytes);
    bool Transmit(const std::string& unit, bool reliable, size_t payload);
    template<class F> void Raise(HostId remote, F event);

    State state_ = State::Idle;
    float inState_ = 0, sinceAttempt_ = 0;
    NetTarget target_;
    uint32_t ip_ = 0; // looked up only once, because a lookup during an outage would block the frame
    std::unique_ptr<net::Session> session_;
    std::unique_ptr<Link> link_;
    std::vector<std::unique_ptr<Link>> closing_; // still delivering what was sent before Disconnect
    std::array<uint8_t, 16> token_{};            // proves that the session is ours
    HostId id_ = noHost;
    NetAddress publicAddress_;
    std::set<std::pair<HostId, HostId>> peers_; // group, member
    NetTraffic traffic_;
    double pumpedAt_ = 0;
};
