/*
 * Checks a permit against the player's level and, on a refusal, combines a lasting effect, a
 * notice at the prop and a gesture. The gesture can also be used alone, for refusals that have
 * another reason.
 */
#include "actions/landmarks/level_refusal.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state_gestures.h"
#include "core/locale/string_util.h"
#include "features/level_up/level_lock_widget.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "world/effects/select_vfx.h"

bool RefuseBelowLevel(Ptr<SceneObject> prop, Blueprint::PermitActionType permit, const std::string& nameKey) {
    // Nothing has been shown or changed at this point, so callers can carry on with their own
    // effects.
    if (BlueprintStorage::CheckActionPermitLevel(permit)) return false;
    SceneHelper::SelectVFX::Play(prop, /*multiSelect=*/false);
    WidgetManager::Instance().Show<LevelLockWidget>(prop)->SetUseLevelLimit(
        BlueprintStorage::GetActionPermitLevel(permit), StringUtil::GetUIString(nameKey));
    ShakeHeadAt(prop);
    return true;
}

void ShakeHeadAt(Ptr<SceneObject> thing) {
    auto player = StateSteps::PlayersCharacter();
    // The gesture waits for the end of the turn, so that the player faces the object while shaking
    // their head.
    player->TurnTo(thing->WorldPosition(),
        [player] { player->ChangeState(New<CharacterStatePlayAnim>("notallowed01", /*playOnce=*/true)); });
}
