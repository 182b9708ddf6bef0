#pragma once
#include "engine/net/net_connection.h"
#include "engine/object/date_time.h"
#include "protocol/names.h"
#include "services/turn.h"
#include <optional>
#include <random>

class GameService;

// One of the simulated players on a visit to a player who is at home. He is a client of the service like any other, so that
// real clients can't tell the difference: he comes by train, walks about, looks at things, greets his host, and leaves after
// some minutes, when no talk keeps him, or as soon as the host has left. What else he does is said by the rules: ON(Visiting),
// ON(Overheard).
class Visitor {
public:
    // `person` has a session key, with which he is let in at that port of the service.
    Visitor(GameService& service, const Turn::Player& person, uint16_t port, int64_t town);
    void Pump(); // never waits
    bool HasLeft() const { return stage_ == Stage::Gone; }

private:
    enum class Stage { Joining, OnTheTrain, Strolling, Parting, Gone };
    struct Spot {
        float x = 0, y = 0;
    };
    struct Reply {
        DateTime dueAt;
        Ref<Record> request;
    };
    void Join();
    void OnMessage(std::string_view unit);
    void OnRoute(HostId sender, const Record& route);
    void Overhear(const Record& notification);
    void Answer(double seconds, Ref<Record> request);

    void Act();
    void Stroll();
    Spot DrawSight(); // none at which the owner stands
    void TakeLeave();
    bool TellOwner(int emotion); // false: he goes to him first
    void Appear(HostId to, int64_t reader);
    void WalkTo(Spot place);
    void Express(int emotion, bool toOwner);
    Spot PlaceBeforeOwner() const;
    std::optional<Spot> PlaceBesideOwner() const;
    void Send(HostId to, const Record& route);
    void WaitFor(double seconds);
    double Draw(double from, double to);

    GameService& service_;
    const int64_t person_, town_;
    const int32_t sessionKey_;
    std::mt19937 dice_;
    NetConnection wire_;
    Stage stage_ = Stage::Joining;
    DateTime actsAt_, leavesAt_;
    std::vector<Reply> replies_;
    Ref<Orvo::AvatarBag> me_;
    HostId group_ = noHost;
    int64_t lastSyncId_ = 0;
    Spot place_, ownersPlace_;
    bool seesOwner_ = false, hasGreeted_ = false, hasLookedAround_ = false, isBesideOwner_ = false,
         hasSaidGoodbye_ = false;
};
