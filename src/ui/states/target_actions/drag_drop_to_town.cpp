/*
 * Carries a drag from a screen into the town. For action buttons, the dragged copy takes over the
 * action of its source, and then each phase of the drag is forwarded to that action's
 * ITargetActionDraggable, which decides what happens in the town. An emotion has no such action:
 * its slot checks on release whether it lies over the player's own avatar and plays the emotion
 * itself.
 */
#include "ui/states/target_actions/drag_drop_to_town.h"
#include "characters/base/character_base.h"
#include "characters/players/player_emotions.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "protocol/avatar.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/tooltips/info_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/people_states.h"
#include "world/objects/identity.h"

COMPONENT(DragDropTargetActionItem, TDragDropItem)
COMPONENT(DragDropStorageItemChooseItem, TDragDropItem)
COMPONENT(DragDropEmotionSlot, DragDropSlot)

void DragDropActionItem::OnClone(Ptr<SceneObject> source) {
    TDragDropItem::OnClone(source);
    // The copy needs the action before any phase of the drag, as Draggable() finds it through the
    // copy's own button.
    Get<IDraggedActionButton>()->CopyActionOf(source);
}

void DragDropActionItem::OnBegin() {
    Get<IDraggedActionButton>()->SwitchToDragView();
    if (auto* action = Draggable()) action->DragStart();
    WidgetManager::Instance().Hide(TooltipActionButton::Id);
}

void DragDropActionItem::OnMove(Vec2 delta) {
    TDragDropItem::OnMove(delta);
    if (auto* action = Draggable()) action->DragMove(object);
}

// At the screen's edge, the town scrolls even if the finger doesn't move, so the action has to be notified.
void DragDropActionItem::Update() {
    TDragDropItem::Update();
    // An action that has nothing more to do ends the drag from here. Returning at once keeps it
    // from getting another move.
    if (auto* action = IsDragged() ? Draggable() : nullptr; action && action->HasEnded()) return Cancel();
    bool isPanning =
        IsDragged() && cameraMoveAtEdge && EdgePanSpeed({object->position.x, object->position.y}) != Vec2();
    // The empty delta leaves the finger's movement at zero but still reaches DragMove, which can
    // then look at what has scrolled under the handle.
    if (isPanning) OnMove({});
}

void DragDropActionItem::OnDrop(Ptr<SceneObject> surface) {
    if (auto* action = Draggable()) action->DragRelease(surface);
}

void DragDropActionItem::OnAbort() {
    if (auto* action = Draggable()) action->DragCancel();
}

void DragDropTargetActionItem::OnBegin() {
    // Cinematic mode keeps its selection.
    if (!UIManager::Instance().IsCinematicMode()) UIManager::Instance().DeselectObject();
    DragDropActionItem::OnBegin();
}

void DragDropTargetActionItem::OnMove(Vec2 delta) {
    DragDropActionItem::OnMove(delta);
    PlaceAtTouch();
}

void DragDropStorageItemChooseItem::OnBegin() {
    if (WidgetManager::Instance().IsActive("Fishing Rod Widget")) UIManager::Instance().HideActionMenu();
    DragDropActionItem::OnBegin();
}

// ---- emotions

void DragDropEmotionSlot::OnClone(Ptr<SceneObject> source) {
    DragDropSlot::OnClone(source);
    for (auto* part : {"BG", "Label"}) HideChild(object, part); // shows only the face, so that the avatar stays visible
    source->SetActive(false);
    // The name is the only source of the index: a slot named "3" plays the emotion whose Index is
    // 3.
    Parse(source->name, index);
}

void DragDropEmotionSlot::OnBegin() {
    UIManager::Instance().DeselectObject();
    DragDropSlot::OnBegin();
}

void DragDropEmotionSlot::OnDrop(Ptr<SceneObject>) {
    if (IsOverOwnAvatar()) RunEmotion();
}

bool DragDropEmotionSlot::IsOverOwnAvatar() const {
    constexpr float Reach = 100, BodyRadius = 0.8f;
    Ray ray = GUIUtil::UIScreenPointToRay({object->position.x, object->position.y});
    auto player = StateSteps::PlayersCharacter();
    if (player && player->GetOccupyingProp()) { // the collider is disabled then
        Vec3 neck = player->GetNeckTransform()->WorldPosition();
        // The length of this cross product is the neck's distance from the ray, provided that the
        // direction has length 1. With the origin at (0, 0, 0), the direction (0, 0, 1) and the
        // neck at (0.5, 0, 10) it is 0.5, which is below 0.8 and counts as a hit.
        return Length(Cross(neck - ray.origin, ray.direction)) < BodyRadius;
    }
    auto hit = InputManager::Instance().GetRaycastHitObject(ray, Reach);
    auto identity = hit ? hit->Get<Identity>() : nullptr;
    // Another player's avatar has the same type but a different ID, so it doesn't count.
    return identity && identity->ID() == InstanceID{IdentifierType::Avatar, DataManager::Instance().MyAvatarID};
}

void DragDropEmotionSlot::RunEmotion() {
    if (!UIManager::Instance().IsPlayerActionable()) return;
    UIManager::Instance().DeselectObject();
    // Index is a field of the row and not its key, hence the search. If no row has it, nothing is
    // played.
    for (auto [id, emotion] : Table<Blueprint::Emotion>())
        if (emotion->Index == index)
            return UIManager::Instance().ChangeState(New<UIStateEmotion>(EngineUtil::SendAimedEmotion(emotion)));
}
