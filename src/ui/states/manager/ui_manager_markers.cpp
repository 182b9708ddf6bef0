/*
 * Places and hides the marker objects that UIManager keeps in the world: one for a walk
 * destination, one for a position to point at and one for a fishing spot. All three are spawned on
 * first use through a shared helper. The first two are then only switched on and off, so later
 * calls reuse the same object. The fishing marker is destroyed when it's cleared, so the next
 * fishing spot starts with a new one.
 */
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/tween/tween.h"
#include "foundation/math/math_functions.h"
#include "state/data_manager.h"
#include "ui/framework/effects/position_indicator.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include "world/traits/trait_touchable.h"

static constexpr float FishingTargetGrowTime = 0.5f;

// Shows the marker at `position`. Creates it first if the scene doesn't have it yet.
static void PlaceMarker(Ptr<SceneObject>& marker, const std::string& templateName, Vec3 position) {
    if (!marker) marker = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, templateName, GameManager->Scene->FXGroup);
    marker->SetWorldPosition(position);
    marker->rotation = {};
    marker->SetActive(true);
}

void UIManager::SetMoveTarget(Vec3 position, Vec3 /*normal*/) {
    bool isOutdoor = DataManager::Instance().IsOutdoor();
    GridPos cell = MathFunctions::GetGridPosByPhysicPos(isOutdoor, position);
    // A destination that can't be walked on also hides the marker of an earlier one, so
    // IsInTouchMove turns false.
    if (GridSystem::Instance().IsWalkable(isOutdoor, cell.gridX, cell.gridY))
        PlaceMarker(touchMoveTarget, "FX_MoveTarget", position);
    else
        ClearMoveTarget();
}

void UIManager::ClearMoveTarget() {
    if (touchMoveTarget) touchMoveTarget->SetActive(false);
}

bool UIManager::IsInTouchMove() const { return touchMoveTarget && touchMoveTarget->ActiveSelf(); }

Ptr<PositionIndicator> UIManager::ShowPositionIndicator(Vec2 logicPos) {
    bool isOutdoor = DataManager::Instance().IsOutdoor();
    Vec3 onGround = MathFunctions::GetRayCastPhysicPosByLogicPos(isOutdoor, logicPos, LayerDef::maskForGround);
    PlaceMarker(positionIndicator, "FX_PositionIndicator", onGround);
    auto indicator = positionIndicator->Get<PositionIndicator>();
    indicator->Reset();
    return indicator;
}

void UIManager::HidePositionIndicator() {
    if (positionIndicator) positionIndicator->SetActive(false);
}

Ptr<SceneObject> UIManager::SetFishingTarget(Vec3 position) {
    PlaceMarker(touchFishingTarget, "FX_TargetFishingA01", position);
    touchFishingTarget->GetOrAdd<Identity>()->Set({IdentifierType::FishingSpot, 0}, 0);
    touchFishingTarget->GetOrAdd<TraitTouchable>();
    // The marker may be reused while it's still growing from an earlier call. The old tween has to
    // go before the scale is reset, or both tweens would set the scale.
    Tween::CancelAll(touchFishingTarget);
    touchFishingTarget->scale = {};
    Tween::Scale(touchFishingTarget, {1, 1, 1}, FishingTargetGrowTime, TweenType::easeOutQuad);
    return touchFishingTarget;
}

void UIManager::ClearFishingTarget() {
    // Taking the pointer out first lets SetFishingTarget spawn a new marker while the old one is
    // still shrinking. It also makes a second call return without doing anything.
    auto marker = std::exchange(touchFishingTarget, nullptr);
    if (!marker) return;
    // The marker stays in the scene until the tween ends and must not take touches meanwhile.
    marker->Get<TraitTouchable>()->SetTouchable(false);
    Tween::CancelAll(marker);
    Tween::Scale(marker, {}, FishingTargetGrowTime, TweenType::easeOutQuad, [marker] { Destroy(marker); });
}
