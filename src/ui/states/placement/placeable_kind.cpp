/*
 * Keeps the registry of kinds, and the default behaviour that kinds inherit.
 * RegisteredPlaceableKind objects fill the registry before main, and Of and All read it. The
 * defaults answer from the town's counts, the grid and the player's level.
 */
#include "ui/states/placement/placeable_kind.h"
#include "core/locale/string_util.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/prop_manage_data.h"
#include "state/town/town_data.h"
#include "world/construction/construction_controller.h"
#include "world/grid/grid_system.h"

using KindsByType = std::map<IdentifierType, std::unique_ptr<const PlaceableKind>>;

// The map is created by the first call, so static objects in other files can register kinds in
// whatever order they are initialised.
static KindsByType& RegisteredKinds() {
    static KindsByType kinds; // filled before main
    return kinds;
}

RegisteredPlaceableKind::RegisteredPlaceableKind(std::unique_ptr<const PlaceableKind> kind) {
    IdentifierType type = kind->traits.type;
    // If a type is registered twice, the first kind stays, because emplace doesn't replace an
    // entry.
    RegisteredKinds().emplace(type, std::move(kind));
}

const PlaceableKind* PlaceableKind::Of(IdentifierType type) {
    auto found = RegisteredKinds().find(type);
    return found == RegisteredKinds().end() ? nullptr : found->second.get();
}

std::vector<const PlaceableKind*> PlaceableKind::All() {
    std::vector<const PlaceableKind*> kinds;
    for (auto& [type, kind] : RegisteredKinds()) kinds.push_back(kind.get());
    return kinds;
}

bool PlaceableKind::AllowsAnother(int32_t refId) const {
    return PropManageData::InFieldCount(traits.type, refId) < PropManageData::PossibleCount(traits.type, refId);
}

std::string PlaceableKind::LimitText(int32_t) const { return StringUtil::GetUIString("Prop_Full"); }

bool PlaceableKind::Fits(int32_t, GridRect rect) const {
    return GridSystem::Instance().IsPlaceable(/*outdoor=*/true, rect);
}

void PlaceableKind::OnPickedUp(OutdoorGridObjectController& thing) const {
    // Other objects fail the cast and are left as they are.
    if (auto site = dynamic_cast<ConstructionController*>(&thing)) site->RemoveCreatureCtrl();
}

void PlaceableKind::OnPutBack(OutdoorGridObjectController& thing) const {
    if (auto site = dynamic_cast<ConstructionController*>(&thing)) site->RespawnWorkers();
}

bool PlaceableKind::IsRevealed(int32_t levelLimit) {
    constexpr int32_t SeesAllFromLevel = 6;
    // At level 5, a limit of 5 is shown and a limit of 6 is not. From level 6 on, the limit no
    // longer matters.
    return DataManager::Instance().MyAvatar->Level >= SeesAllFromLevel || levelLimit < SeesAllFromLevel;
}

int32_t PlaceableKind::CurrentTownRefID() { return DataManager::Instance().Town->TownRefID; }
