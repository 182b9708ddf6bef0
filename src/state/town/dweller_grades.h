// The dwellers' table rows. The rows of one group are the grades of one dweller.
#pragma once
#include "protocol/names.h"
#include <vector>

namespace DwellerGrades {
using Grade = Ref<Blueprint::Dweller>;

Grade Of(int32_t groupID);          // the dweller's current grade, or the first one if the dweller isn't in the town
std::vector<Grade> OnePerDweller(); // what Of returns for each dweller, starting with those in the town
// The grades that a dweller in the town has reached, highest first. Empty if the dweller isn't in the town.
std::vector<Grade> ReachedBy(int32_t groupID);
Grade NextOf(int32_t groupID); // the next grade, which costs tickets; null: there is no higher one
int32_t OwnedTicketsFor(const Blueprint::Dweller& grade); // how many tickets the player has for this grade
bool CanAffordNext(int32_t groupID);
}
