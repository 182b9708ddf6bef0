/*
 * Runs a tutorial's hint as two separately spawned objects, a rectangle and an arrow. Show creates
 * both, Follow compares the object's position with the rectangle and starts a tween only when the
 * answer changes, and Remove destroys both. The last answer is kept in isHideArrow, and the tween
 * to cancel on the next change in tweenArrowID.
 */
#include "ui/states/placement/place_recommendation.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/tween/tween.h"
#include "engine/tween/tween_player.h"
#include "world/grid/grid_overlays.h"
#include "world/objects/go_helper.h"

static constexpr float ArrowSeconds = 0.5f, ArrowSinks = 5;

void PlaceRecommendation::Show(GridRect rect, Vec3 arrowPlace) {
    if (IsShown()) return;
    recommedGrid = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_PlacementGrid2", nullptr)->Get<RecommendGrid>();
    recommedGrid->SetRecommendArea(rect, arrowPlace.y);
    // Replaces only the alpha of recommendColor, so the rectangle pulses between 0.25 and 0.75
    // without changing its hue.
    auto setAlpha = [grid = recommedGrid](float alpha) {
        Color color = grid->recommendColor;
        color.a = alpha;
        grid->SetColor(color);
    };
    Tween::Value(recommedGrid->object, 0.25f, 0.75f, 0.6f, TweenType::easeOutQuad, setAlpha).PingPong();

    recommedArrow = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "ICON_3D_TargetPosA01", nullptr);
    recommedArrow->position = arrowPlace;
    GOHelper::SetLayerRecursively(recommedArrow, LayerDef::overlay);
    isHideArrow = false;
}

void PlaceRecommendation::Follow(Vec2 placePos) {
    if (!IsShown()) return;
    bool isCovered = recommedGrid->IsInRectByPos(placePos);
    if (isCovered == isHideArrow) return;
    isHideArrow = isCovered;
    // Without this, a sinking and a rising that begin within half a second of each other would
    // both move the arrow.
    Tween::Cancel(tweenArrowID);
    if (isCovered)
        HideRecommendArrow();
    else
        ShowRecommendArrow();
}

static void SetBobbing(Ptr<SceneObject> arrow, bool on) { arrow->Find("m")->Get<PositionTween>()->SetEnabled(on); }

void PlaceRecommendation::HideRecommendArrow() {
    GOHelper::SetLayerRecursively(recommedArrow, 0); // on this layer, the ground can hide the arrow
    SetBobbing(recommedArrow, false);
    tweenArrowID =
        Tween::MoveY(recommedArrow, recommedArrow->position.y - ArrowSinks, ArrowSeconds, TweenType::easeInCubic);
}

void PlaceRecommendation::ShowRecommendArrow() {
    // Runs after the rise, so the arrow stays on the layer where the ground can hide it until it
    // has come up.
    auto onRisen = [arrow = recommedArrow] {
        SetBobbing(arrow, true);
        GOHelper::SetLayerRecursively(arrow, LayerDef::overlay);
    };
    tweenArrowID =
        Tween::MoveY(recommedArrow, recommedGrid->GetOriginHeight(), ArrowSeconds, TweenType::easeInCubic, onRisen);
}

// Destroying the objects also ends their tweens.
void PlaceRecommendation::Remove() {
    if (recommedGrid) Destroy(std::exchange(recommedGrid, nullptr)->object);
    Destroy(std::exchange(recommedArrow, nullptr));
}
