#include "actions/people/npc_services.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"
#include "world/objects/identity.h"
#include <algorithm>

// Returns the row of an NPC in a building of the player's own town, or null for anything else.
static Ref<Blueprint::Npc> IndoorNpc(const InputTarget& tap) {
    bool isIndoorNpc = tap.IsOfKindInOwnTown(IdentifierType::Npc) && !DataManager::Instance().IsOutdoor();
    return isIndoorNpc ? Row<Blueprint::Npc>(tap.identity->refID) : nullptr;
}

bool OffersIndoorService(const InputTarget& tap, Blueprint::Action service) {
    auto row = IndoorNpc(tap);
    return row && std::ranges::count(OrEmpty(row->ActionStrings), service);
}

void DecideIndoorService(TargetActionBase& action, const InputTarget& tap, Blueprint::Action service) {
    auto row = IndoorNpc(tap);
    if (row && row->DefaultActionString == service)
        action.SetActionRunAsDefault();
    else if (OffersIndoorService(tap, service))
        action.SetActionActive();
}
