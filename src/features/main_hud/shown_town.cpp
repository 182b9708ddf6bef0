#include "features/main_hud/shown_town.h"
#include "core/config/game_config.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"

ShownTown GetShownTown() {
    auto& data = DataManager::Instance();
    if (!data.Town || !data.MyAvatar) return ShownTown::None;
    if (data.IsInMyTown()) return ShownTown::Own;
    return data.Town->ID == GameConfig::Contents::NpcTownID ? ShownTown::Npc : ShownTown::Resident;
}
