#pragma once
#include "engine/object/component.h"

class LayerPanel;

// A button that spends crystals: the first tap asks, and only a second one runs the handlers of the button. Whoever can't
// pay the price that it shows isn't asked. One asks at a time, and only until the player taps on something else: that may
// have chosen other goods. Whoever replaces the handlers of a button says so:
//   TDoubleClickButton::CheckUpdate(button->object)
class TDoubleClickButton : public Component {
public:
    Ptr<LayerPanel> externalPanel;   // that the question covers; none: the one that the button stands on
    Fn<bool()> shouldConfirmOnClick; // false: this time it does not ask
    bool asksBelow = false;          // where the time that is paid for stands right above the button

    static void CheckUpdate(Ptr<SceneObject> button);
    static void ForceDisable(Ptr<SceneObject> button);
    static bool Asks(Ptr<SceneObject> button); // before it pays; false also for a button without this component
    static Ptr<TDoubleClickButton> Current();  // that asks now
    static bool HideCurrent();                 // the question that is open; false: there is none
    void Hide();

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Action<>* Handlers() const; // of the button; null: it has none
    bool HasToConfirm() const;
    void Intercept();
    void OnClickHandler();
    void Show();

    Ptr<SceneObject> crystalConfirm;   // while it asks
    Action<> targetOnClick, myOnClick; // the button's own handlers, and what stands in their place
};
