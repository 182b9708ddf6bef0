/*
 * Forms the base for items that are dragged as a copy. The copy is placed at the finger, and near
 * the screen's edges it can pan the town's camera. A release and a cancel both run End first, and
 * then their own hook.
 */
#include "ui/framework/dragging/t_drag_drop_item.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/screen.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/gui_util.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/player_camera.h"

COMPONENT(TDragDropItem, DragItem, (cameraMoveAtEdge))

bool IsPulledOut(Ptr<SceneObject> cell, Pull direction) {
    constexpr float farEnough = 50; // units
    // Converts pixels to units, so the distance doesn't depend on the resolution: at 2 pixels per
    // unit, 120 pixels are 60 units, which is enough.
    const float up = UITouches->current->TotalDelta().y / cell->GetInParents<UIRoot>()->PixelsPerUnit();
    return (direction == Pull::Up ? up : -up) > farEnough;
}

// Takes a point in UI units from the screen's centre and returns pixels per second, half a screen
// on each axis that is near an edge. With a half height of 500, panning starts below -450 or above
// 425.
Vec2 EdgePanSpeed(Vec2 point) {
    constexpr float Edge = 0.9f, UpperEdge = 0.85f; // fractions of half the screen
    Vec2 half{GUIUtil::GetUIScreenHalfWidth(), GUIUtil::GetUIScreenHalfHeight()};
    bool atSide = std::abs(point.x) > Edge * half.x;
    bool atEnd = point.y < -Edge * half.y || point.y > UpperEdge * half.y;
    Vec2 speed{float(Screen->width) / 2, float(Screen->height) / 2};
    return {atSide ? std::copysign(speed.x, point.x) : 0, atEnd ? std::copysign(speed.y, point.y) : 0};
}

void TDragDropItem::Update() {
    DragItem::Update();
    if (!IsDragged() || !cameraMoveAtEdge || UIManager::Instance().IsTutorialMode()) return;
    Vec2 pan = EdgePanSpeed({object->position.x, object->position.y}) * Time::delta;
    auto camera = GameManager->Scene->GetPlayerCamera();
    if (pan == Vec2() || !camera) return;
    // Reached only if there is something to pan, so a drag in the middle of the screen doesn't
    // release the camera's target.
    GameManager->Scene->CameraController->ReleaseLookAtTarget();
    Vec3 from = InputManager::Instance().LastTouchDragPos();
    // Imitates a finger that moves against the pan: to show more of the right side, it drags to
    // the left.
    camera->TouchMoveDelta(from, from - Vec3{pan.x, pan.y, 0});
}

bool TDragDropItem::CanStartDrag() const { return !UIManager::Instance().IsItemDragging(); }

void TDragDropItem::OnClone(Ptr<SceneObject> source) {
    orginObject = source;
    PlaceAtTouch();
}

void TDragDropItem::PlaceAtTouch() {
    // Without a finger on the object, it stays where it is.
    if (auto touch = UITouches->FindTouchOn(object))
        object->SetWorldPosition(object->GetInParents<UIRoot>()->ToWorld(touch->position));
}

void TDragDropItem::HideChild(Ptr<SceneObject> parent, std::string_view path) {
    if (auto child = parent->Find(path)) child->SetActive(false);
}

void TDragDropItem::OnRelease(Ptr<SceneObject> surface) {
    // Comes first, so that OnDrop finds the drag already finished and can change the screen
    // freely.
    End();
    OnDrop(surface);
}

void TDragDropItem::OnCancel() {
    End();
    OnAbort();
}

void TDragDropItem::End() {
    if (auto controller = GameManager->Scene->CameraController) controller->UnboostSpeed();
    OnEnd();
}
