// Requests about friends, followers, and players whom the player wants to find or to be rid of.
#pragma once
#include "foundation/go_action.h"

class NetMessageContext;
class TWaitSprite;

namespace NetworkHelper {
// A page of a list. While one is under way the list is locked, and no other is asked for.
void SendFriendList(int16_t pageNo);
void SendFriendFollowerList(int16_t pageNo);
void SendFriendHelperList(int16_t pageNo);
void SendFriendSupplyHelpNeederPaper(int16_t pageNo);
void SendFriendHandHelpNeederPaper(int16_t pageNo);

// What they find is for the open "Friend Recommend Widget", which waits until any answer has come.
void SendFriendRecommendationList();
void SendFriendSearch(int64_t avatarId);
void SendFriendSearchNickname(std::string nickname);

bool MayAddFriend(int64_t friendId); // false: the player has been told why not

// `nextFun` follows only a success; all of these may be absent. Any answer stops `uiWait`. What else an answer ends is
// said to the context: SendFriendRemove(id, nullptr)->Then(...).
Ref<NetMessageContext> SendFriendAdd(int64_t friendId, Ptr<TWaitSprite> uiWait, Ref<GOAction<>> nextFun);
Ref<NetMessageContext> SendFriendRemove(int64_t friendId, Ref<GOAction<>> nextFun);
Ref<NetMessageContext> SendBlockAvatarAdd(
    int64_t avatarID, Ref<GOAction<>> nextFun); // who is blocked is no friend any more
Ref<NetMessageContext> SendBlockAvatarRemove(int64_t avatarID, Ref<GOAction<>> nextFun);
void SendBlockAvatarList(); // for the open settings
}
