#include "ui/states/manager/ui_state_machine.h"
#include "ui/states/manager/ui_state_base.h"

void UIStateMachine::ReleaseState() {
    auto state = As<UIStateBase>(GetCurrentState());
    if (!state) return;
    isLeaving = true;
    if (!Guard("leaving a UI state", [&] { StateManager::ReleaseState(); })) state->Release();
    state->UIStateBase::Leave(); // for a state whose own Leave has failed; otherwise does nothing
    isLeaving = false;
    ClearState();
}
