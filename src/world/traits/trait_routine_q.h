#pragma once
#include "core/resources/poolable_component.h"
#include <deque>

// The routine queue of a scene object: routines run one after another, in the order they were queued.
class TraitRoutineQ : public PoolableComponent {
public:
    void Enqueue(Routine routine);
    void Enqueue(Action<> action);
    void EnqueueFrameDelay(int frames);
    bool HasRoutines() const { return current || !routines.empty(); }
    void Pause() { paused = true; }
    void Resume();
    void StopAll();

    void OnEnable() override;
    void OnFreePool() override { StopAll(); }
    void OnDestroy() override;

private:
    void TryStart();
    Routine RunQueue();
    std::deque<Routine> routines;
    Routine current; // running, or interrupted by Pause or because the object was deactivated
    Ptr<Running> runner;
    bool paused = false;
};
