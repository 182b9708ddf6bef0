/*
 * Steps the queued routines one at a time in a single runner. Enqueue, Resume and OnEnable start
 * it if there is work and no pause, and it ends when the queue is empty.
 */
#include "world/traits/trait_routine_q.h"
#include "engine/object/component_type.h"

COMPONENT(TraitRoutineQ, PoolableComponent)

static Routine RoutineCalling(Action<> action) {
    action();
    co_return;
}

// A count of 2 waits for two frames; zero or less ends at the first step.
static Routine Frames(int count) {
    while (count-- > 0) YIELD();
}

void TraitRoutineQ::Enqueue(Routine routine) {
    if (!routine) return;
    routines.push_back(std::move(routine));
    TryStart();
}

void TraitRoutineQ::Enqueue(Action<> action) { Enqueue(RoutineCalling(std::move(action))); }

void TraitRoutineQ::EnqueueFrameDelay(int frames) { Enqueue(Frames(frames)); }

void TraitRoutineQ::Resume() {
    paused = false;
    TryStart();
}

void TraitRoutineQ::StopAll() {
    StopAllRoutines();
    current = nullptr;
    routines.clear();
    // Lifts a pause too, so the queue runs again with the next Enqueue.
    paused = false;
}

void TraitRoutineQ::OnEnable() {
    PoolableComponent::OnEnable();
    TryStart();
}

void TraitRoutineQ::OnDestroy() {
    PoolableComponent::OnDestroy();
    StopAll(); // OnFreePool isn't called when the game ends, but queued routines keep their owners in memory
}

void TraitRoutineQ::TryStart() {
    if (!paused && HasRoutines()) StartUnlessRunning(runner, RunQueue());
}

Routine TraitRoutineQ::RunQueue() {
    if (current && current.Current()) YIELD(current.Current()); // was interrupted, so its last wait starts again
    // A pause takes effect between two steps. The unfinished routine stays in `current`, where
    // Resume finds it.
    while (!paused && HasRoutines()) {
        if (!current) {
            current = routines.front();
            routines.pop_front();
        }
        // The copy keeps the routine alive if its own step calls StopAll, and shows afterwards
        // whether `current` is still the same one.
        Routine now = current;
        bool more = StepAndLogFailure(now, "routine queue");
        if (now != current) co_return; // the step has emptied the queue
        if (more)
            YIELD(now.Current());
        else
            current = nullptr;
    }
}
