// What the rules for fishing, the aquarium and the pond have in common.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
Ref<Blueprint::FishGrade> FishGradeOf(int fishRef, int grade); // null: there is no such row
// Empties the keepnet and reports it to the client. Returns false if this fish isn't in it.
bool TakeFromKeepnet(int fishRef, int grade, int size);
void AddToFishingGrade(int grams); // reports the new sum to the client; at the highest grade, it stops at the goal
}
