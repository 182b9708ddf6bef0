/*
 * Makes the waits that a routine can yield: one kind measures time on a clock held by reference,
 * the other polls a function until it returns true.
 */
#include "engine/routine/wait.h"
#include "engine/time/time.h"

namespace {
struct ClockWait final : Wait {
    ClockWait(float sec, const double& clock) : sec(sec), clock(clock) {}

    void Begin() override { until = clock + sec; }

    bool Done() override { return clock > until - 1e-4; } // the sum of many frame times may be slightly too small

    // A pause moves the end by its own length: a wait begun at 10 for 2 seconds ends at 12, but a
    // pause from 11 to 14 moves that to 15.
    void SetPaused(bool on) override {
        if (on == held) return;
        held = on;
        if (on)
            heldAt = clock;
        else
            until += clock - heldAt;
    }

    float sec;
    const double& clock;
    double until = 0, heldAt = 0;
    bool held = false;
};

struct ConditionWait final : Wait {
    explicit ConditionWait(Fn<bool()> f) : f(std::move(f)) {}

    bool Done() override { return f(); }

    Fn<bool()> f;
};
}

Ref<Wait> WaitForSeconds(float sec) { return New<ClockWait>(sec, Time::now); }

Ref<Wait> WaitForRealSeconds(float sec) { return New<ClockWait>(sec, Time::unscaled); }

Ref<Wait> WaitUntil(Fn<bool()> f) { return New<ConditionWait>(std::move(f)); }

Ref<Wait> WaitWhile(Fn<bool()> f) {
    return WaitUntil([f = std::move(f)] { return !f(); });
}
