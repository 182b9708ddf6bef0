// The rewards of what the player reaches step by step: achievements, and events with a ladder. They fly from `from`, a point
// of the UI.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// `store`: which may be too full for it.
Ref<NetMessageContext> SendAchievementRewardCollect(
    int achievementRef, int groupRef, Blueprint::StuffType store, Vec2 from);

Ref<NetMessageContext> SendMoneyAchieveEventRewardCollect(int eventId, int16_t step, Vec2 from);
Ref<NetMessageContext> SendGoalAchieveEventRewardCollect(int eventId, int16_t step, Vec2 from);
// Such a ladder is bought first. `retry`: of a payment that had been interrupted, which the player is told.
Ref<NetMessageContext> SendGoalItemEventBuy(int saleItemRef, bool retry);
Ref<NetMessageContext> SendGoalItemEventRewardCollect(int saleItemRef, int16_t step, Vec2 from);
}
