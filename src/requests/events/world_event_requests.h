// The world event, in which all players add to one score. The callbacks run only on success.
#pragma once
#include "foundation/go_action.h"

namespace NetworkHelper {
void SupplyWorldActionEventStuff(int eventRef, int16_t count, Ref<GOAction<>> ackHandler); // of the goods it asks for
void RequestWorldActionEventProgress(int eventRef, Ref<GOAction<>> ackHandler); // into DataManager's GlobalEvent
void CollectWorldActionEventStepReward(int eventRef, int16_t step, Ref<GOAction<>> ackHandler);
void CollectWorldActionEventGoalReward(int eventRef, Ref<GOAction<>> ackHandler);
void CollectWorldActionEventRankingReward(int eventRef, int rank, Ref<GOAction<>> ackHandler);
}
