// Requests about friends and followers, and for finding and blocking players.
#pragma once
#include "engine/object/obj.h"
#include <string>

class NetMessageContext;

namespace NetworkHelper {
// These request a page of a list, and lock it until the response arrives. They send nothing if it is already locked.
void SendFriendList(int16_t pageNo);
void SendFriendFollowerList(int16_t pageNo);
void SendFriendHelperList(int16_t pageNo);
void SendFriendSupplyHelpNeederPaper(int16_t pageNo);
void SendFriendHandHelpNeederPaper(int16_t pageNo);

// If the "Friend Recommend Widget" is open, it shows the results.
Ref<NetMessageContext> SendFriendRecommendationList();
Ref<NetMessageContext> SendFriendSearch(int64_t avatarId);
Ref<NetMessageContext> SendFriendSearchNickname(std::string nickname);

bool CanAddFriendOrAlert(int64_t friendId);

Ref<NetMessageContext> SendFriendAdd(int64_t friendId);
Ref<NetMessageContext> SendFriendRemove(int64_t friendId);
Ref<NetMessageContext> SendBlockAvatarAdd(int64_t avatarID); // also ends the friendship
Ref<NetMessageContext> SendBlockAvatarRemove(int64_t avatarID);
Ref<NetMessageContext> SendBlockAvatarList(); // shows the list in the settings, if they are open
}
