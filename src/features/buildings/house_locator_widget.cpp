#include "features/buildings/house_locator_widget.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include <algorithm>

COMPONENT(HouseLocatorWidget, PopupBaseType0, (), (OnClick))

void HouseLocatorWidget::PointAt(Ptr<SceneObject> house, float seconds) {
    attachTr = house;
    UpdatePosition();
    HideAfter(seconds);
}

void HouseLocatorWidget::OnUpdateView() {
    auto row = DataManager::Instance().GetHouse()->HouseRef;
    icon->texture = ResourceHelper::GetBuildingExteriorIconTextureByName(row->BundleNumber, row->Name);
}

void HouseLocatorWidget::UpdatePosition() {
    constexpr float AboveTheGround = 1.5f;
    constexpr Vec2 RoomWithinTheHud{400, 360}; // that it leaves free, on both sides together
    if (!attachTr) return;
    Vec2 house = GUIUtil::TownWorldToUIScreenPoint(attachTr->WorldPosition() + Vec3{0, AboveTheGround, 0});
    auto free = WidgetManager::Instance().GetSafeRect(RoomWithinTheHud);
    object->position = {std::clamp(house.x, free.x, free.x + free.w), std::clamp(house.y, free.y, free.y + free.h), 0};
    constexpr Vec2 Downwards{0, -1};
    pointer->SetAngles({0, 0, MathFunctions::GetTargetAngle2D(object->position, {house.x, house.y, 0}, Downwards)});
}

void HouseLocatorWidget::OnClick() {
    auto& ui = UIManager::Instance();
    if (ui.IsTutorialMode() || ui.IsCinematicMode() || !attachTr || WidgetManager::Instance().IsActive("Gacha Widget"))
        return;
    GameManager->Scene->CameraController->SetLookAtTarget(attachTr->WorldPosition());
    Hide();
}
