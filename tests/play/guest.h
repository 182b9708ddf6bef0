#pragma once
#include "engine/math/vec2.h"
#include "engine/net/net_connection.h"
#include "engine/object/disposable.h"
#include "protocol/login.h"
#include "protocol/town.h"

class GameService;

// A second player with a real network connection, but without a game. They send what a test tells them to, and keep the
// routes that they receive. They leave when the Guest is destroyed.
class Guest {
public:
    // Logs in and enters the town, where the guest is invisible until they send their first spawn. `step` runs the game
    // for one frame. With a `token` from the hub, the guest is the test's own player on another device. Without a
    // language, they use their host's.
    Guest(GameService& service, int64_t avatarID, int64_t townID, Action<> step, std::string token = "",
        std::string language = "");

    const int64_t id;
    std::vector<Ref<Record>> receivedRoutes;
    int64_t syncID = 0; // of the guest's last action

    template<class Route> Ref<Route> NewRoute() const {
        auto route = New<Route>();
        route->ActorId = id;
        return route;
    }
    template<class Route> Ref<Route> NewAction() {
        auto route = NewRoute<Route>();
        route->SyncId = ++syncID;
        return route;
    }
    Ref<Orvo::PositionSpawnRoute> SpawnAt(Vec2 place, float height) const; // outdoors, to all, with the guest's details
    Ref<Orvo::PositionMoveRoute> MoveTo(Vec2 place);

    // Both send a route to everybody in the town, and return once the service has passed it on.
    void Send(Ref<Record> route) { SendBytes(route->type(), Encode(*route)); }
    void SendBytes(const RecordType& routeType, std::string bytes);

    template<class Route> Ref<Route> LastReceived() const { // null: none of this type
        for (auto route = receivedRoutes.rbegin(); route != receivedRoutes.rend(); ++route)
            if (auto wanted = As<Route>(*route)) return wanted;
        return nullptr;
    }

private:
    void Await(const std::string& what, Fn<bool()> done);
    void Connect(const std::string& address, int port);
    template<class Ack> Ref<Ack> Ask(Ref<Record> request);

    const Action<> step;
    std::unique_ptr<NetConnection> connection;
    Ref<Record> response;
    Ref<Orvo::AvatarBag> avatar;
    HostId group = noHost;
    Bag pumping;
};
