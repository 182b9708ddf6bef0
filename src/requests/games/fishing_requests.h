// Requests for fishing in the river and the sea, and for what the player does with the catch.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// Requests the result of a cast. On success, the keepnet contains the catch, or is empty if the fish will get away. The
// caller must lock LockStorage->Keepnet first, and add its Unlock to the returned context.
Ref<NetMessageContext> SendFishing(int fishingFloatRefID, Blueprint::FishHabitat habitat);
// Sends nothing while another request about the keepnet is pending.
void SendFishFillet(int fishRefID, int16_t grade, int size);
// The crystals fly from `rewardPos`, a point in the UI. If the server refuses, the guidebook closes.
void SendFishGuideBookRewardCollect(int fishGuideBookID, int16_t grade, Vec2 rewardPos);
}
