#pragma once
#include "engine/routine/routine.h"

// A running routine, with the waits and the nested routines that it yields. The code that steps it owns it. All other
// code keeps a Ptr, which becomes null when the routine has ended, failed or been stopped:
//   Ptr<Running> blink;      StartUnlessRunning(blink, Blink());      if (blink) blink->Stop();
class Running final : public Obj {
public:
    explicit Running(Routine r, Running** list = nullptr); // list: the routines of one owner
    ~Running() {
        End();
        Drop();
    }
    bool Step(); // once per frame; false when it has ended. Exceptions end it and reach the caller.
    void Stop() {
        End();
        if (!stepping_) Drop();
    }
    // Call this when the owner is disabled (true) or enabled again (false).
    void SetPaused(bool on) {
        if (wait_) wait_->SetPaused(on);
    }
    Wait* CurrentWait() const { return wait_.get(); }

private:
    bool Take(Yield& y);
    void End();
    void Drop();
    Running** at_; // at: the pointer to this in the owner's list; next: the routine after this
    Running* next_ = nullptr;
    Routine top_;
    Ref<Wait> wait_;
    bool stepping_ = false;
};
