#pragma once
#include "ui/states/target_actions/target_action.h"

class UIStateBase;

// Turns a tap on a thing into the actions that apply to it, and shows their menu. The UIManager has it as ActionCtrl.
class TargetActionController final : public Obj {
public:
    using ActionList = std::vector<Ref<ITargetAction>>;

    explicit TargetActionController(ActionList actions) : Actions(std::move(actions)) {}

    ActionList Actions;          // that are asked, in this order
    ActionList AvailableActions; // that apply to the thing that was last asked about

    // RunAsDefault: AvailableActions holds that one alone. Active: it holds a menu. An action may replace `target`.
    ActionState QueryAvailableActions(Ray inputRay, Vec3 inputScreenPos, Ptr<SceneObject>& target);
    Ref<ITargetAction> GetAction(ActionButtonID id) const; // the first; null when there is none

    void OnSelect(Ptr<SceneObject> target); // shows AvailableActions beside it, and turns the camera there
    void OnDeselect();
    void HideActionMenu();       // and the small screens that actions open beside a thing
    bool IsButtonActive() const; // the menu is open
    void OnClick(Ref<ITargetAction> action);
    // Without a tap; unless it is locked or doesn't apply.
    void RunAction(Ref<ITargetAction> action, Ptr<SceneObject> target);

    bool CanHandleLongPress(Ptr<SceneObject> target) const; // the player may pick it up
    void HandleLongPress(Ptr<SceneObject> target);

private:
    void ShowActionMenuWidget(Ptr<SceneObject> target);
};

// Names the UI state in which a long press picks things up, once for each side of the doors, in that state's own file:
//   static const LongPressState pickUp(LongPressState::Outdoor, [](Ptr<Identity> thing) -> Ref<UIStateBase> { ... });
struct LongPressState {
    enum Side { Outdoor, Indoor };
    using Maker = Ref<UIStateBase> (*)(Ptr<Identity> thing);
    LongPressState(Side side, Maker make);
};
