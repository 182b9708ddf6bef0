/*
 * Accepts clients on one ENet host and relays calls between them. A new link waits among the
 * strangers until its Hello arrives; Greet then ties it to a new Client or to one that has come
 * back, and later packets find that client through the id stored in the link. Groups decide who
 * can call whom and who hears about whom. A client leaves through Remove, whether it disconnected,
 * sent a malformed packet or fell silent, so the groups hold current clients only and onLeave is
 * raised once.
 */
#include "engine/net/net_server.h"
#include "engine/net/session.h"
#include "engine/object/guard.h"
#include "engine/time/time.h"
#include <algorithm>
#include <map>
#include <random>
#include <set>
#include <span>

using net::PacketKind, net::PacketReader, net::PacketWriter;

namespace {
struct Client {
    net::Token token;
    net::Session session;
    bool offline = false;
};

// The data pointer carries the id itself, not an address. A link that hasn't been greeted yields
// 0, noHost, which is no client's id because ids start at 2.
HostId IdOf(const ENetPeer& link) { return HostId(reinterpret_cast<intptr_t>(link.data)); }

net::Token NewToken() {
    std::random_device random;
    net::Token token;
    for (auto& byte : token) byte = uint8_t(random());
    return token;
}
}

struct NetServer::Core {
    NetServer& events;
    net::HostPtr host;
    NetVersion version;
    // Clients and groups draw from this one counter, so a call target is never ambiguous.
    HostId lastId = serverHost;
    std::map<HostId, Client> clients = {};
    std::map<HostId, std::map<HostId, std::string>> groups = {}; // by group and member: the member's custom data
    // Links that haven't sent a Hello yet, with the seconds since they connected.
    std::map<ENetPeer*, float> strangers = {};
    // Links being opened or closed, with the seconds that this has taken so far.
    std::map<ENetPeer*, float> passing = {};
    double pumpedAt = Time::unscaled;

    void Handle(ENetEvent& e);
    void Receive(ENetPeer& link, PacketReader packet, bool reliable);
    void Greet(ENetPeer& link, PacketReader& hello);
    void Refuse(ENetPeer& link, NetError why);
    void Relay(HostId sender, PacketReader& call, bool reliable);
    void Watch(float step);
    void DropUnidentified(float step);
    void Remove(HostId id);
    void TellGroups(HostId id, PacketKind what);
    void Tell(HostId to, PacketKind what, HostId member, HostId group);
};

NetServer::NetServer(const char* address, uint16_t port, const NetVersion& version) {
    ENetAddress bound{};
    bound.port = port;
    constexpr size_t mostClients = 256;
    if (enet_address_set_host_ip(&bound, address) == 0)
        core_.reset(new Core{.events = *this, .host = net::MakeHost(&bound, mostClients), .version = version});
    if (!core_ || !core_->host)
        throw std::runtime_error("cannot listen on " + std::string(address) + ":" + std::to_string(port));
}

NetServer::~NetServer() = default;

uint16_t NetServer::Port() const { return core_->host->address.port; }

void NetServer::Pump() {
    float step = net::SecondsSinceLast(core_->pumpedAt);
    for (ENetEvent e; net::Next(*core_->host, e);) core_->Handle(e);
    core_->Watch(step);
    net::Flush(*core_->host);
}

void NetServer::Core::Handle(ENetEvent& e) {
    net::PacketPtr packet(e.packet);
    if (e.type == ENET_EVENT_TYPE_CONNECT) {
        // ENet reuses peer slots, and an id left over from the slot's last user would pass this
        // link off as that client.
        e.peer->data = nullptr;
        net::DisableTimeout(*e.peer);
        strangers[e.peer] = 0;
    } else if (e.type == ENET_EVENT_TYPE_DISCONNECT) {
        strangers.erase(e.peer);
        Remove(IdOf(*e.peer));
    } else if (packet)
        try {
            Receive(*e.peer, PacketReader(*packet), e.channelID == net::reliableChannel);
        } catch (const net::Malformed&) {
            Refuse(*e.peer, NetError::Malformed);
        }
}

void NetServer::Core::Receive(ENetPeer& link, PacketReader packet, bool reliable) {
    auto kind = packet.Take<PacketKind>();
    HostId sender = IdOf(link);
    auto client = clients.find(sender);
    if (client == clients.end()) {
        if (!strangers.contains(&link)) return; // refused or disconnected, but not closed yet
        if (kind != PacketKind::Hello) throw net::Malformed();
        return Greet(link, packet);
    }
    if (kind == PacketKind::Confirm) return client->second.session.DropConfirmed(packet.Take<uint32_t>());
    if (reliable) client->second.session.CountReceived();
    if (kind == PacketKind::Message)
        Guard("onMessage", [&] { ::Call(events.onMessage, sender, packet.Rest()); });
    else if (kind == PacketKind::Call)
        Relay(sender, packet, reliable);
    else
        throw net::Malformed();
}

void NetServer::Core::Greet(ENetPeer& link, PacketReader& hello) {
    if (hello.Take<NetVersion>() != version) return Refuse(link, NetError::WrongVersion);
    auto token = hello.Take<net::Token>();
    auto received = hello.Take<uint32_t>();
    bool isNew = token == net::Token{};
    auto client = isNew
                      ? clients.emplace(++lastId, Client{NewToken(), {}}).first
                      : std::find_if(clients.begin(), clients.end(), [&](auto& c) { return c.second.token == token; });
    if (client == clients.end()) return Refuse(link, NetError::Lost);
    auto& [id, state] = *client;
    // enet_peer_reset raises no disconnect event. Such an event for the old link would remove the
    // client that has just returned.
    if (state.session.link) enet_peer_reset(state.session.link);
    strangers.erase(&link);
    link.data = reinterpret_cast<void*>(intptr_t(id));
    char address[64] = "";
    enet_address_get_host_ip(&link.address, address, sizeof address);
    // Goes out before Resume resends old units on the same ordered channel, because the client
    // rejects reliable units that come ahead of the Welcome.
    net::Transmit(link,
        PacketWriter(PacketKind::Welcome)
            .Add(id)
            .Add(state.token)
            .Add(state.session.ReceivedCount())
            .Add(link.address.port)
            .AddBytes(address),
        true);
    // If units up to 7 were confirmed, 8 to 12 are waiting and the Hello says 9, this drops 8 and
    // 9 and resends 10 to 12.
    state.session.Resume(&link, received);
    if (isNew) Guard("onJoin", [&] { ::Call(events.onJoin, id); });
}

void NetServer::Core::Refuse(ENetPeer& link, NetError why) {
    net::Transmit(link, PacketWriter(PacketKind::Refused).Add(why), true);
    net::Close(link);
    strangers.erase(&link);
    Remove(IdOf(link));
}

// Collects the receivers in a set, so a host named twice, or both directly and through a group,
// gets the call once. Say group 5 holds 2, 3 and 4, and 2 calls {5, 3} without loopback: 5 adds
// all three, 3 is there already, and 2 is taken out, leaving 3 and 4. Targets that share no group
// with the sender are skipped silently.
void NetServer::Core::Relay(HostId sender, PacketReader& call, bool reliable) {
    bool loopback = call.Take<uint8_t>();
    std::set<HostId> receivers;
    for (int left = call.Take<uint16_t>(); left > 0; --left) {
        auto target = call.Take<HostId>();
        for (auto& [group, members] : groups) {
            if (!members.contains(sender)) continue; // only members can call a group or its members
            if (members.contains(target)) receivers.insert(target);
            if (group == target)
                for (auto& [member, custom] : members) receivers.insert(member);
        }
    }
    if (!loopback) receivers.erase(sender);
    PacketWriter unit(PacketKind::Call);
    auto number = call.Take<uint16_t>(); // throws here if it is missing, so that only the sender is disconnected
    unit.Add(sender).Add(number).AddBytes(call.Rest());
    // at() finds every receiver: AddToGroup takes only current clients, and Remove takes leavers
    // out of every group.
    for (HostId receiver : receivers) clients.at(receiver).session.Send(unit, reliable);
}

void NetServer::Core::Watch(float step) {
    // Collected first, because DisconnectNow erases from the map that the loop walks.
    std::vector<HostId> gone;
    for (auto& [id, client] : clients) {
        client.session.Confirm();
        float silence = client.session.UpdateSilence(step);
        if (silence > events.times.recovery) gone.push_back(id);
        bool offline = silence > events.times.silence;
        // Tells the groups only when the state flips, not in every frame.
        if (std::exchange(client.offline, offline) != offline)
            TellGroups(id, offline ? PacketKind::Offline : PacketKind::Online);
    }
    for (HostId id : gone) events.DisconnectNow(id);
    DropUnidentified(step);
}

bool NetServer::IsCrowded() const {
    std::span places(core_->host->peers, core_->host->peerCount);
    auto free = std::ranges::count(places, ENET_PEER_STATE_DISCONNECTED, &ENetPeer::state);
    // With 256 slots this is true from 193 taken ones, when 63 are free.
    return size_t(free) < places.size() / 4;
}

// Closes links that take too long to identify themselves. A link occupies a slot from its first packet, although ENet
// doesn't report it until it is fully connected.
void NetServer::Core::DropUnidentified(float step) {
    // Rebuilt in every call: a link still opening or closing keeps its time plus `step`, a new one
    // starts from 0, and one that has settled drops out, so the next use of its slot is timed
    // afresh.
    std::map<ENetPeer*, float> stillPassing;
    for (ENetPeer& link : std::span(host->peers, host->peerCount))
        if (link.state != ENET_PEER_STATE_DISCONNECTED && link.state != ENET_PEER_STATE_CONNECTED)
            stillPassing[&link] = passing[&link] + step;
    passing = std::move(stillPassing);

    bool isCrowded = events.IsCrowded();
    for (auto& [link, lasted] : passing)
        if (isCrowded && lasted > shortPatience) enet_peer_reset(link);
    // Refuse erases from strangers, so the overdue links are gathered first. The limit is
    // times.join, 10 s by default, or 1 s when crowded.
    std::vector<ENetPeer*> mute;
    for (auto& [link, connected] : strangers)
        if ((connected += step) > (isCrowded ? shortPatience : events.times.join)) mute.push_back(link);
    for (ENetPeer* link : mute) Refuse(*link, NetError::NoResponse);
}

void NetServer::Core::Remove(HostId id) {
    // Erasing first makes a repeated Remove do nothing, such as when the disconnect event arrives
    // after Disconnect, and lets Tell skip the leaver.
    if (!clients.erase(id)) return;
    for (auto& [group, members] : groups)
        if (members.contains(id)) events.RemoveFromGroup(group, id);
    Guard("onLeave", [&] { ::Call(events.onLeave, id); });
}

void NetServer::Core::TellGroups(HostId id, PacketKind what) {
    for (auto& [group, members] : groups)
        if (members.contains(id))
            for (auto& [member, custom] : members)
                if (member != id) Tell(member, what, id, group);
}

void NetServer::Core::Tell(HostId to, PacketKind what, HostId member, HostId group) {
    auto client = clients.find(to);
    if (client == clients.end()) return;
    auto& members = groups[group];
    PacketWriter unit(what);
    // Callers change the group before telling, so this is the count after the change.
    unit.Add(member).Add(group).Add(int32_t(members.size()));
    if (what == PacketKind::Joined) unit.AddBytes(members[member]);
    client->second.session.Send(unit, true);
}

bool NetServer::Send(HostId client, std::string_view unit, bool reliable) {
    auto to = core_->clients.find(client);
    return to != core_->clients.end() &&
           to->second.session.Send(PacketWriter(PacketKind::Message).AddBytes(unit), reliable);
}

bool NetServer::AreAllMessagesConfirmed() const {
    return std::ranges::all_of(
        core_->clients, [](auto& client) { return client.second.session.AreAllMessagesConfirmed(); });
}

void NetServer::Disconnect(HostId client) {
    auto found = core_->clients.find(client);
    if (found == core_->clients.end()) return;
    // Must come before Remove, which destroys the session and with it the pointer to the link.
    if (ENetPeer* link = found->second.session.link) net::Close(*link);
    core_->Remove(client);
}

void NetServer::DisconnectNow(HostId client) {
    auto found = core_->clients.find(client);
    if (found == core_->clients.end()) return;
    if (ENetPeer* link = found->second.session.link) enet_peer_disconnect_now(link, 0);
    core_->Remove(client);
}

HostId NetServer::NewGroup() {
    core_->groups[++core_->lastId];
    return core_->lastId;
}

// Adding 4 to a group of 2 and 3 sends five units with a count of 3: each of the three hears about
// 4, itself included, and 4 hears about 2 and 3. Adding a member again replaces its data and
// repeats the news.
void NetServer::AddToGroup(HostId group, HostId client, std::string custom) {
    if (!core_->clients.contains(client)) return; // the client has left in the meantime
    auto& members = core_->groups.at(group);
    members[client] = std::move(custom);
    for (auto& [member, text] : members) {
        core_->Tell(member, PacketKind::Joined, client, group);
        if (member != client) core_->Tell(client, PacketKind::Joined, member, group);
    }
}

void NetServer::RemoveFromGroup(HostId group, HostId client) {
    auto& members = core_->groups.at(group);
    if (!members.erase(client)) return;
    // Told separately, because it is no longer in `members`. When Remove is the caller, the client
    // is already erased and this Tell does nothing.
    core_->Tell(client, PacketKind::Left, client, group);
    for (auto& [member, text] : members) core_->Tell(member, PacketKind::Left, client, group);
}
