#pragma once
#include "ui/states/manager/ui_state_base.h"

// The state while no town is loaded. It reacts to nothing.
class UIStateIdle final : public UIStateBase {
public:
    UIStateIdle() : UIStateBase(UIState::Idle) {}
};
