#pragma once
#include "protocol/names.h"
#include "services/rules/rule.h"

namespace Rules {
// Friendship is one-sided: `player` has added `other`, and nobody had to accept. It is kept as the FriendPaper of
// `player`. The three neighbours have added everybody.
bool IsFriend(int64_t player, int64_t other);
void Befriend(int64_t player, int64_t other); // who is there is told of his new follower
std::vector<int64_t> FriendsOf(int64_t player);
std::vector<int64_t> FollowersOf(int64_t player); // who have added him

// As his profile tells. Simulated players also know people of whom nobody else has heard.
struct Acquaintances {
    int friends, followers;
};
Acquaintances AcquaintancesOf(int64_t player);

// What the other is to the player: a friend, a follower, or both.
AvatarRelation RelationTo(int64_t other, int64_t player = MyId());

bool HasBlocked(int64_t player, int64_t other);
bool IsPlayer(int64_t player); // simulated ones, too
}
