// What the rules for fishing, the aquarium and the pond have in common.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
Ref<Blueprint::FishGrade> FishGradeOf(int fishRef, int grade); // null: there is no such row
// Takes the fish out of the keepnet, which holds only one, and tells the client. Returns false if it isn't there.
bool TakeFromKeepnet(int fishRef, int grade, int size);
void AddToFishingGrade(int grams); // reports the new sum to the client; at the highest grade, it stops at the goal
}
