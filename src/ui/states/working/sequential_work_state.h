#pragma once
#include "ui/states/working/work_state_base.h"

class SlideBar;

// A pass in which the player walks from target to target, below a gauge that counts them. It ends when none is left. A
// target that has gone by its turn is passed over.
class SequentialWorkState : public WorkStateBase {
public:
    using WorkStateBase::WorkStateBase;

    void Enter() override;
    void Update() override;

protected:
    void BeginWork() override { StartWalking(); }
    void StartWalking() { playerIdle = true; }

    // The camera is on it already. FinishTarget must follow, unless the state is left.
    virtual void TryToNextTarget(TargetSelection target) = 0;
    void FinishTarget(Ref<ObjectController> controller); // the next one follows. Does nothing the second time
    Action<> EndIfLast();                                // for who waits long: as End, but with more to do he waits on

private:
    void ShowProgress();

    bool playerIdle = false; // the next target may begin
    int workedCount = 0;
    Ptr<SlideBar> gaugeSlider;
};
