#pragma once
#include "engine/rx/value.h"
#include "foundation/states/state_base.h"

// Has one state at a time and takes it from Enter to Leave. Its owner calls Update every frame.
class StateManager : public Obj {
public:
    Value<int> StateID;

    virtual Ref<StateBase> GetCurrentState() const { return currentState; }
    int GetCurrentStateTag() const;
    bool ChangeState(Ref<StateBase> nextState, bool reset = false); // false: it is there already, and no reset is asked
    virtual void ReleaseState();
    virtual void ClearState(); // forgets the state, which is neither left nor released
    void Update();

    // For owners whose disabled time does not count for the states' waits.
    void OnEnable() {
        if (currentRoutine) currentRoutine->Hold(false);
    }
    void OnDisable() {
        if (currentRoutine) currentRoutine->Hold(true);
    }

protected:
    virtual void OnChangeState(Ref<StateBase> /*prev*/, Ref<StateBase> /*next*/) {}
    virtual void OnSetupState(Ref<StateBase> /*state*/, bool /*reset*/) {}

private:
    Ref<StateBase> currentState;
    Ref<Running> currentRoutine; // stays when it has ended
};
