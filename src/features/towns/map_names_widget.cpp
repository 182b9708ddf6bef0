#include "features/towns/map_names_widget.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "ui/framework/gui_util.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"

COMPONENT(MapNamesWidget, PopupBaseType0)
COMPONENT(MapName, Component, (place))

Ptr<SceneObject> MapName::Place() const {
    auto ground = GameManager->Scene ? GameManager->Scene->Ground : nullptr;
    return ground ? ground->Find(place) : nullptr;
}

// Returns the camera's usual setting in the town, which applies again once the map is closed.
static CameraSetting UsualTownView() {
    return GameManager->Scene->CameraController->GetCameraSetting(E_CAMERA_STATE::Outdoor).value();
}

bool MapNamesWidget::GoToPlaceNamedAt(Vec2 pointOnScreen) {
    constexpr float ReachX = 78, ReachY = 26; // from the middle of a name to a little beyond its edge
    Ptr<SceneObject> touched;
    float nearest = ReachY;
    for (auto& label : viewTransform->Children()) {
        float x = std::abs(label->position.x - pointOnScreen.x), y = std::abs(label->position.y - pointOnScreen.y);
        if (!label->ActiveSelf() || x > ReachX || y > nearest) continue;
        nearest = y;
        touched = label;
    }
    if (!touched) return false;
    Vec3 there = touched->Get<MapName>()->Place()->WorldPosition();
    UIManager::Instance().ChangeToBasicState();
    auto camera = GameManager->Scene->CameraController;
    camera->currentSetting.rangeX = UsualTownView().rangeX; // otherwise the map's limits apply for another second
    camera->currentSetting.rangeY = UsualTownView().rangeY;
    camera->SetLookAtTarget(there);
    return true;
}

// Returns true if a name is completely on the screen, and not behind the button that ends the view.
static bool IsNameFullyVisible(Vec3 middle, Vec2 size) {
    constexpr Vec2 CornerOfButton{124, 118};
    Vec3 corner = middle + Vec3{size.x, size.y, 0} / 2;
    bool isInCorner = corner.x > GUIUtil::GetUIScreenHalfWidth() - CornerOfButton.x &&
                      corner.y > GUIUtil::GetUIScreenHalfHeight() - CornerOfButton.y;
    return !isInCorner && GUIUtil::ClampToScreen(middle, size) == middle;
}

// Returns true if the place is within the limits of the view. The rest of the land is covered by clouds.
static bool IsWithin(const CameraSetting& view, Vec3 place) {
    return view.rangeX.Clamp(place.x) == place.x && view.rangeY.Clamp(place.z) == place.z;
}

// Returns the place for a name: `point`, or just above or below another name that it would cover there.
static Vec2 FindFreePoint(Vec2 point, Vec2 size, const std::vector<Vec2>& others) {
    for (Vec2 other : others)
        if (std::abs(point.x - other.x) < size.x && std::abs(point.y - other.y) < size.y)
            point.y = other.y + (point.y < other.y ? -size.y : size.y);
    return point;
}

void MapNamesWidget::PlaceVisibleNames() {
    if (!GameManager->Scene || !GameManager->Scene->Ground) return; // a sample shows this screen without a town
    const CameraSetting nearView = UsualTownView();
    std::vector<Vec2> shown;
    for (auto& label : viewTransform->Children()) {
        auto place = label->Get<MapName>()->Place();
        Vec2 point = place ? GUIUtil::TownWorldToUIScreenPoint(place->WorldPosition()) : Vec2{};
        const Vec2 size{label->Get<SpriteView>()->size.x, label->Get<SpriteView>()->size.y};
        point = FindFreePoint(point, size, shown);
        label->position = {point.x, point.y, 0};
        label->SetActive(
            place && IsWithin(nearView, place->WorldPosition()) && IsNameFullyVisible(label->position, size));
        if (label->ActiveSelf()) shown.push_back(point);
    }
}
