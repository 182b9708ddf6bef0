// Requests about friends, followers, and players whom the player wants to find or to be rid of.
#pragma once
#include "engine/object/obj.h"
#include <string>

class NetMessageContext;

namespace NetworkHelper {
// A page of a list. While one is under way the list is locked, and no other is asked for.
void SendFriendList(int16_t pageNo);
void SendFriendFollowerList(int16_t pageNo);
void SendFriendHelperList(int16_t pageNo);
void SendFriendSupplyHelpNeederPaper(int16_t pageNo);
void SendFriendHandHelpNeederPaper(int16_t pageNo);

// What they find is for the open "Friend Recommend Widget".
Ref<NetMessageContext> SendFriendRecommendationList();
Ref<NetMessageContext> SendFriendSearch(int64_t avatarId);
Ref<NetMessageContext> SendFriendSearchNickname(std::string nickname);

bool MayAddFriend(int64_t friendId); // false: the player has been told why not

Ref<NetMessageContext> SendFriendAdd(int64_t friendId);
Ref<NetMessageContext> SendFriendRemove(int64_t friendId);
Ref<NetMessageContext> SendBlockAvatarAdd(int64_t avatarID); // who is blocked is no friend any more
Ref<NetMessageContext> SendBlockAvatarRemove(int64_t avatarID);
Ref<NetMessageContext> SendBlockAvatarList(); // for the open settings
}
