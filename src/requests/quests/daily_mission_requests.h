// Requests about the daily missions.
#pragma once
#include "engine/math/vec2.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
void SendDailyMissionAdd();                                        // asks for the day's set
void SendDailyMissionAction(Blueprint::DailyMissionAction action); // tells of one that the servers can't see

// The rewards fly from that point of the UI. The callback runs whatever the result.
void SendDailyMissionLineRewardCollect(int lineRef, Vec2 from, Ref<GOAction<Orvo::DailyMissionResult>> next);
void SendDailyMissionStepRewardCollect(int stepRef, Vec2 from, Ref<GOAction<>> next);
}
