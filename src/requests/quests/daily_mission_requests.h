// Requests about the daily missions.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
void SendDailyMissionAdd();                                        // asks for the day's set
void SendDailyMissionAction(Blueprint::DailyMissionAction action); // tells of one that the servers can't see

// The rewards fly from that point of the UI.
Ref<NetMessageContext> SendDailyMissionLineRewardCollect(int lineRef, Vec2 from);
Ref<NetMessageContext> SendDailyMissionStepRewardCollect(int stepRef, Vec2 from);
}
