#pragma once
#include "ui/states/manager/ui_state_base.h"

// Nothing answers: between games.
class UIStateIdle final : public UIStateBase {
public:
    UIStateIdle() : UIStateBase(UIState::Idle) {}
};
