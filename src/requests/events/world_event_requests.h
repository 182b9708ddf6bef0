// Requests about the world event, where all players contribute to one score.
#pragma once
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SupplyWorldActionEventStuff(int eventRef, int16_t count); // hands over `count` items
Ref<NetMessageContext> RequestWorldActionEventProgress(int eventRef);            // updates DataManager's GlobalEvent
Ref<NetMessageContext> CollectWorldActionEventStepReward(int eventRef, int16_t step);
Ref<NetMessageContext> CollectWorldActionEventGoalReward(int eventRef);
Ref<NetMessageContext> CollectWorldActionEventRankingReward(int eventRef, int rank);
}
