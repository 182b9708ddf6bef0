// Fishing in the river and the sea, and what becomes of the catch.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// A cast. After a success the keepnet holds the catch, or is empty when the fish will get away. The caller has locked
// LockStorage->Keepnet, and names it in the context.
Ref<NetMessageContext> SendFishing(int fishingFloatRefID, Blueprint::FishHabitat habitat);
// Sends nothing while another request about the keepnet is under way.
void SendFishFillet(int fishRefID, int16_t grade, int size);
// The crystals fly from rewardPos, a point of the UI. A refusal closes the guidebook.
void SendFishGuideBookRewardCollect(int fishGuideBookID, int16_t grade, Vec2 rewardPos);
}
