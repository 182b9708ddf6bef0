// The rows of the dwellers. Those of one group are the grades of one dweller.
#pragma once
#include "protocol/names.h"
#include <vector>

namespace DwellerGrades {
using Grade = Ref<Blueprint::Dweller>;

Grade Of(int32_t groupID);                           // the present one of who lives in the town, else the first
std::vector<Grade> OfEach();                         // the same of all dwellers; those of the town stand first
std::vector<Grade> ReachedBy(int32_t groupID);       // the present one, and those before; none of who doesn't live here
Grade NextOf(int32_t groupID);                       // that the player can have for tickets; null: there is none above
int32_t TicketsFor(const Blueprint::Dweller& grade); // that the player has
bool CanHaveNext(int32_t groupID);
}
