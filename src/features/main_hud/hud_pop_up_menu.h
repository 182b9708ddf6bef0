#pragma once
#include "engine/object/component.h"
#include <map>
#include <optional>

// A button on the HUD that opens a row of other buttons. They rise from below the screen one after another, and sink
// again when the player taps one of them. While the row is closed, a single button can rise for a reward that flies to
// it.
class HUDPopUpMenu : public Component {
public:
    Ptr<SceneObject> menu;    // the button that opens the row
    Ptr<SceneObject> subMenu; // the row: a grid on a panel of its own

    bool IsActive() const { return isSubMenuActive; } // the row is open, or opening
    bool IsToggleOn() const { return subMenuToggle; } // the player has opened the row; true even if the HUD is hidden
    void Toggle();
    virtual void ShowMenu(bool active);
    virtual void Hide(); // closes the row without an animation, and doesn't change IsToggleOn

    // Call AttachSubMenuFX when a reward starts to fly to a button of the row, and DetachSubMenuFX when it has landed.
    // In the meantime, the button is raised. Both functions do nothing if the object isn't a button of the row.
    void AttachSubMenuFX(Ptr<SceneObject> menuTarget);
    void DetachSubMenuFX(Ptr<SceneObject> menuTarget);
    void ReturnButtonsToRow(); // call this when the HUD's buttons return; moves raised ones from the corner to the row
    bool AwaitsRewards() const;

protected:
    void Start() override;
    void CloseWhenTapped(Ptr<SceneObject> buttons); // closes the row when the player taps any of these buttons

    enum class Growth { Leftwards, Rightwards }; // the direction in which the row extends from the menu's button
    virtual Growth RowGrowth() const = 0;
    // Called when the row opens. The buttons are in the order in which they rise.
    virtual void OnButtonsRising(const std::vector<Ptr<SceneObject>>& /*buttons*/) {}
    void Rearrange(); // call this after activating or deactivating buttons; moving and raised ones keep their height

    bool subMenuToggle = false;

private:
    struct ButtonState {
        int tweenID = 0;
        int rewards = 0;             // how many rewards are flying to this button
        bool isLifted = false;       // the button has risen for these rewards, in front of all screens
        std::optional<float> usualX; // the button's place in the row; only set while it is in the screen's corner
        int returnID = 0;            // the tween from the corner to the row
    };
    std::vector<Ptr<SceneObject>> IdleButtons(bool nearestFirst); // the active buttons that no reward is flying to
    void Raise(Ptr<SceneObject> button, float delay);
    void Lower(Ptr<SceneObject> button, float seconds, float delay, Action<> onLowered = nullptr);
    void SetSubMenuNormal(Ptr<SceneObject> button);
    void SetSubMenuFXMode(Ptr<SceneObject> button);
    void MoveToCorner(Ptr<SceneObject> button);
    ButtonState& StateOf(Ptr<SceneObject> button) { return states[button->name]; }

    bool isSubMenuActive = false;
    std::map<std::string, ButtonState> states;
};
