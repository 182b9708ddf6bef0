#pragma once
#include "core/game/manager_base.h"
#include "engine/routine/running.h"
#include <deque>
#include <exception>
#include <string>

class JobRunner;

Routine LambdaJob(Action<> jobHandler); // an action as a job

// Jobs that run one after another, in the order in which they were pushed; a failing one is dropped. What comes while
// some are under way waits for the next round. Other threads hand their jobs over with MainThread::Post.
class JobQueue : public Manager {
public:
    void Enqueue(Routine job, bool ignoreLock = false) {
        if (ignoreLock || !locked) written.push_back(std::move(job));
    }
    void Enqueue(Action<> job) { Enqueue(LambdaJob(std::move(job))); }
    void Clear();                       // drops the jobs that wait; the running one goes on
    void Pause() { isPaused = true; }   // no further job begins; the running one goes on
    void Resume() { isPaused = false; } // also needed after UnloadGame
    void Lock() { locked = true; }      // new jobs are dropped
    void Unlock() { locked = false; }

    bool IsBusy() const { return underWay || !due.empty(); }

    void Awake() override;
    void UnloadGame() override; // drops all jobs, also the running one

protected:
    explicit JobQueue(std::string runnerName) : runnerName(std::move(runnerName)) {}
    bool IsPaused() const { return isPaused; }
    virtual bool MayBeginJob() const { return !isPaused; }
    virtual bool HoldsJob() const { return false; } // true: the running job makes no further step
    virtual void OnJobFailed(std::exception_ptr) {} // it stands in the log already

private:
    bool Step(Running& job); // false: it has ended, or failed
    Routine Run();
    std::deque<Routine> written, due;
    bool isPaused = false, locked = false;
    const std::string runnerName;
    Ptr<JobRunner> runner;
    Ptr<Running> underWay;
};
