// What the tables and the player's own data say about fish.
#pragma once
#include "protocol/names.h"

namespace FishingRecords {
constexpr int Grades = 3; // of a fish's size, counted from 1

Ref<Blueprint::FishingGrade> MyGrade();                            // the row of the player's skill as an angler
Ref<Blueprint::FishGrade> FindFishGrade(int32_t refId, int grade); // null: there is none
float CoinsPerHour(int32_t refId, int grade);                      // in the aquarium; 0 without such a row
Ref<Orvo::FishKeepnet> FishInKeepnet();                            // the first; null: it is empty

Ref<Orvo::FishBookItem> BookItemOf(int32_t refId);          // null: it was never caught
bool IsRewardOpen(Ref<Orvo::FishBookItem> item, int grade); // earned, and not collected; false for no item
bool HasOpenReward(Ref<Orvo::FishBookItem> item);           // of any grade
}
