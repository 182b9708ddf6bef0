// Looks up fish in the tables and in the player's own data.
#pragma once
#include "protocol/names.h"

namespace FishingRecords {
constexpr int Grades = 3; // a fish's size is graded from 1 to 3

Ref<Blueprint::FishingGrade> MyGrade();                            // the row of the player's fishing grade
Ref<Blueprint::FishGrade> FindFishGrade(int32_t refId, int grade); // null: there is none
float CoinsPerHour(int32_t refId, int grade); // what the fish earns in the aquarium; 0: no such row
Ref<Orvo::FishKeepnet> FirstFishInKeepnet();  // null: the keepnet is empty

Ref<Orvo::FishBookItem> BookItemOf(int32_t refId); // from the current town's guidebook; null: the fish isn't in it
bool IsRewardCollectable(Ref<Orvo::FishBookItem> item, int grade); // earned but not collected; false if `item` is null
bool HasCollectableReward(Ref<Orvo::FishBookItem> item);           // whether any grade's reward can be collected
}
