#pragma once
#include "engine/object/component.h"
#include <map>
#include <optional>

// A button of the HUD with a row of further buttons, which rise from below the screen one after the other, until one of
// them is chosen. While it is closed, a single one can be raised for a reward that flies to it.
class HUDPopUpMenu : public Component {
public:
    Ptr<SceneObject> menu;    // the button that opens it
    Ptr<SceneObject> subMenu; // the row: a grid on a panel of its own

    bool IsActive() const { return isSubMenuActive; } // the row is up, or on its way there
    bool IsToggleOn() const { return subMenuToggle; } // the player wants it up, also while the HUD is away
    void Toggle();
    virtual void ShowMenu(bool active);
    virtual void Hide(); // at once; the toggle stays

    // Each Attach is followed by one Detach. Both do nothing to what is no button of the row.
    void AttachSubMenuFX(Ptr<SceneObject> menuTarget);
    void DetachSubMenuFX(Ptr<SceneObject> menuTarget);
    void ClearCorner(); // for the HUD's own buttons: what was raised there slides to its place in the row
    bool AwaitsRewards() const;

protected:
    void Start() override;
    void CloseOnceChosen(Ptr<SceneObject> buttons); // when any of those below it is tapped

    enum class Growth { Leftwards, Rightwards }; // from the menu's button, whose neighbour rises first
    virtual Growth RowGrowth() const = 0;
    virtual void OnRising(const std::vector<Ptr<SceneObject>>& /*buttons*/) {} // in their order
    void Rearrange(); // after buttons have been switched; each stays as high as it belongs

    bool subMenuToggle = false;

private:
    struct ButtonState {
        int tweenID = 0;
        int rewards = 0;             // how many are flying to it
        bool isLifted = false;       // it is raised for them, over all screens
        std::optional<float> usualX; // in the row, while it stands in the screen's corner instead
        int returnID = 0;            // of the tween from there
    };
    std::vector<Ptr<SceneObject>> FreeButtons(bool nearestFirst); // shown, and raised by no reward
    void Raise(Ptr<SceneObject> button, float delay);
    void Lower(Ptr<SceneObject> button, float seconds, float delay, Action<> onLowered = nullptr);
    void SetSubMenuNormal(Ptr<SceneObject> button);
    void SetSubMenuFXMode(Ptr<SceneObject> button);
    void StandInCorner(Ptr<SceneObject> button);
    ButtonState& StateOf(Ptr<SceneObject> button) { return states[button->name]; }

    bool isSubMenuActive = false;
    std::map<std::string, ButtonState> states;
};
