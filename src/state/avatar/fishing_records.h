// What the tables and the player's own data say about fish.
#pragma once
#include "protocol/names.h"

namespace FishingRecords {
constexpr int Grades = 3; // the size of a fish has a grade from 1 to 3

Ref<Blueprint::FishingGrade> MyGrade();                            // the row of the player's fishing grade
Ref<Blueprint::FishGrade> FindFishGrade(int32_t refId, int grade); // null: there is none
float CoinsPerHour(int32_t refId, int grade); // what the fish earns in the aquarium; 0: no such row
Ref<Orvo::FishKeepnet> FirstFishInKeepnet();  // null: the keepnet is empty

Ref<Orvo::FishBookItem> BookItemOf(int32_t refId); // from the guidebook of the current town; null: it lacks this fish
bool IsRewardCollectable(Ref<Orvo::FishBookItem> item, int grade); // earned but not collected; false if `item` is null
bool HasCollectableReward(Ref<Orvo::FishBookItem> item);           // whether any grade's reward can be collected
}
