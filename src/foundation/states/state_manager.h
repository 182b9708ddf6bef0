#pragma once
#include "engine/rx/value.h"
#include "foundation/states/state_base.h"

// Has one state at a time and calls its functions. The owner calls Update every frame.
class StateManager : public Obj {
public:
    Value<int> StateID;

    virtual Ref<StateBase> GetCurrentState() const { return currentState; }
    int GetCurrentStateTag() const;
    bool ChangeState(Ref<StateBase> nextState, bool reset = false); // false: already in this state, and not `reset`
    virtual void ReleaseState();
    virtual void ClearState(); // doesn't call the state's Leave or Release
    void Update();

    // Call these from the owner's OnEnable and OnDisable, so that waits don't count the time while it is disabled.
    void OnEnable() {
        if (currentRoutine) currentRoutine->SetPaused(false);
    }
    void OnDisable() {
        if (currentRoutine) currentRoutine->SetPaused(true);
    }

protected:
    virtual void OnChangeState(Ref<StateBase> /*prev*/, Ref<StateBase> /*next*/) {}
    virtual void OnSetupState(Ref<StateBase> /*state*/, bool /*reset*/) {}

private:
    Ref<StateBase> currentState;
    Ref<Running> currentRoutine; // still set after the routine has ended
};
