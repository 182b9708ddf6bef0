#pragma once
#include "engine/math/vec2.h"
#include "engine/net/net_connection.h"
#include "engine/object/disposable.h"
#include "protocol/login.h"
#include "protocol/town.h"

class GameService;

// A second player, over a real wire. He has no game: he sends what a test tells him to, and keeps the routes that he gets.
// He leaves when he is destroyed.
class Guest {
public:
    // Logs in and enters the town, where nobody sees him before his first spawn. `step` lets a frame pass.
    // The hub's `token` makes him the test's own player on another device. Without a language he reads his host's.
    Guest(GameService& service, int64_t avatarID, int64_t townID, Action<> step, std::string token = "",
        std::string language = "");

    const int64_t id;
    std::vector<Ref<Record>> heard;
    int64_t syncID = 0; // of his last action

    template<class Route> Ref<Route> NewRoute() const {
        auto route = New<Route>();
        route->ActorId = id;
        return route;
    }
    template<class Route> Ref<Route> NextAction() {
        auto route = NewRoute<Route>();
        route->SyncId = ++syncID;
        return route;
    }
    Ref<Orvo::PositionSpawnRoute> SpawnAt(Vec2 place, float height) const; // outdoors, for all, with his details
    Ref<Orvo::PositionMoveRoute> MoveTo(Vec2 place);

    // To all in the town. Both return when the service has passed it on.
    void Send(Ref<Record> route) { SendBytes(route->type(), Encode(*route)); }
    void SendBytes(const RecordType& routeType, std::string bytes);

    template<class Route> Ref<Route> LastHeard() const { // null: none
        for (auto route = heard.rbegin(); route != heard.rend(); ++route)
            if (auto wanted = As<Route>(*route)) return wanted;
        return nullptr;
    }

private:
    void Await(const std::string& what, Fn<bool()> done);
    void Connect(const std::string& address, int port);
    template<class Ack> Ref<Ack> Ask(Ref<Record> request);

    const Action<> step;
    std::unique_ptr<NetConnection> connection;
    Ref<Record> answer;
    Ref<Orvo::AvatarBag> avatar;
    HostId group = noHost;
    Bag pumping;
};
