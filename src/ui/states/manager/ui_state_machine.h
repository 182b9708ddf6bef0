#pragma once
#include "foundation/states/state_manager.h"

// Changes the UI from state to state. If leaving a state fails, its undo steps still run, and the next state is still
// entered.
class UIStateMachine final : public StateManager {
public:
    void ReleaseState() override;
    bool IsLeaving() const { return isLeaving; }

private:
    bool isLeaving = false;
};
