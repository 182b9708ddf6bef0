/*
 * Answers both questions from the blueprint tables. The limit itself is still too low: with a
 * limit of 5, a host needs level 6.
 */
#include "state/town/visiting.h"
#include "protocol/constant.h"
#include "state/tables/blueprint_storage.h"

namespace Visiting {
bool MayTravel() { return BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::TownTrip); }

const char* WhyNotTravel(int hostLevel) {
    const int tooLow = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::TownVisitLevelLimitMin);
    return hostLevel <= tooLow ? "Aert_NotEnough_Level" : nullptr;
}
}
