#include "services/rules/people/visits.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/fish.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"

namespace Rules {
static bool IsBusy() { // a contest, a game or a tutorial is running
    auto contest = Town().PondFishingContest;
    auto game = Town().LemurGame;
    auto tutorial = Me().Tutorial;
    return (contest && Now() < contest->WillCloseAt) ||
           (game && Now() < std::max(game->JoinEndAt, game->RewardEndAt)) ||
           (tutorial && tutorial->State != TutorialState::Undefined && tutorial->State != TutorialState::Closed);
}

int64_t PickVisitor() {
    constexpr int firstLevel = 5, similarLevel = 6, goodFriend = 4;
    if (MyLevel() < firstLevel || IsBusy()) return 0;
    std::vector<int64_t> guests; // friends are in it several times, so they come more often
    for (auto& person : SimulatedPlayers()) {
        if (HasBlocked(MyId(), person.id)) continue;
        bool isFriend = IsFriend(person.id, MyId()) || IsFriend(MyId(), person.id);
        if (isFriend || std::abs(person.level - MyLevel()) <= similarLevel)
            guests.insert(guests.end(), isFriend ? goodFriend : 1, person.id);
    }
    auto dice = DiceOf(MyId(), Now());
    return guests.empty() ? 0 : PickOne(guests, dice); // the player may have blocked them all
}
}
