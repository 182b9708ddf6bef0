#pragma once
#include "engine/ui/element.h"
#include "ui/states/target_actions/drag_drop_to_town.h"
#include "ui/states/target_actions/target_action.h"

class FingerWidget;

// Base of the two kinds of action buttons. Shows the frame, and handles taps and drags.
class ActionButtonBase : public Component, public IDraggedActionButton {
public:
    Ref<ITargetAction> action; // may be null

    void Update() final;
    void OnDisable() override; // also called when the drag begins
    void CopyActionOf(Ptr<SceneObject> source) override { action = source->Get<ActionButtonBase>()->action; }
    void SwitchToDragView() override;
    ITargetActionDraggable* GetDraggable() final { return action ? action->GetDraggable() : nullptr; }

protected:
    void UpdateState();           // updates the action's state and shows it
    virtual void ShowState() = 0; // updates the lock, and the parts that only the derived class has
    void SetupDrag();
    // Runs the action, unless the player's character is busy. If the button has to be dragged, shows how instead.
    void OnTap();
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
    void ShowHowToDrag();
    void ShowInactiveReason();

    Ptr<FingerWidget> dragDemo;
    double reasonShownUntil = 0; // until then, further taps don't show the same message again
    bool dragView = false;       // true: this is the copy that follows the finger
};
