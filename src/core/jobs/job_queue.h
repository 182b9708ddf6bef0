#pragma once
#include "core/game/manager_base.h"
#include "engine/routine/running.h"
#include <deque>
#include <exception>
#include <string>

class JobRunner;

Routine LambdaJob(Action<> jobHandler); // turns an action into a job

// Runs jobs one after another, in the order they were pushed. A job that fails is dropped. Jobs added while others are
// running wait for the next round. Other threads have to add their jobs with MainThread::Post.
class JobQueue : public Manager {
public:
    void Enqueue(Routine job, bool ignoreLock = false) {
        if (ignoreLock || !locked) written.push_back(std::move(job));
    }
    void Enqueue(Action<> job) { Enqueue(LambdaJob(std::move(job))); }
    void Clear();                       // drops the waiting jobs; the running one continues
    void Pause() { isPaused = true; }   // no other job starts; the running one continues
    void Resume() { isPaused = false; } // also needed after UnloadGame, which doesn't end a pause
    void Lock() { locked = true; }      // new jobs are dropped
    void Unlock() { locked = false; }

    bool IsBusy() const { return runningJob || !due.empty(); }

    void Awake() override;
    void UnloadGame() override; // drops all jobs, even the running one

protected:
    explicit JobQueue(std::string runnerName) : runnerName(std::move(runnerName)) {}
    bool IsPaused() const { return isPaused; }
    virtual bool MayBeginJob() const { return !isPaused; }
    virtual bool MustSuspendJob() const { return false; } // true: suspends the running job
    virtual void OnJobFailed(std::exception_ptr) {}       // the failure has already been logged

private:
    bool Step(Running& job); // false: the job has ended or failed
    Routine Run();
    std::deque<Routine> written, due;
    bool isPaused = false, locked = false;
    const std::string runnerName;
    Ptr<JobRunner> runner;
    Ptr<Running> runningJob;
};
