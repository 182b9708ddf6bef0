#pragma once
#include "engine/net/net_connection.h"
#include "engine/object/date_time.h"
#include "protocol/names.h"
#include "services/turn.h"
#include <optional>
#include <random>

class GameService;

// A simulated player who visits a player at home. The visitor is a client of the service like any other, so that real
// clients can't tell the difference. They arrive by train, walk about, look at things, greet the host, and leave after
// a few minutes, or later if a chat keeps them. If the host leaves, so do they. The rules add what else they do, with
// ON(VisitorArrived) and ON(VisitorNotified).
class Visitor {
public:
    // `person` has a session key for the town server, which listens on `port`.
    Visitor(GameService& service, const Turn::Player& person, uint16_t port, int64_t town);
    void Pump(); // doesn't block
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
    void OnNotification(const Record& notification);
    void ReplyAfter(double seconds, Ref<Record> request);

    void Act();
    void Stroll();
    Spot PickSpotToVisit(); // never picks a spot near the owner
    void SayGoodbyeAndLeave();
    bool TryExpressBesideOwner(int emotion); // false: the visitor is still on the way to the owner
    void SendSpawn(HostId to, int64_t reader);
    void WalkTo(Spot place);
    void SendEmotion(int emotion, bool toOwner);
    Spot SpotInFrontOfOwner() const;
    std::optional<Spot> SpotBesideOwner() const;
    void Send(HostId to, const Record& route);
    void ActAgainIn(double seconds);
    double RandomBetween(double from, double to);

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
