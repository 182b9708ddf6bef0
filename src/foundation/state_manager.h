#pragma once
#include "engine/rx/value.h"
#include "foundation/state_base.h"

class StateManager : public Obj {
public:
    Value<int> StateID;

    Ref<StateBase> GetCurrentState() const { return currentState; }
    int GetCurrentStateTag() const;
    bool ChangeState(Ref<StateBase> nextState, bool reset = false); // false: it is there already, and no reset is asked
    void ReleaseState();
    void Update();
    void OnEnable() {
        if (currentRoutine) currentRoutine->Hold(false);
    } // for owners whose disabled time
    void OnDisable() {
        if (currentRoutine) currentRoutine->Hold(true);
    } // does not count for the states' waits
protected:
    virtual void OnChangeState(Ref<StateBase> /*prev*/, Ref<StateBase> /*next*/) {}
    virtual void OnSetupState(Ref<StateBase> /*state*/, bool /*reset*/) {}

private:
    Ref<StateBase> currentState;
    Ref<Running> currentRoutine; // stays when it has ended
};
