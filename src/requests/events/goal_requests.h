// The rewards of what the player reaches step by step: achievements, and events with a ladder. They fly from `from`, a point
// of the UI.
#pragma once
#include "engine/math/vec2.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
// `store`: which may be too full for it. The callback runs whatever the result.
void SendAchievementRewardCollect(
    int achievementRef, int groupRef, Blueprint::StuffType store, Vec2 from, Ref<GOAction<>> next);

void SendMoneyAchieveEventRewardCollect(int eventId, int16_t step, Vec2 from);
void SendGoalAchieveEventRewardCollect(int eventId, int16_t step, Vec2 from);
// Such a ladder is bought first. `retry`: of a payment that had been interrupted, which the player is told.
void SendGoalItemEventBuy(int saleItemRef, Action<Orvo::GoalItemEventResult> next, bool retry);
void SendGoalItemEventRewardCollect(int saleItemRef, int16_t step, Vec2 from);
}
