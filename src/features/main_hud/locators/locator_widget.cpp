#include "features/main_hud/locators/locator_widget.h"
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/time/time.h"
#include "engine/tween/tween.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include <algorithm>
#include <cmath>

COMPONENT(LocatorWidget, WidgetBase, (), (AttachTo, OnClick))

void LocatorWidget::Awake() {
    WidgetBase::Awake();
    viewTransform->SetActive(false);
}

void LocatorWidget::AttachTo(Ptr<SceneObject> target) { character = target->Get<CharacterBase>(); }

void LocatorWidget::UpdateVisibility(bool visible) {
    constexpr float timeToGrow = 0.5f, timeToShrink = 0.3f;
    if (std::exchange(isVisible, visible) == visible) return;
    Tween::Cancel(tweenID);
    if (visible) {
        viewTransform->SetActive(true);
        viewTransform->scale = {};
        tweenID = Tween::Scale(viewTransform, {1, 1, 1}, timeToGrow, TweenType::easeOutExpo);
    } else
        tweenID = Tween::Scale(
            viewTransform, {}, timeToShrink, TweenType::easeInExpo, [SELF] { viewTransform->SetActive(false); });
}

void LocatorWidget::OnClick() {
    auto& ui = UIManager::Instance();
    if (character && !ui.IsTutorialMode() && !ui.IsCinematicMode())
        GameManager->Scene->CameraController->SetLookAtTarget(character->object->WorldPosition());
}

Vec2 LocatorWidget::PointBesideHead() const {
    return GUIUtil::TownWorldToUIScreenPoint(character->GetNeckTransform()->WorldPosition() + Vec3{0, 0.5f, 0});
}

// ---- the screen's edge

namespace {
struct EdgeMarkers : Obj { // those of a frame
    int frame = 0;
    std::vector<Vec2> places;
};
PerGame<EdgeMarkers> edgeMarkers;
}

// `edge` is where markers may stand at all.
static Vec2 FreePlaceNear(Vec2 place, const gfx::Rect& edge, float size) {
    constexpr float ColumnWidth = 170, TopHeight = 165, CornerWidth = 215, CornerHeight = 100;
    bool isInLowerRow = place.y < edge.y + CornerHeight;
    float side = isInLowerRow ? CornerWidth : ColumnWidth;
    place.x = std::clamp(place.x, edge.x + side, edge.x + edge.w - side);
    place.y = std::min(place.y, edge.y + edge.h - TopHeight);

    if (std::exchange(edgeMarkers->frame, Time::frame) != Time::frame) edgeMarkers->places.clear();
    auto& others = edgeMarkers->places;
    auto touches = [&](Vec2 other) { return std::hypot(other.x - place.x, other.y - place.y) < size; };
    const Vec2 aside = isInLowerRow ? Vec2{place.x < 0 ? size : -size, 0} : Vec2{0, place.y < 0 ? size : -size};
    while (std::ranges::any_of(others, touches)) place += aside;
    others.push_back(place);
    return place;
}

bool LocatorWidget::IsWithinScreen(Vec2 point, float size) {
    return WidgetManager::Instance().GetSafeRect({size, size}).Has(point.x, point.y);
}

void LocatorWidget::PlaceAt(Vec2 point, float size) {
    auto usable = WidgetManager::Instance().GetSafeRect({size, size});
    Vec2 place{std::clamp(point.x, usable.x, usable.x + usable.w), std::clamp(point.y, usable.y, usable.y + usable.h)};
    Vec2 free = usable.Has(point.x, point.y) ? place : FreePlaceNear(place, usable, size);
    StandAt(place);
    viewTransform->position = {free.x - place.x, free.y - place.y, 0};
}

void LocatorWidget::StandAt(Vec2 point) {
    object->position = {point.x, point.y, 0};
    viewTransform->position = {};
}
