// The missions of the town's dwellers: boxes that the player fills with goods to get clothes.
#pragma once
#include "protocol/names.h"
#include <vector>

namespace DwellerMissions {
using Mission = Ref<Orvo::DwellerMission>;

std::vector<Mission> Of(const Blueprint::Dweller& grade); // the missions of this grade that the town has
bool IsComplete(const Orvo::DwellerMission& mission);     // all its boxes are full, and its clothes can be collected
bool IsAnyComplete(const Blueprint::Dweller& grade);
bool AreAllClosed(const Blueprint::Dweller& grade); // false if there are none
// Returns what the box needs while it is empty.
Ref<Orvo::MaterialItem> NeedOf(const Orvo::DwellerMissionBox& box, const Orvo::DwellerMission& mission);
}
