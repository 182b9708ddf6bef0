#pragma once
#include "ui/states/target_actions/target_action.h"

class UIStateBase;

// Finds the actions that apply to a tapped object, and shows their menu. UIManager::ActionCtrl is the current one.
class TargetActionController final : public Obj {
public:
    using ActionList = std::vector<Ref<ITargetAction>>;

    explicit TargetActionController(ActionList actions) : Actions(std::move(actions)) {}

    ActionList Actions;          // checked in this order
    ActionList AvailableActions; // those that apply to the object of the last query

    // Fills AvailableActions with the actions for a tap on `target`. If the result is RunAsDefault, there is only the
    // action to run. If it is Active, the actions are the buttons of a menu. An action may replace `target`.
    ActionState QueryAvailableActions(Ray inputRay, Vec3 inputScreenPos, Ptr<SceneObject>& target);
    Ref<ITargetAction> GetAction(ActionButtonID id) const; // the first action with that ID, or null

    void OnSelect(Ptr<SceneObject> target); // shows AvailableActions beside the object and turns the camera to it
    void OnDeselect();
    void HideActionMenu();       // also hides the small screens that actions open beside an object
    bool IsButtonActive() const; // true while the menu is open
    void OnClick(Ref<ITargetAction> action);
    // Runs the action without a tap, unless it is locked or doesn't apply.
    void RunAction(Ref<ITargetAction> action, Ptr<SceneObject> target);

    bool CanHandleLongPress(Ptr<SceneObject> target) const; // the player may pick the object up
    void HandleLongPress(Ptr<SceneObject> target);

private:
    void ShowActionMenuWidget(Ptr<SceneObject> target);
};

// Registers the UI state that a long press enters to pick up an object. There is one for outdoors and one for indoors,
// each in that state's own file:
//   static const RegisteredLongPressState pickUp(RegisteredLongPressState::Outdoor,
//       [](Ptr<Identity> thing) -> Ref<UIStateBase> { ... });
struct RegisteredLongPressState {
    enum Side { Outdoor, Indoor };
    using Maker = Ref<UIStateBase> (*)(Ptr<Identity> thing);
    RegisteredLongPressState(Side side, Maker make);
};
