/*
 * Decides whether an NPC offers a given service, which it does only inside a building of the
 * player's own town. The NPC's row says whether the service is its default action or one of
 * several.
 */
#include "ui/states/target_actions/people/npc_services.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "state/data_manager.h"
#include "world/objects/identity.h"
#include <algorithm>

void DecideIndoorService(TargetActionBase& action, const InputTarget& tap, Blueprint::Action service) {
    auto& data = DataManager::Instance();
    if (tap.idType() != IdentifierType::Npc || !data.IsInMyTown() || data.IsOutdoor()) return;
    auto row = Row<Blueprint::Npc>(tap.identity->refID);
    if (row->DefaultActionString == service)
        action.SetActionRunAsDefault();
    else if (std::ranges::count(OrEmpty(row->ActionStrings), service))
        action.SetActionActive();
}
