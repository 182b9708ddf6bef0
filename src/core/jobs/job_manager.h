#pragma once
#include "core/game/manager_base.h"
#include "engine/routine/running.h"
#include <deque>

class Component;

// Jobs run one after another, in the order in which they were pushed; see job_helper.h.
class JobManager final : public ManagerBase<JobManager> {
public:
    void Enqueue(Routine job, bool ignoreLock = false) {
        if (ignoreLock || !locked) written.push_back(std::move(job));
    }
    void Clear();
    void Pause() { isPaused = true; }
    void Resume() { isPaused = false; }
    void Lock() { locked = true; } // new jobs are dropped
    void Unlock() { locked = false; }

    void Awake() override;
    void UnloadGame() override;

private:
    Routine Run();
    std::deque<Routine> written, due; // what a job pushes comes with the next round
    bool isPaused = false, locked = false;
    Ptr<Component> runner;
};
