// The states of a scene change, in order: the curtain falls, stays down, and rises.
#pragma once
#include "ui/states/views/basic_states.h"

// Base of the states of a scene change. Only screens on the overlay react to touches.
class UIStateBehindCurtain : public UIStateBlockingTouches {
public:
    using UIStateBlockingTouches::UIStateBlockingTouches;
    void Enter() override;
    void GiveUp() final {} // does nothing, because the curtain rises automatically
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

// Sets the camera state that the new scene begins with.
class UIStateTransitionPost final : public UIStateBehindCurtain {
public:
    UIStateTransitionPost() : UIStateBehindCurtain(UIState::TransitionPost) {}
    void Enter() override;
};
