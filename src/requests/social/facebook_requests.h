// Requests about the player's account on the social network, their friends there, and their invitations.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
void SendFacebookAccountRegister(int64_t facebookId);
void SendFacebookAccountUnregister();
void SendFacebookFriendListUpdate(int64_t checksum, List<int64_t> facebookIdList);
void SendFacebookFriendList(int16_t pageNo); // locks the list, like the functions in friend_requests.h

void SendFacebookFriendRewardCollect(int32_t rewardRef);
void SendFacebookInvitationAdd(List<int64_t> facebookIDs);
// The reward flies from `position`, a point in the UI.
Ref<NetMessageContext> SendFacebookInvitationRewardCollect(
    int32_t facebookInvitationRewardRef, Vec2 position, Blueprint::StuffType stuffType);
void FacebookMessengerBotRewardCollect();
}
