// The rows of the dwellers. Those of one group are the grades of one dweller.
#pragma once
#include "protocol/names.h"
#include <vector>

namespace DwellerGrades {
using Grade = Ref<Blueprint::Dweller>;

std::vector<Grade> OfEach(); // the present one of who lives in the town, then the first one of the others
std::vector<Grade> ReachedBy(int32_t groupID);       // the present one, and those before; none of who doesn't live here
Grade NextOf(int32_t groupID);                       // that the player can have for tickets; null: there is none above
int32_t TicketsFor(const Blueprint::Dweller& grade); // that the player has
bool CanHaveNext(int32_t groupID);
}
