// The states while one scene gives way to another: its curtain falls, is down, and rises.
#pragma once
#include "ui/states/manager/ui_state_base.h"

class UIStateTransitionPre final : public UIStateBase { // TODO the screen that keeps touches away, in all three
public:
    UIStateTransitionPre() : UIStateBase(UIState::TransitionPre) {}
};

class UIStateTransition final : public UIStateBase {
public:
    UIStateTransition() : UIStateBase(UIState::Transition) {}
};

class UIStateTransitionPost final : public UIStateBase {
public:
    UIStateTransitionPost() : UIStateBase(UIState::TransitionPost) {}
};
