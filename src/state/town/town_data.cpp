#include "state/town/town_data.h"
#include "core/config/game_config.h"
#include "protocol/login.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/games/pond_fishing_data.h"
#include <algorithm>

TownData::TownData(int64_t townID, const Orvo::TownBag& townBag, int32_t activeTownRefID)
    : ID(townID), FieldPoint(townBag.FieldPoint) {
    for (int32_t id :
        townBag.TownRefList ? townBag.TownRefList : List<int32_t>{GameConfig::Contents::TownRefID_Default})
        if (auto area = Row<Blueprint::Town>(id)) OpenedTownRefs.push_back(area);
    SetTownRefID(activeTownRefID);
}

void TownData::SetTownRefID(int32_t activeTownRefID) {
    auto area = std::ranges::find(OpenedTownRefs, activeTownRefID, [](auto& row) { return row->ID; });
    if (area == OpenedTownRefs.end())
        area = std::ranges::min_element(OpenedTownRefs, {}, [](auto& row) { return row->LevLimit; });
    TownRefID = area == OpenedTownRefs.end() ? GameConfig::Contents::TownRefID_Default : (*area)->ID;
}
