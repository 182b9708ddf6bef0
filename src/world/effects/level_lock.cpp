/*
 * Keeps a padlock in step with a level condition. The Show methods store the condition and the
 * look, then call UpdateLevelLock, which creates, places or destroys the padlock. It runs again
 * after a level-up and when a town has loaded, because the level or the town's owner may then
 * differ.
 */
#include "world/effects/level_lock.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "world/objects/thing_marks.h"

COMPONENT(LevelLock, Component)

void LevelLock::ShowUntil(Blueprint::PermitActionType permit, Look lockLook) {
    ShowUntilLevel(BlueprintStorage::GetActionPermitLevel(permit), lockLook);
}

void LevelLock::ShowUntilLevel(int level, Look lockLook) {
    unlockLevel = level;
    look = lockLook;
    UpdateLevelLock();
}

void LevelLock::ShowAlways(Look lockLook) {
    always = true;
    look = lockLook;
    UpdateLevelLock();
}

void LevelLock::OnEnable() {
    if (levLock) levLock->SetActive(true);
    GameManager->TownScenePhase.Subscribe(WhileOn(), [this](TownScenePhase phase) {
        if (phase == TownScenePhase::Loaded) UpdateLevelLock();
    });
    WorldEventManager::Instance().OnLevelUpAsObservable().Subscribe(WhileOn(), [this](int32_t) { UpdateLevelLock(); });
}

void LevelLock::OnDisable() {
    if (levLock) levLock->SetActive(false);
}

void LevelLock::UpdateLevelLock() {
    auto& data = DataManager::Instance();
    // Reaching the level is enough: with unlockLevel 10, level 9 is locked and level 10 isn't.
    // Without resident data, only ShowAlways locks.
    bool locked =
        always || (data.Resident && (look.everywhere || data.IsInMyTown()) && data.Resident->Level < unlockLevel);
    if (!locked) return DestroyLevelLock();
    ShowMarkOf(object, levLock, look.big ? "ICON_3D_LockA01_Big01" : "ICON_3D_LockA01", /*isOutdoor=*/!always);
    levLock->SetWorldPosition(object->WorldPosition() + Vec3{0, look.height, -look.behind});
    // An update can arrive while the thing is hidden. The padlock then stays hidden until
    // OnEnable.
    levLock->SetActive(object->Active());
}

void LevelLock::DestroyLevelLock() { Destroy(std::exchange(levLock, nullptr)); }
