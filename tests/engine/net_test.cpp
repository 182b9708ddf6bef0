/*
 * Runs a server and its clients in one thread over loopback sockets, on a clock that the tests
 * move themselves. PumpUntil advances Time::unscaled in small steps and lets clients, relay and
 * server work in turn, so minutes of play pass quickly. Each client writes its callbacks into a
 * list of texts, which the tests take and compare. A Relay can stand between both sides to lose or
 * delay packets; clients then have to join through its port.
 */
#include "engine/net/net_connection.h"
#include "engine/net/net_server.h"
#include "engine/net/session.h"
#include "game_test.h"
#include <algorithm>
#include <arpa/inet.h>
#include <enet/enet.h>
#include <numeric>
#include <random>
#include <unistd.h>

namespace {
// Relays packets between clients and the server. Loses some of them, and delays the others.
class Relay {
public:
    explicit Relay(uint16_t server) : server_{htonl(INADDR_LOOPBACK), server} {}
    ~Relay() {
        enet_socket_destroy(front_);
        for (auto& way : ways_) enet_socket_destroy(way.back);
    }
    // The system has chosen the port, as NewSocket binds to port 0, so it has to be asked for.
    uint16_t Port() const {
        ENetAddress a;
        enet_socket_get_address(front_, &a);
        return a.port;
    }
    // Takes in the packets of both directions before sending those that are due, so without a
    // delay a packet passes within a single call.
    void Pump() {
        ENetAddress sender;
        while (Receive(front_, sender)) Send(WayOf(sender).back, server_);
        for (auto& way : ways_)
            while (Receive(way.back, sender)) Send(front_, way.client);
        // Looks only at the front, so packets never overtake each other. After delay has been
        // lowered, new ones wait behind the older, slower ones.
        for (; !late_.empty() && late_.front().due <= Time::unscaled; late_.pop_front()) {
            auto& packet = late_.front();
            ENetBuffer b{packet.bytes.data(), packet.bytes.size()};
            enet_socket_send(packet.from, &packet.to, &b, 1);
        }
    }
    double loss = 0, delay = 0; // the fraction of packets that are lost; seconds in each direction

private:
    struct Way { // each connection has its own port, as it would without the relay
        ENetAddress client;
        ENetSocket back = NewSocket();
    };
    struct Packet {
        double due;
        std::string bytes;
        ENetSocket from;
        ENetAddress to;
    };
    static ENetSocket NewSocket() {
        ENetSocket s = enet_socket_create(ENET_SOCKET_TYPE_DATAGRAM);
        ENetAddress any{htonl(INADDR_LOOPBACK), 0};
        enet_socket_bind(s, &any);
        // Without this, Receive would wait for a packet when there is none, and Pump would never
        // return.
        enet_socket_set_option(s, ENET_SOCKOPT_NONBLOCK, 1);
        return s;
    }
    // The port alone identifies a client, since all of them are on the same computer. An unknown
    // port gets a new way, which may move the others, so the reference must not be kept.
    const Way& WayOf(const ENetAddress& client) {
        auto way = std::ranges::find(ways_, client.port, [](auto& w) { return w.client.port; });
        return way != ways_.end() ? *way : ways_.emplace_back(Way{client});
    }
    bool Receive(ENetSocket in, ENetAddress& sender) {
        // Restores the full size, because the previous packet has shrunk the buffer to its own
        // length.
        bytes_.resize(4096);
        ENetBuffer b{bytes_.data(), bytes_.size()};
        int n = enet_socket_receive(in, &sender, &b, 1);
        if (n > 0) bytes_.resize(size_t(n));
        return n > 0;
    }
    void Send(ENetSocket from, const ENetAddress& to) {
        // chance_ gives values from 0 up to but not including 1, so a loss of 0 drops nothing and
        // a loss of 1 everything. Packets already in late_ are still delivered.
        if (chance_(random_) >= loss) late_.push_back({Time::unscaled + delay, bytes_, from, to});
    }
    const ENetSocket front_ = NewSocket();
    const ENetAddress server_;
    std::vector<Way> ways_;
    std::string bytes_; // of the last packet received
    std::deque<Packet> late_;
    // Starts with the default seed, so the series of random numbers is the same in each run.
    std::minstd_rand random_;
    std::uniform_real_distribution<> chance_;
};

class NetTest : public GameTest {
protected:
    struct Client : NetConnection {
        Texts events; // everything that has happened, in order
        Client() {
            onJoin = [this](const NetProblem& p) { events.push_back("join " + Name(p.error)); };
            onLeave = [this](const NetProblem& p) { events.push_back("leave " + Name(p.error)); };
            onMessage = [this](HostId, std::string_view m) { events.emplace_back(m); };
            onOffline = [this] { events.push_back("offline"); };
            onOnline = [this] { events.push_back("online"); };
            onPeerJoin = [this](const Membership& m) { Peer("+", m); };
            onPeerLeave = [this](const Membership& m) { Peer("-", m); };
            onPeerOffline = [this](const Membership& m) { Peer("?", m); };
            onPeerOnline = [this](const Membership& m) { Peer("!", m); };
            onError = [this](const NetProblem& p) { events.push_back("error " + Name(p.error)); };
            onCall = [this](HostId sender, int number, std::string_view m) {
                events.push_back(std::to_string(sender) + " calls " + std::to_string(number) + " " + std::string(m));
                // False tells the connection that the call is unknown; it then reports a warning,
                // which onWarning adds to the list.
                return number == 1001;
            };
            onWarning = [this](const NetProblem& p) { events.push_back(p.comment); };
        }
        // Writes, for example, "+3 of 2*": host 3 has joined, the group has 2 members, and * is
        // the custom text.
        void Peer(const char* what, const Membership& m) {
            events.push_back(
                what + std::to_string(m.member) + " of " + std::to_string(m.count) + std::string(m.custom));
        }
        Texts Take() { return std::exchange(events, {}); }
    };

    // Checks done before each step of 0.01 seconds. It ends silently when the time is up, so the
    // caller has to check the outcome. Relay and server may be null.
    template<class F> void PumpUntil(F done, float seconds = 600) {
        for (double end = Time::unscaled + seconds; !done() && Time::unscaled < end;) {
            Time::unscaled += 0.01;
            for (auto& c : clients) c->Pump();
            if (relay) relay->Pump();
            if (server) server->Pump();
        }
    }
    void Pump(float seconds) {
        PumpUntil([] { return false; }, seconds);
    }
    // Waits for the answer and takes it out of the list, so a test starts with an empty one. The
    // reference stays valid when more clients join, because the vector holds pointers. In these
    // tests the first client gets id 2, the next one 3.
    Client& Join(bool recover, uint16_t port = 0) {
        auto& c = *clients.emplace_back(std::make_unique<Client>());
        EXPECT_TRUE(c.Connect({{"127.0.0.1", port ? port : server->Port()}, {}, recover}));
        EXPECT_TRUE(c.events.empty()) << "the result is reported later";
        PumpUntil([&] { return !c.events.empty(); });
        EXPECT_EQ(c.Take(), Texts{"join None"});
        return c;
    }

    std::unique_ptr<NetServer> server = std::make_unique<NetServer>("127.0.0.1");
    std::unique_ptr<Relay> relay;
    std::vector<std::unique_ptr<Client>> clients;
};
}

TEST_F(NetTest, DeliversAllMessagesInOrderWhenAFifthOfThePacketsIsLost) {
    relay = std::make_unique<Relay>(server->Port());
    Texts atServer, sent;
    server->onMessage = [&](HostId from, std::string_view m) {
        atServer.emplace_back(m);
        server->Send(from, m);
    };
    auto& client = Join(true, relay->Port());
    relay->loss = 0.2;
    // Nothing is pumped in this loop, so all 10,000 messages pile up before the first one can be
    // confirmed.
    for (int i = 0; i < 10000; ++i) {
        sent.push_back(std::to_string(i) + std::string(i % 500 ? 10 : 5000, 'x')); // some need several packets
        EXPECT_TRUE(client.Send({}, sent.back()));
    }
    PumpUntil([&] { return client.events.size() >= sent.size(); }, 3600);
    EXPECT_TRUE(atServer == sent);
    // Heavy loss may look like an outage now and then, but each one must have ended. Both kinds of
    // entries are erased before && lets the rest be compared.
    EXPECT_TRUE(std::erase(client.events, "offline") == std::erase(client.events, "online") && client.events == sent);
}

TEST_F(NetTest, ContinuesAfterAnOutageWithoutLosingMessages) {
    relay = std::make_unique<Relay>(server->Port());
    Texts atServer;
    server->onMessage = [&](HostId, std::string_view m) { atServer.emplace_back(m); };
    auto &far = Join(true, relay->Port()), &near = Join(false);
    HostId town = server->NewGroup();
    for (auto* c : {&far, &near}) server->AddToGroup(town, c->LocalId(), "*");
    Pump(0.1f);
    // far was alone when it was added and then sees near come. near is told about the member
    // already there and about itself.
    EXPECT_EQ(far.Take(), (Texts{"+2 of 1*", "+3 of 2*"}));
    EXPECT_EQ(near.Take(), (Texts{"+2 of 2*", "+3 of 2*"}));

    // Cuts off both directions for 6 seconds while both sides go on sending.
    relay->loss = 1;
    for (int i = 0; i < 60; ++i) {
        far.Send({}, std::to_string(i));
        server->Send(far.LocalId(), std::to_string(i));
        Pump(0.1f);
    }
    EXPECT_EQ(far.Take(), Texts{"offline"});
    EXPECT_EQ(near.Take(), Texts{"?2 of 2"});
    relay->loss = 0;
    Pump(5);
    Texts all(60);
    for (int i = 0; i < 60; ++i) all[i] = std::to_string(i);
    EXPECT_EQ(atServer, all);
    // The client must hear that it is online again before it gets the messages held back in the
    // meantime.
    all.insert(all.begin(), "online");
    EXPECT_EQ(far.Take(), all);
    EXPECT_EQ(near.Take(), Texts{"!2 of 2"});
}

TEST_F(NetTest, ReconnectsOverASlowConnection) {
    relay = std::make_unique<Relay>(server->Port());
    // An answer takes at least 2.4 seconds, which must not be mistaken for an outage: each real
    // one has to give exactly one offline and one online.
    relay->delay = 1.2;
    auto& client = Join(true, relay->Port());
    for (double outage : {6, 12}) {
        relay->loss = 1;
        Pump(float(outage));
        relay->loss = 0;
        Pump(15);
        EXPECT_EQ(client.Take(), (Texts{"offline", "online"})) << outage;
    }
}

TEST_F(NetTest, APoorConnectionIsNotTreatedAsAnOutageAndCausesNoLongDelays) {
    double longest = 0;
    // Each message carries its sending time as text, from which the server computes how long it
    // was on its way.
    server->onMessage = [&](HostId, std::string_view sentAt) {
        longest = std::max(longest, Time::unscaled - std::stod(std::string(sentAt)));
    };
    relay = std::make_unique<Relay>(server->Port());
    auto& client = Join(true, relay->Port());
    for (auto [delay, loss] : {std::pair(0.9, 0.1), {0.1, 0.3}}) {
        relay->delay = delay;
        relay->loss = loss;
        // Gives the connection time to adapt to the new conditions before delays are measured.
        Pump(150);
        for (int i = 0; i < 150; ++i) {
            client.Send({}, std::to_string(Time::unscaled));
            Pump(1);
        }
    }
    EXPECT_LT(longest, 10);
    EXPECT_EQ(client.Take(), Texts());
}

TEST_F(NetTest, StaysJoinedWhileTheComputerSleepsForDays) {
    auto& client = Join(false);
    Pump(1);
    for (double days : {0.4, 3.0, 30.0}) {
        server->Send(client.LocalId(), "good night");
        client.Send({}, "good night");
        // The clock jumps without a pump between, as in a sleeping computer, with messages waiting
        // in both directions. ENet takes time differences of a day or more for negative ones; 0.4
        // days are below this limit, 3 and 30 above it.
        Time::unscaled += days * 24 * 3600;
        Pump(5);
        EXPECT_EQ(client.Take(), Texts{"good night"}) << days;
    }
}

TEST_F(NetTest, ReportsALostServerButNotItsOwnDisconnection) {
    Texts atServer;
    server->onMessage = [&](HostId, std::string_view m) { atServer.emplace_back(m); };
    server->onLeave = [&](HostId id) { atServer.push_back("left " + std::to_string(id)); };
    auto &leaver = Join(false), &thrown = Join(true), &plain = Join(false), &patient = Join(true);
    leaver.Send({}, "bye");
    leaver.Disconnect();
    server->Send(thrown.LocalId(), "out");
    server->Disconnect(thrown.LocalId());
    Pump(1);
    // The server reports the client it has thrown out first. The goodbye sent just before
    // Disconnect must still arrive, ahead of the leaver's own departure.
    EXPECT_EQ(atServer, (Texts{"left 3", "bye", "left 2"}));
    EXPECT_FALSE(leaver.Send({}, "too late"));
    EXPECT_EQ(leaver.Take(), Texts());
    EXPECT_EQ(thrown.Take(), (Texts{"out", "leave ClosedByServer"}));
    atServer.clear();
    { NetConnection().Connect({{"127.0.0.1", server->Port()}}); } // leaves before the server has accepted it
    Join(true);
    // Destroys the client without a call of Disconnect, and the server must notice all the same.
    // That this one has id 6 shows that the connection given up above took no id.
    clients.pop_back();
    Pump(1);
    EXPECT_EQ(atServer, Texts{"left 6"});

    // Notes the address while the server still exists.
    NetTarget gone{{"127.0.0.1", server->Port()}};
    server = nullptr;
    EXPECT_TRUE(thrown.Connect(gone));
    Pump(60);
    EXPECT_EQ(thrown.Take(), Texts{"join NoResponse"});
    EXPECT_EQ(plain.Take(), Texts{"leave Lost"});
    // This client joined with recover set, so it first goes offline and tries again; plain didn't
    // and is told of the loss at once.
    EXPECT_EQ(patient.Take(), (Texts{"offline", "leave Lost"}));
}

TEST_F(NetTest, CallsReachOnlyMembersOfTheSendersGroups) {
    auto &a = Join(true), &b = Join(true), &outsider = Join(true);
    HostId town = server->NewGroup(), other = server->NewGroup();
    server->AddToGroup(town, a.LocalId(), "a");
    server->AddToGroup(town, b.LocalId(), "b");
    server->AddToGroup(other, outsider.LocalId(), "c");
    Pump(0.1f);
    for (auto& c : clients) c->Take();

    // others leaves out the sender, while the default in all includes it. The last one gives up
    // reliability as well.
    SendContext others{.reliable = true, .loopback = false}, all, unreliable{false, false};
    EXPECT_TRUE(a.Call({town}, others, 1001, "wave"));
    EXPECT_TRUE(a.Call({town}, all, 1001, "hit"));
    // The sender shares no group with outsider and isn't in other, so only b may receive this.
    EXPECT_TRUE(a.Call({b.LocalId(), outsider.LocalId(), other}, others, 7, "spawn"));
    EXPECT_TRUE(outsider.Call({town, a.LocalId(), 99}, all, 1001, "intrude")) << "calling nobody isn't an error";
    Pump(0.1f);
    EXPECT_EQ(a.Take(), Texts{"2 calls 1001 hit"});
    // The last entry is the warning that follows because onCall has returned false for 7.
    EXPECT_EQ(b.Take(), (Texts{"2 calls 1001 wave", "2 calls 1001 hit", "2 calls 7 spawn", "call 7"}));
    EXPECT_EQ(outsider.Take(), Texts());
    EXPECT_TRUE(a.Call({town}, unreliable, 1001, std::string(3000, 'x')));
    Pump(0.1f);
    server->RemoveFromGroup(town, a.LocalId());
    Pump(0.1f);
    // The long unreliable call must have arrived whole as one event; the other is the departure of
    // a.
    EXPECT_EQ(b.events.size(), 2u);
    EXPECT_EQ(b.events.back(), "-2 of 1");
}

TEST_F(NetTest, UnreadablePacketsHarmNeitherSide) {
    auto& client = Join(true);
    int left = 0;
    server->onLeave = [&](HostId) { ++left; };
    // 5 << 20 is 5,242,880 bytes, more than Send accepts.
    EXPECT_FALSE(client.Send({}, std::string(5 << 20, 'x')));
    EXPECT_FALSE(server->Send(99, "nobody"));

    // Sends packets of pure noise, and valid packets that contain noise.
    std::minstd_rand random;
    ENetSocket noise = enet_socket_create(ENET_SOCKET_TYPE_DATAGRAM);
    ENetAddress to{htonl(INADDR_LOOPBACK), server->Port()};
    std::vector<ENetHost*> strangers;
    for (int i = 0; i < 200; ++i) {
        std::string bytes(size_t(random() % 80), '\0');
        for (char& c : bytes) c = char(random() >> 8);
        ENetBuffer buffer{bytes.data(), bytes.size()};
        enet_socket_send(noise, &to, &buffer, 1);
        // Each tenth round also opens a real ENet connection, so the noise gets past ENet to the
        // server's own reading.
        if (i % 10 == 0) {
            strangers.push_back(enet_host_create(nullptr, 1, 2, 0, 0));
            ENetPeer* peer = enet_host_connect(strangers.back(), &to, 2, 0);
            // Twenty short rounds let the connection come about, as both ends have to be served in
            // turn.
            for (int k = 0; k < 20; ++k, Pump(0.01f)) {
                ENetEvent e;
                while (enet_host_service(strangers.back(), &e, 0) > 0)
                    if (e.type == ENET_EVENT_TYPE_CONNECT) {
                        // Applies to i = 10, 30, 50 and so on, the same rounds that use channel 1
                        // below; the others send pure noise on channel 0. If bytes is empty, this
                        // only overwrites the terminating zero.
                        if (i % 20) bytes[0] = 0; // turns it into an incomplete hello
                        enet_peer_send(peer, uint8_t(i / 10 % 2), enet_packet_create(bytes.data(), bytes.size(), 1));
                    } else if (e.packet)
                        enet_packet_destroy(e.packet);
            }
        }
    }
    Pump(20);
    enet_socket_destroy(noise);
    for (auto* s : strangers) enet_host_destroy(s);
    server->Send(client.LocalId(), "still here");
    Pump(0.1f);
    EXPECT_EQ(client.Take(), Texts{"still here"});
    // The strangers have never joined, so their end must not be reported as a departure.
    EXPECT_EQ(left, 0);
}

TEST_F(NetTest, UnfinishedConnectionsDoNotBlockOthers) {
    ENetAddress address{htonl(INADDR_LOOPBACK), server->Port()};
    constexpr size_t many = 300;
    net::HostPtr knocking = net::MakeHost(nullptr, many); // never reads the server's responses
    for (size_t i = 0; i < many; ++i) net::Connect(*knocking, address);
    // This host is never served, so its connection requests have to be sent explicitly.
    net::Flush(*knocking);
    Pump(0.1f);
    double before = Time::unscaled;
    Join(false);
    // Join itself would wait up to 600 seconds, so the time needed has to be checked here.
    EXPECT_LT(Time::unscaled, before + 5);
}

TEST_F(NetTest, AClientToleratesInvalidPacketsFromAServer) {
    using net::PacketKind, net::PacketWriter;
    std::string welcome = PacketWriter(PacketKind::Welcome).Add(2).Add(net::Token()).Add(0).Add(uint16_t(1));
    std::string confirm = PacketWriter(PacketKind::Confirm).Add(9), unit = PacketWriter(PacketKind::Message).Add('u');
    struct Packet {
        std::string bytes;
        bool reliable = true;
    };
    // What a bare host sends, and what the client must make of it. In the second case the welcome
    // is cut short, so the message after it is an error too. In the third, bad packets after
    // joining are reported, but the connection goes on and "u" arrives. A refusal without a reason
    // counts as malformed.
    struct {
        std::vector<Packet> packets;
        Texts events;
    } cases[] = {
        {{{unit, false}, {welcome}, {unit}}, {"join None", "u"}}, // the first one has overtaken the welcome
        {{{welcome.substr(0, 9)}, {unit}}, {"error Malformed", "error Malformed"}},
        {{{welcome}, {confirm}, {""}, {"\x7f"}, {unit}},
            {"join None", "error Malformed", "error Malformed", "error Malformed", "u"}},
        {{{PacketWriter(PacketKind::Refused).Add(NetError::None)}}, {"join Malformed"}},
    };
    for (auto& c : cases) {
        ENetAddress address{htonl(INADDR_LOOPBACK), 0};
        auto host = net::MakeHost(&address, 1);
        auto& client = *clients.emplace_back(std::make_unique<Client>());
        client.Connect({{"127.0.0.1", host->address.port}});
        // Serves the host, without which no connection would come about, and frees what it
        // receives. It returns false so that PumpUntil uses its full time.
        auto listen = [&] {
            for (ENetEvent e; net::Next(*host, e);) net::PacketPtr dropped(e.packet);
            return false;
        };
        // The client has to be connected before peers[0], the host's only place, can be used to
        // send.
        PumpUntil(listen, 0.1f);
        for (auto& packet : c.packets) {
            net::Transmit(host->peers[0], packet.bytes, packet.reliable);
            // Pumping after each packet keeps their order, even between reliable and unreliable
            // ones.
            PumpUntil(listen, 0.1f);
        }
        EXPECT_EQ(client.Take(), c.events);
        // The client may have an id only if it has really joined.
        EXPECT_EQ(client.LocalId() != noHost, c.events[0] == "join None");
    }
}
