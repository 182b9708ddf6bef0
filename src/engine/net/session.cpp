#include "engine/net/session.h"
#include "engine/time/time.h"
#include <algorithm>
#include <random>
#include <utility>

namespace net {
namespace {
constexpr enet_uint8 unreliableChannel = 1, channelCount = 2;

void SetClock() { enet_time_set(enet_uint32(uint64_t(Time::unscaled * 1000))); }
}

float SecondsSinceLast(double& last) {
    return std::min(float(Time::unscaled - std::exchange(last, Time::unscaled)), 0.25f);
}

HostPtr MakeHost(const ENetAddress* bound, size_t peers) {
    static const bool ready = enet_initialize() == 0;
    HostPtr host(ready ? enet_host_create(bound, peers, channelCount, 0, 0) : nullptr);
    if (!host) return nullptr;
    host->maximumPacketSize = largestUnit;
    // ENet's own seed can be the same for two hosts created in the same second.
    host->randomSeed = std::random_device()();
    return host;
}

bool Next(ENetHost& host, ENetEvent& event) {
    SetClock();
    return enet_host_service(&host, &event, 0) > 0;
}

void Flush(ENetHost& host) {
    SetClock();
    enet_host_flush(&host);
}

ENetPeer* Connect(ENetHost& host, const ENetAddress& server) {
    ENetPeer* link = enet_host_connect(&host, &server, channelCount, 0);
    if (link) DisableTimeout(*link);
    return link;
}

void DisableTimeout(ENetPeer& link) {
    constexpr enet_uint32 never = 24 * 3600 * 1000;
    enet_peer_timeout(&link, 0, never, never);
}

void Close(ENetPeer& link) {
    enet_peer_timeout(&link, 0, 0, 0); // restores ENet's default timeout, because the other end may be gone
    enet_peer_disconnect_later(&link, 0);
}

bool Transmit(ENetPeer& link, const std::string& packet, bool reliable) {
    PacketPtr p(enet_packet_create(packet.data(), packet.size(),
        enet_uint32(reliable ? ENET_PACKET_FLAG_RELIABLE : ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT)));
    if (enet_peer_send(&link, reliable ? reliableChannel : unreliableChannel, p.get()) != 0) return false;
    p.release();
    return true;
}

bool Session::Send(const std::string& unit, bool reliable) {
    if (unit.size() > largestUnit || (reliable && waiting_ + unit.size() > mostWaiting)) return false;
    if (reliable) {
        unconfirmed_.push_back(unit);
        waiting_ += unit.size();
    }
    return !link || Transmit(*link, unit, reliable) || reliable; // a reliable unit is resent over the next link
}

void Session::DropConfirmed(uint32_t count) {
    uint32_t more = count - confirmed_;
    if (more > unconfirmed_.size()) {
        if (int32_t(more) < 0) return; // an older confirmation that arrived late
        throw Malformed();
    }
    for (confirmed_ = count; more > 0; --more) {
        waiting_ -= unconfirmed_.front().size();
        unconfirmed_.pop_front();
    }
}

void Session::Resume(ENetPeer* newLink, uint32_t confirmed) {
    DropConfirmed(confirmed);
    link = newLink;
    silence_ = 0;
    for (auto& unit : unconfirmed_) Transmit(*link, unit, true);
}

// Limits the time after which ENet resends a lost packet. ENet doubles it after each loss, so on a connection that
// loses many packets, everything after a lost packet would wait for minutes. One doubling remains, because resending
// too early would overload a connection that is merely slow.
static void LimitResendDelay(ENetPeer& link) {
    const enet_uint32 longest = 2 * (link.roundTripTime + 4 * link.roundTripTimeVariance);
    auto& unanswered = link.sentReliableCommands; // oldest first
    auto commandAt = [](ENetListIterator place) { return reinterpret_cast<ENetOutgoingCommand*>(place); };
    for (auto place = enet_list_begin(&unanswered); place != enet_list_end(&unanswered); place = enet_list_next(place))
        commandAt(place)->roundTripTimeout = std::min(commandAt(place)->roundTripTimeout, longest);
    if (enet_list_empty(&unanswered)) return;
    auto* oldest = commandAt(enet_list_begin(&unanswered));
    link.nextTimeout = oldest->sentTime + oldest->roundTripTimeout;
}

void Session::Confirm() {
    if (!link) return;
    if (std::exchange(reportedCount_, received_) != received_)
        Transmit(*link, PacketWriter(PacketKind::Confirm).Add(received_), false);
    // Pings every second. ENet itself would wait for the response to the previous ping, which takes longer than
    // NetTimes::silence on a poor connection.
    constexpr double signOfLife = 1; // seconds
    if (Time::unscaled - pingedAt_ < signOfLife) return;
    pingedAt_ = Time::unscaled;
    enet_peer_ping(link);
    LimitResendDelay(*link);
}

float Session::UpdateSilence(float step) {
    if (link && std::exchange(heard_, link->lastReceiveTime) != link->lastReceiveTime) return silence_ = 0;
    return silence_ += step;
}
}
