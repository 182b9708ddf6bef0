#pragma once
#include "engine/routine/routine.h"

// A routine under way, with the waits and the nested routines that it yields. Whoever starts it owns it; others keep a
// Ptr, which turns false when the routine has ended, failed or been stopped:
//   Ptr<Running> blink;      StartOnce(blink, Blink());      if (blink) blink->Stop();
class Running final : public Obj {
public:
    explicit Running(Routine r, Running** list = nullptr); // list: the routines of one owner
    ~Running() {
        End();
        Drop();
    }
    bool Step(); // once a frame; false when ended. A failure ends it and goes to the caller.
    void Stop() {
        End();
        if (!stepping_) Drop();
    }
    void Hold(bool on) {
        if (wait_) wait_->Hold(on);
    } // its owner was switched off (true) or on again
    Wait* Waiting() const { return wait_.get(); }

private:
    bool Take(Yield& y);
    void End();
    void Drop();
    Running** at_; // what points at this in the owner's list, and the next one there
    Running* next_ = nullptr;
    Routine top_;
    Ref<Wait> wait_;
    bool stepping_ = false;
};
