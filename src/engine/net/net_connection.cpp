/*
 * Drives the client's end of a session from Idle through Joining to Joined, and to Recovering when
 * the server falls silent. Pump drains ENet's events, hands packets to Receive, then checks the
 * timeouts and flushes. A link can be replaced, while the session's unit counts and the token
 * outlive it, so a Welcome on a new link continues where the old one stopped. Handlers may call
 * Connect or Disconnect, so state is changed before an event is raised and link_ is tested again
 * afterwards.
 */
#include "engine/net/net_connection.h"
#include "engine/net/session.h"
#include "engine/object/guard.h"
#include "engine/time/time.h"

using net::PacketKind, net::PacketReader, net::PacketWriter;

struct NetConnection::Link {
    net::HostPtr host;
    ENetPeer* server;
    float closing = 0;
};

NetConnection::NetConnection() : session_(std::make_unique<net::Session>()) {}

NetConnection::~NetConnection() {
    Disconnect();
    // Disconnect has moved the current link to closing_ as well, and nobody will pump these links
    // again, so each gets an immediate notice.
    for (auto& link : closing_) enet_peer_disconnect_now(link->server, 0);
}

template<class F> void NetConnection::Raise(HostId remote, F event) {
    try {
        event();
    } catch (const std::exception& e) {
        if (onException)
            Guard("onException", [&] { onException(remote, e); });
        else
            LogException("network event", e.what());
    }
}

void NetConnection::SetState(State s) {
    state_ = s;
    // HandleTimeouts measures the join and recovery limits from here.
    inState_ = 0;
}

bool NetConnection::Open() {
    sinceAttempt_ = 0;
    // The session's pointer leads into the host that the next line destroys, so it is cleared
    // first.
    session_->link = nullptr;
    link_ = nullptr;
    net::HostPtr host = net::MakeHost(nullptr, 1);
    ENetPeer* server = host ? net::Connect(*host, {ip_, target_.server.port}) : nullptr;
    if (!server) return false;
    link_ = std::make_unique<Link>(std::move(host), server);
    return true;
}

// Replaces the session after disconnecting, so no counts or unconfirmed units from the previous
// server carry over. On failure the state stays Idle, because Joining is set last.
bool NetConnection::Connect(const NetTarget& target) {
    Disconnect();
    *session_ = {};
    token_ = {};
    target_ = target;
    pumpedAt_ = Time::unscaled;
    ENetAddress address{};
    if (enet_address_set_host(&address, target.server.host.c_str()) != 0) return false;
    ip_ = address.host;
    if (!Open()) return false;
    SetState(State::Joining);
    return true;
}

void NetConnection::Disconnect() {
    if (link_) {
        net::Close(*link_->server);
        net::Flush(*link_->host); // sent now, because the program may end, or not call Pump for a while
        closing_.push_back(std::move(link_));
    }
    session_->link = nullptr;
    id_ = noHost;
    peers_.clear();
    SetState(State::Idle);
}

void NetConnection::Pump() {
    float step = net::SecondsSinceLast(pumpedAt_);
    // Old links are still serviced so that ENet can finish delivering; packets arriving on them
    // are dropped. A link goes when its disconnection is complete or after times.join seconds.
    std::erase_if(closing_, [&](auto& link) {
        ENetEvent e;
        bool gone = (link->closing += step) > times.join;
        while (net::Next(*link->host, e)) {
            net::PacketPtr packet(e.packet);
            gone |= e.type == ENET_EVENT_TYPE_DISCONNECT;
        }
        return gone;
    });
    ENetEvent e;
    while (link_ && net::Next(*link_->host, e)) {
        net::PacketPtr packet(e.packet);
        if (e.type == ENET_EVENT_TYPE_CONNECT)
            net::Transmit(*link_->server,
                PacketWriter(PacketKind::Hello).Add(target_.version).Add(token_).Add(session_->ReceivedCount()), true);
        else if (e.type == ENET_EVENT_TYPE_DISCONNECT)
            End(NetError::ClosedByServer, "closed by the server");
        else if (packet)
            try {
                PacketReader reader(*packet);
                Receive(reader, e.channelID == net::reliableChannel);
            } catch (const net::Malformed& m) {
                Raise(serverHost, [&] { ::Call(onError, NetProblem{NetError::Malformed, m.what()}); });
            }
    }
    HandleTimeouts(step);
    session_->Confirm();
    if (link_) net::Flush(*link_->host);
}

// With the default times, a link silent for over 5 s is replaced at once, and further attempts
// follow just after 6, 12, 18 and 24 s of Recovering. Past 30 s the connection ends before a fifth
// retry. If Open fails, the next attempt comes after times.retry.
void NetConnection::HandleTimeouts(float step) {
    inState_ += step;
    if (state_ == State::Joining && inState_ > times.join) End(NetError::NoResponse, "no response from the server");
    if (state_ == State::Joined && session_->UpdateSilence(step) > times.silence) {
        if (!target_.recover) return End(NetError::Lost, "the server has gone silent");
        SetState(State::Recovering);
        Open();
        Raise(serverHost, [&] { ::Call(onOffline); });
    } else if (state_ == State::Recovering) {
        if (inState_ > times.recovery) return End(NetError::Lost, "the server did not come back");
        if ((sinceAttempt_ += step) > times.retry) Open();
    }
}

void NetConnection::End(NetError error, const char* comment) {
    bool joining = state_ == State::Joining;
    // Destroyed here so that Disconnect doesn't put it in closing_, where it would only wait for a
    // server that is gone or has turned us away. `joining` must be read before Disconnect sets
    // Idle.
    link_ = nullptr;
    Disconnect();
    Raise(serverHost, [&] { ::Call(joining ? onJoin : onLeave, NetProblem{error, comment}); });
}

void NetConnection::Receive(PacketReader& packet, bool reliable) {
    auto kind = packet.Take<PacketKind>();
    if (kind == PacketKind::Refused) {
        auto why = packet.Take<NetError>();
        // None would tell onJoin that joining succeeded, so it is replaced.
        return End(why == NetError::None ? NetError::Malformed : why, "refused by the server");
    }
    if (kind == PacketKind::Welcome) return Welcome(packet);
    if (state_ != State::Joined && !reliable) return; // the packet has overtaken a Welcome that had to be resent
    if (state_ != State::Joined) throw net::Malformed();
    if (kind == PacketKind::Confirm) return session_->DropConfirmed(packet.Take<uint32_t>());
    // Counted even if Deliver then rejects it: the server keeps its own count of the reliable
    // units it sent, and a mismatch would make it resend or drop the wrong ones after a
    // reconnection.
    if (reliable) session_->CountReceived();
    Deliver(kind, packet);
}

void NetConnection::Welcome(PacketReader& packet) {
    bool back = state_ == State::Recovering;
    if (!back && state_ != State::Joining) throw net::Malformed();
    auto id = packet.Take<HostId>();
    auto token = packet.Take<net::Token>();
    auto received = packet.Take<uint32_t>();
    auto port = packet.Take<uint16_t>();
    session_->Resume(link_->server, received); // after the parsing, because a malformed packet must not change anything
    id_ = id;
    token_ = token;
    publicAddress_ = {std::string(packet.Rest()), port};
    SetState(State::Joined);
    Raise(serverHost, [&] { back ? ::Call(onOnline) : ::Call(onJoin, NetProblem()); });
}

void NetConnection::Deliver(PacketKind kind, PacketReader& unit) {
    if (kind == PacketKind::Message) {
        CountReceived(unit.Rest());
        return Raise(serverHost, [&] { ::Call(onMessage, serverHost, unit.Rest()); });
    }
    if (kind == PacketKind::Call) {
        auto sender = unit.Take<HostId>();
        auto number = unit.Take<uint16_t>();
        CountReceived(unit.Rest());
        return Raise(sender, [&] {
            if (!onCall || !onCall(sender, number, unit.Rest()))
                ::Call(onWarning, NetProblem{NetError::UnknownCall, "call " + std::to_string(number)});
        });
    }
    // Braces evaluate the Takes from left to right, as the packet's layout requires. `custom`
    // points into the packet, so handlers can use it only during the call.
    Membership m{unit.Take<HostId>(), unit.Take<HostId>(), unit.Take<int32_t>(), unit.Rest()};
    const std::pair<PacketKind, const Action<const Membership&>&> events[] = {{PacketKind::Joined, onPeerJoin},
        {PacketKind::Left, onPeerLeave}, {PacketKind::Offline, onPeerOffline}, {PacketKind::Online, onPeerOnline}};
    for (auto& [k, event] : events)
        if (k == kind) {
            if (kind == PacketKind::Left)
                peers_.erase({m.group, m.member});
            else if (m.member != id_)
                peers_.insert({m.group, m.member});
            return Raise(m.member, [&] { ::Call(event, m); });
        }
    throw net::Malformed();
}

void NetConnection::CountReceived(std::string_view bytes) {
    ++traffic_.received;
    traffic_.bytesReceived += int64_t(bytes.size());
}

bool NetConnection::Transmit(const std::string& unit, bool reliable, size_t payload) {
    // id_ stays set during Recovering, so reliable units are still accepted then and wait in the
    // session for the next link.
    if (id_ == noHost || !session_->Send(unit, reliable)) return false;
    ++traffic_.sent;
    traffic_.bytesSent += int64_t(payload);
    return true;
}

bool NetConnection::Send(const SendContext& context, std::string_view unit) {
    return Transmit(PacketWriter(PacketKind::Message).AddBytes(unit), context.reliable, unit.size());
}

bool NetConnection::Call(
    const std::vector<HostId>& to, const SendContext& context, uint16_t number, std::string_view payload) {
    // Two targets and 10 bytes of payload give 1 + 1 + 2 + 8 + 2 + 10 = 24 bytes, of which the
    // traffic counts 10. Relay reads the fields in this order.
    PacketWriter unit(PacketKind::Call);
    unit.Add(context.loopback).Add(uint16_t(to.size()));
    for (HostId id : to) unit.Add(id);
    return Transmit(unit.Add(number).AddBytes(payload), context.reliable, payload.size());
}

bool NetConnection::GetPublicAddress(NetAddress& address) const {
    // publicAddress_ keeps its old value after a disconnection, so id_ decides.
    if (id_ == noHost) return false;
    address = publicAddress_;
    return true;
}

NetStatistics NetConnection::Statistics() const {
    return {state_ == State::Joined, 0, int(peers_.size()), {}, traffic_};
}
