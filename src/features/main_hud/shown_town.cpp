/*
 * Tells own, NPC and other residents' towns apart, after checking that town and avatar data exist.
 */
#include "features/main_hud/shown_town.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"

ShownTown GetShownTownKind() {
    auto& data = DataManager::Instance();
    if (!data.Town || !data.MyAvatar) return ShownTown::None;
    if (data.IsInMyTown()) return ShownTown::Own;
    return data.Town->IsNpcTown() ? ShownTown::Npc : ShownTown::Resident;
}
