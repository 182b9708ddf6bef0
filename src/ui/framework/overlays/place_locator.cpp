/*
 * Keeps a marker over an object in the town, or at the edge of the free screen area when the
 * object is outside it. PointAt stores the target and places the marker at once, then each
 * OnUpdateState either hides it or places it again, so it follows both the camera and the target.
 * A tap moves the camera to the target and ends the marker.
 */
#include "ui/framework/overlays/place_locator.h"
#include "engine/object/component_type.h"
#include "foundation/math/math_functions.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_steps.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include <algorithm>

COMPONENT(PlaceLocator, PopupBaseType0, (), (OnClick))

void PlaceLocator::PointAt(Ptr<SceneObject> place, float seconds) {
    attachTo = place;
    // Placed right away, so that the marker doesn't first appear where the previous target was.
    UpdatePosition();
    HideAfter(seconds);
}

void PlaceLocator::OnUpdateState() {
    PopupBaseType0::OnUpdateState();
    if (UIManager::Instance().GetCurrentState() == UIState::BirdsEyeView) return Hide(); // the whole town is visible
    if (attachTo && !attachTo->Active()) return Hide();                                  // the player has gone indoors
    UpdatePosition();
}

void PlaceLocator::UpdatePosition() {
    constexpr float AboveTheGround = 1.5f;
    constexpr Vec2 RoomWithinTheHud{400, 360}; // the margins for the HUD, both sides combined
    if (!attachTo) return;
    Vec2 place = GUIUtil::TownWorldToUIScreenPoint(attachTo->WorldPosition() + Vec3{0, AboveTheGround, 0});
    auto free = WidgetManager::Instance().GetSafeRect(RoomWithinTheHud);
    // Each axis is clamped on its own. If the free area runs from x = 200 to 1000, a place at x =
    // 1300 puts the marker at 1000 and leaves y as it is.
    object->position = {std::clamp(place.x, free.x, free.x + free.w), std::clamp(place.y, free.y, free.y + free.h), 0};
    constexpr Vec2 Downwards{0, -1};
    // Uses the unclamped place, because the clamped one is the marker's own position and would
    // give no direction.
    pointer->SetAngles({0, 0, MathFunctions::GetTargetAngle2D(object->position, {place.x, place.y, 0}, Downwards)});
}

void PlaceLocator::OnClick() {
    auto& ui = UIManager::Instance();
    if (ui.IsTutorialMode() || ui.IsCinematicMode() || !attachTo || WidgetManager::Instance().IsActive("Gacha Widget"))
        return;
    // If the open screens can't be closed, the camera stays and the marker remains for another
    // tap.
    if (!ShortCutHelper::CloseScreensOrAlert()) return;
    StateSteps::MoveCameraTo(attachTo->WorldPosition());
    Hide();
}
