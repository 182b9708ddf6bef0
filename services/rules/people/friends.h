#pragma once
#include "protocol/names.h"
#include "services/rules/rule.h"

namespace Rules {
// Friendship is one-sided: `player` has added `other`, who didn't have to accept. It is stored as the FriendPaper of
// `player`. The three neighbours have added everybody who hasn't blocked them.
bool IsFriend(int64_t player, int64_t other);
void Befriend(int64_t player, int64_t other); // if `other` is connected, they are notified of the new follower
std::vector<int64_t> FriendsOf(int64_t player);
std::vector<int64_t> FollowersOf(int64_t player); // the players who have added this one

// The numbers in the player's profile. For simulated players they include people who don't exist in the game.
struct FriendCounts {
    int friends, followers;
};
FriendCounts FriendCountsOf(int64_t player);

// Returns what the other player is to this one: a friend, a follower, or both.
AvatarRelation RelationTo(int64_t other, int64_t player = MyId());

bool HasBlocked(int64_t player, int64_t other);
bool PlayerExists(int64_t player); // true for simulated players, too
}
