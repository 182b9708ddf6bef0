// What fishing in open water, the aquarium and the pond share.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
Ref<Blueprint::FishGrade> FishGradeOf(int fishRef, int grade); // null: there is no such row
// Empties the keepnet, and tells. False: it holds no such fish.
bool TakeFromKeepnet(int fishRef, int grade, int size);
void AddToFishingGrade(int grams); // and tells; at the highest grade the sum stops at its goal
}
