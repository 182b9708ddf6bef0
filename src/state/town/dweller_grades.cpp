/*
 * Answers questions about dwellers' grades by combining the table of grades with the dwellers now
 * in the town. For a single group, it matters first whether FindDweller finds it: if so, the
 * dweller's DwellerRef is the starting point, and if not, the group has no grade yet.
 */
#include "state/town/dweller_grades.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/town/dweller_data.h"
#include "state/town/town_data.h"
#include <algorithm>
#include <set>

namespace DwellerGrades {
static Ref<DwellerData> FindDwellerInTown(int32_t groupID) {
    return DataManager::Instance().Town->FindDweller(groupID);
}

Grade Of(int32_t groupID) {
    auto dweller = FindDwellerInTown(groupID);
    return dweller ? dweller->DwellerRef : NextOf(groupID);
}

std::vector<Grade> OnePerDweller() {
    std::vector<Grade> grades;
    std::set<int32_t> listed;
    auto add = [&](Grade grade) {
        // The first grade listed for a group wins. The town's dwellers are added before the table,
        // so a dweller at grade 3 isn't listed again at grade 1.
        if (listed.insert(grade->GroupID).second) grades.push_back(grade);
    };
    for (auto& dweller : DataManager::Instance().Town->Dwellers) add(dweller->DwellerRef);
    for (auto [id, grade] : Table<Blueprint::Dweller>()) add(grade);
    return grades;
}

std::vector<Grade> ReachedBy(int32_t groupID) {
    std::vector<Grade> reached;
    auto dweller = FindDwellerInTown(groupID);
    for (auto [id, grade] : Table<Blueprint::Dweller>())
        if (dweller && grade->GroupID == groupID && grade->Grade <= dweller->DwellerRef->Grade)
            reached.push_back(grade);
    std::ranges::sort(reached, std::greater(), [](auto& grade) { return int(grade->Grade); });
    return reached;
}

Grade NextOf(int32_t groupID) {
    auto dweller = FindDwellerInTown(groupID);
    return FindRow<Blueprint::Dweller>([&](auto& row) {
        // Without a dweller in the town, the group alone decides, and its first row is taken. For
        // a dweller at grade 2, only the row of grade 3 matches.
        return row.GroupID == groupID && (!dweller || int(row.Grade) == int(dweller->DwellerRef->Grade) + 1);
    });
}

int32_t OwnedTicketsFor(const Blueprint::Dweller& grade) {
    return DataManager::Instance().MyAvatar->Ticket->GetCount(grade.TicketID);
}

bool CanAffordNext(int32_t groupID) {
    auto next = NextOf(groupID);
    // At the highest grade, `next` is null and the answer is false.
    return next && OwnedTicketsFor(*next) >= next->TicketAmount;
}
}
