/*
 * Keeps actions sorted by server time and runs them from a single routine, which ends when none
 * are left. Run starts it again, and so does OnEnable for actions that were left over.
 */
#include "world/traits/trait_time_trigger.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"

COMPONENT(TraitTimeTrigger, PoolableComponent)

void TraitTimeTrigger::Run(DateTime when, Ref<GOAction<>> action) {
    // An action that is already due runs before Run returns.
    if (when <= ServerClock->Now() && object->Active()) return action->Do();
    slots.emplace(when, std::move(action));
    StartUnlessRunning(waiting, RunDueActions());
}

void TraitTimeTrigger::StopAll() {
    slots.clear();
    if (waiting) waiting->Stop();
}

void TraitTimeTrigger::OnEnable() {
    PoolableComponent::OnEnable();
    StartUnlessRunning(waiting, RunDueActions());
}

Routine TraitTimeTrigger::RunDueActions() {
    while (!slots.empty()) {
        float rest = float((slots.begin()->first - ServerClock->Now()).Seconds());
        if (rest > 0) {
            YIELD(WaitForRealSeconds(std::min(rest, 1.f))); // checks every second whether an earlier slot was added
            continue;
        }
        // The slot leaves the map before its action runs, so the action may itself add slots or
        // clear them.
        auto due = slots.extract(slots.begin());
        Guard("time trigger", [&] { due.mapped()->Do(); });
    }
}
