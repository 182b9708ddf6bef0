/*
 * Sets up props that have a fixed identity and holds the level rules that other landmarks use too.
 * The Start methods call SetFixedPropIdentity, and those with a padlock add it only if that
 * returns true, so the map tool shows none. The two level functions only read data, and compare
 * the level of the town's owner with the permit's level.
 */
#include "world/landmarks/field_props.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "world/effects/level_lock.h"
#include "world/objects/identity.h"

COMPONENT(PostBox, Component)
COMPONENT(Talktree, PhysicalObject)
COMPONENT(PondFishing, Component)
COMPONENT(BrokenBridge, Component)
COMPONENT(Pond, Component, (pondFishSpawnPoint))
COMPONENT(Tent, Component)
COMPONENT(HotAirBalloon, Component)
COMPONENT(CraftMaking, Component, (partcles, iconPoint))
COMPONENT(CraftDismantle, Component)
COMPONENT(CraftEvolution, Component)

using Blueprint::PermitActionType;

bool SetFixedPropIdentity(SceneObject& object, IdentifierType kind) {
    if (GameManager->IsMapToolMode()) return false;
    // The number 0 is enough because there is only one prop of each kind. GetOrAdd lets a repeated
    // call set the same Identity again instead of adding a second one.
    object.GetOrAdd<Identity>()->Set(InstanceID{kind, 0}, 0);
    return true;
}

bool IsOwnerLevelHighEnough(PermitActionType permit) {
    auto& data = DataManager::Instance();
    // In another town, the resident's level counts and not the visitor's. The required level
    // itself is enough: for a permit at level 20, 19 fails and 20 passes.
    int level = data.IsInMyTown() ? data.MyAvatar->Level : data.Resident->Level;
    return level >= BlueprintStorage::GetActionPermitLevel(permit);
}

int PadlockLevelBeyondCrossing(PermitActionType permit) {
    // If the crossing needs level 15 and the permit level 20, an owner at level 10 gets 0 and one
    // at level 15 gets 20. The result is still 20 at level 25, as the permit's own level isn't
    // compared here.
    return IsOwnerLevelHighEnough(PermitActionType::RailroadCrossing) ? BlueprintStorage::GetActionPermitLevel(permit)
                                                                      : 0;
}

void PostBox::Start() {
    if (SetFixedPropIdentity(*object, IdentifierType::PostBox))
        GetOrAdd<LevelLock>()->ShowUntil(PermitActionType::RoadShopAdvertPaper, {.height = 2.5f});
}

void Talktree::Start() {
    // Talktree is a PhysicalObject, so the base class starts first, and then the position is taken
    // from where the object stands in the scene. Only x and z are used: (12, 3, 40) becomes (12,
    // 40).
    PhysicalObject::Start();
    isOutdoor = true;
    SetPosition({object->WorldPosition().x, object->WorldPosition().z});
    if (SetFixedPropIdentity(*object, IdentifierType::Talktree))
        GetOrAdd<LevelLock>()->ShowUntil(PermitActionType::Flower, {.height = 5, .big = true});
}

void PondFishing::Start() {
    if (SetFixedPropIdentity(*object, IdentifierType::PondFishing))
        GetOrAdd<LevelLock>()->ShowUntil(PermitActionType::PondFishing, {.height = 3});
}

void BrokenBridge::Start() {
    if (SetFixedPropIdentity(*object, IdentifierType::BrokenBridge))
        GetOrAdd<LevelLock>()->ShowUntil(PermitActionType::Bridge, {.height = 2, .big = true});
}

void CraftDismantle::Start() {
    // ShowAlways takes no permit, so no level removes this padlock.
    if (SetFixedPropIdentity(*object, IdentifierType::CraftDismantle)) GetOrAdd<LevelLock>()->ShowAlways({.height = 3});
}

void CraftEvolution::Start() {
    if (SetFixedPropIdentity(*object, IdentifierType::CraftEvolution)) GetOrAdd<LevelLock>()->ShowAlways({.height = 3});
}
