#pragma once
#include "ui/states/working/work_state_base.h"

class SlideBar;

// Base of the states in which the player walks from target to target, below a gauge that counts them. The state ends
// when no target is left. Targets that have been destroyed before their turn are skipped.
class SequentialWorkState : public WorkStateBase {
public:
    using WorkStateBase::WorkStateBase;

    void Enter() override;
    void Update() override;

protected:
    void BeginWork() override { StartWalking(); }
    void StartWalking() { playerIdle = true; }

    // Starts the work on a target. The camera is already looking at it. FinishTarget must follow, unless the state is
    // left.
    virtual void TryToNextTarget(TargetSelection target) = 0;
    void FinishTarget(Ref<ObjectController> controller); // continues with the next target; a second call does nothing
    // Returns the action for a late response: it ends the state if no other target is left, and otherwise does nothing.
    Action<> EndIfLastTarget();

private:
    void ShowProgress();

    bool playerIdle = false; // the work on the next target can begin
    int workedCount = 0;
    Ptr<SlideBar> gaugeSlider;
};
