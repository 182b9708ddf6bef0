// The missions of the town's dwellers: boxes that the player fills with goods, for clothes.
#pragma once
#include "protocol/names.h"
#include <vector>

namespace DwellerMissions {
using Mission = Ref<Orvo::DwellerMission>;

std::vector<Mission> Of(const Blueprint::Dweller& grade); // that the town has, in the order of the row
bool IsComplete(const Orvo::DwellerMission& mission);     // all its boxes are full, and its clothes wait
bool IsOneComplete(const Blueprint::Dweller& grade);
bool AreAllClosed(const Blueprint::Dweller& grade); // false when there are none
Ref<Orvo::MaterialItem> NeedOf(const Orvo::DwellerMissionBox& box, const Orvo::DwellerMission& mission); // when empty
}
