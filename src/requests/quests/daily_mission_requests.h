// Requests about the daily missions.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
void SendDailyMissionAdd();                                        // requests the missions of the day
void SendDailyMissionAction(Blueprint::DailyMissionAction action); // reports an action that the servers can't see

// The rewards fly from `from`, a point in the UI.
Ref<NetMessageContext> SendDailyMissionLineRewardCollect(int lineRef, Vec2 from);
Ref<NetMessageContext> SendDailyMissionStepRewardCollect(int stepRef, Vec2 from);
}
