#pragma once
#include "engine/object/component.h"

class LayerPanel;

// Makes a button that spends crystals ask for confirmation: the first tap opens a question, and only a second one, after
// a short pause, runs the button's handlers. It doesn't ask if the button shows "Free", or a price that the player can't
// pay, or if a tutorial points at it. Only one button asks at a time, and only until the player taps something else,
// because that tap may have chosen other goods. Code that replaces the handlers of such a button must call this
// afterwards:
//   TDoubleClickButton::CheckUpdate(button->object)
class TDoubleClickButton : public Component {
public:
    Ptr<LayerPanel> externalPanel;   // the question appears in front of this panel; null: the button's own panel
    Fn<bool()> shouldConfirmOnClick; // if it returns false, the button doesn't ask this time
    // Shows the question below the button. Use this for buttons without free space above them.
    bool asksBelow = false;

    static void CheckUpdate(Ptr<SceneObject> button);
    static void ForceDisable(Ptr<SceneObject> button);
    static bool WillAskFirst(Ptr<SceneObject> button); // whether a tap asks the player first; false for plain buttons
    static Ptr<TDoubleClickButton> Current();          // the button whose question is open, or null
    static bool CloseOpenQuestion();                   // closes the open question; false: no question was open
    void Hide();

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Action<>* Handlers() const; // the button's handlers; null: it has none
    bool HasToConfirm() const;
    void InterceptClicks();
    void OnClickHandler();
    void Show();

    Ptr<SceneObject> crystalConfirm;   // the open question
    Action<> targetOnClick, myOnClick; // the button's own handlers, and what replaces them
};
