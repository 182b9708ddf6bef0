#include "services/rules/people/friends.h"
#include "protocol/friend.h"
#include "services/rules/player.h"

namespace Rules {
bool IsFriend(int64_t player, int64_t other) {
    if (std::ranges::count(Neighbours, player)) return player != other;
    auto friends = Kept<FriendPaper>(player);
    return friends && Find(friends->ItemList, &FriendPaperItem::AvatarId, other);
}
}
