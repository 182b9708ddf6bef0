#pragma once
#include "foundation/states/state_manager.h"

// Takes the UI from state to state. A state that fails while it is left still undoes what it has switched off, and the
// next one is entered all the same.
class UIStateMachine final : public StateManager {
public:
    void ReleaseState() override;
    bool IsLeaving() const { return isLeaving; }

private:
    bool isLeaving = false;
};
