#pragma once
#include "engine/ui/element.h"
#include "ui/states/target_actions/drag_drop_to_town.h"
#include "ui/states/target_actions/target_action.h"

class FingerWidget;

// What the two kinds of buttons of actions share: the frame, the lock, and being pressed or dragged.
class ActionButtonBase : public Component, public IDraggedActionButton {
public:
    Ref<ITargetAction> action; // may be null

    void Update() final;
    void OnDisable() override; // also when the drag begins
    void CopyActionOf(Ptr<SceneObject> source) override { action = source->Get<ActionButtonBase>()->action; }
    void SwitchToDragView() override;
    ITargetActionDraggable* GetDraggable() final { return action ? action->GetDraggable() : nullptr; }

protected:
    void UpdateState();           // asks the action, and shows its state
    virtual void ShowState() = 0; // the kind's own share of that
    void SetupDrag();
    void OnTap(); // runs the action, unless the player's character is busy. What wants to be dragged shows how
    bool IsLocked() const { return action->State() == ActionState::Inactive; }
    bool IsLockedFor(ActionInactiveReason reason) const { return IsLocked() && action->InactiveReason() == reason; }
    bool CanBeDragged() { return GetDraggable() && !IsLocked(); }

    Child<TextureView> icon{"Icon"};
    Child<SceneObject> locked{"Lock"};
    Child<TextLabel> lockText{"Lock/Lv"};
    Child<TDragDropItem> drag{""};

private:
    Child<SpriteView> frame{"BG"};
    Child<SceneObject> arrow{"Arrow"};
    void ShowDrag();
    void TellHindrance();

    Ptr<FingerWidget> dragDemo;
    double hindranceReadUntil = 0; // so long quick taps don't pile up the same message
    bool dragView = false;         // it is the copy under the finger
};
