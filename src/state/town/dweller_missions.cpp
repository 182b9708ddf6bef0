/*
 * Joins the mission IDs in a dweller's table row with the town's list of missions, and judges
 * progress from what that list says. Of makes this join, and the checks for a whole grade build on
 * it, so an ID without a mission in the town doesn't count.
 */
#include "state/town/dweller_missions.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include <algorithm>
#include <array>

namespace DwellerMissions {
using Orvo::MissionState;

std::vector<Mission> Of(const Blueprint::Dweller& grade) {
    std::vector<Mission> missions;
    for (int32_t ref : {grade.MissionID1, grade.MissionID2, grade.MissionID3})
        if (auto mission =
                FindBy(DataManager::Instance().Town->DwellerMissions, &Orvo::DwellerMission::MissionRef, ref))
            missions.push_back(mission);
    return missions;
}

bool IsComplete(const Orvo::DwellerMission& mission) {
    // A box in state Opened still waits for its goods, so one such box makes the mission
    // incomplete.
    return mission.State == MissionState::Opened &&
           !FindBy(mission.MissionBoxList, &Orvo::DwellerMissionBox::BoxState, Orvo::MissionBoxState::Opened);
}

bool IsAnyComplete(const Blueprint::Dweller& grade) {
    return std::ranges::any_of(Of(grade), [](auto& mission) { return IsComplete(*mission); });
}

bool AreAllClosed(const Blueprint::Dweller& grade) {
    auto missions = Of(grade);
    // all_of is true for an empty list, hence the separate check.
    return !missions.empty() &&
           std::ranges::all_of(missions, [](auto& mission) { return mission->State == MissionState::Closed; });
}

Ref<Orvo::MaterialItem> NeedOf(const Orvo::DwellerMissionBox& box, const Orvo::DwellerMission& mission) {
    auto row = OrNew(Row<Blueprint::DwellerMission>(mission.MissionRef));
    std::array needs{row->Box1, row->Box2, row->Box3, row->Box4, row->Box5, row->Box6};
    // Box numbers start at 1: box 6 reads needs[5], while 0 and 7 give null.
    return box.BoxNo >= 1 && size_t(box.BoxNo) <= needs.size() ? needs[size_t(box.BoxNo - 1)] : nullptr;
}
}
