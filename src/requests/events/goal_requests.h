// Requests for the rewards of achievements and events with several steps. Rewards fly from `from`, a point in the UI.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// `store`: the storage that may be too full for the reward.
Ref<NetMessageContext> SendAchievementRewardCollect(
    int achievementRef, int groupRef, Blueprint::StuffType store, Vec2 from);

Ref<NetMessageContext> SendMoneyAchieveEventRewardCollect(int eventId, int16_t step, Vec2 from);
Ref<NetMessageContext> SendGoalAchieveEventRewardCollect(int eventId, int16_t step, Vec2 from);
// Buys a goal item event. `retry`: true if this completes an interrupted payment; the player is then told about its
// success.
Ref<NetMessageContext> SendGoalItemEventBuy(int saleItemRef, bool retry);
Ref<NetMessageContext> SendGoalItemEventRewardCollect(int saleItemRef, int16_t step, Vec2 from);
}
