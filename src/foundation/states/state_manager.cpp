/*
 * Moves its owner from one state to the next. The old state is ended before the new one is set up
 * and entered, and a state's routine, if it has one, is stepped in place of Update.
 */
#include "foundation/states/state_manager.h"

bool StateManager::ChangeState(Ref<StateBase> nextState, bool reset) {
    if (currentState && currentState->ID == nextState->ID && !reset) return false;
    OnChangeState(currentState, nextState);
    ReleaseState();
    currentState = nextState;
    nextState->SetManager(this);
    nextState->ResetTime();
    OnSetupState(nextState, reset);
    nextState->Enter(); // this may change the state again
    // Read from currentState because Enter may have moved on to another state.
    StateID = currentState ? currentState->ID : 0;
    if (auto ex = As<StateBaseEx>(currentState))
        if (auto routine = ex->Run()) currentRoutine = New<Running>(routine);
    return true;
}

void StateManager::ReleaseState() {
    while (currentState && !currentState->Invalid) { // Leave may have entered another state, which must end as well
        Ref leaving = currentState;
        // Set before Leave, so that a ReleaseState called inside Leave doesn't leave the same
        // state twice.
        leaving->Invalid = true;
        leaving->Leave();
        leaving->Release();
    }
    ClearState();
}

void StateManager::ClearState() {
    currentState = nullptr;
    currentRoutine = nullptr;
}

void StateManager::Update() {
    if (currentRoutine)
        Ref(currentRoutine)->Step(); // the step may change the state
    else if (currentState)
        Ref(currentState)->Update();
}

int StateManager::GetCurrentStateTag() const {
    auto ex = As<StateBaseEx>(currentState);
    return ex ? ex->GetTag() : 0;
}
