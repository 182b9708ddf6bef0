// The states while one scene gives way to another: its curtain falls, is down, and rises.
#pragma once
#include "ui/states/views/basic_states.h"

// Neither the town nor a screen takes a touch.
class UIStateBehindCurtain : public UIStateDeafToTouches {
public:
    using UIStateDeafToTouches::UIStateDeafToTouches;
    void Enter() override;
    void GiveUp() final {} // it rises by itself
    int GetTouchLayerMask() const final;
};

class UIStateTransitionPre final : public UIStateBehindCurtain {
public:
    UIStateTransitionPre() : UIStateBehindCurtain(UIState::TransitionPre) {}
    void Enter() override;
    bool HasCameraStateControl() const override { return true; }
};

class UIStateTransition final : public UIStateBehindCurtain {
public:
    UIStateTransition() : UIStateBehindCurtain(UIState::Transition) {}
    void Enter() override;
    bool HasCameraStateControl() const override { return true; }
};

// Gives the camera the state in which it meets the new scene.
class UIStateTransitionPost final : public UIStateBehindCurtain {
public:
    UIStateTransitionPost() : UIStateBehindCurtain(UIState::TransitionPost) {}
    void Enter() override;
};
