/*
 * Forwards jobs and queue controls to the JobManager. Town jobs are wrapped in an action that
 * looks for a town when its turn comes, because the town can be unloaded while the job waits.
 */
#include "core/jobs/job_helper.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_manager.h"

namespace JobHelper {
void Push(Routine job, bool ignoreLock) { JobManager::Instance().Enqueue(std::move(job), ignoreLock); }

void Push(Action<> job) {
    // LambdaJob calls its action without a check, so an empty one must not get into the queue.
    if (job) JobManager::Instance().Enqueue(std::move(job));
}

void Push(Ref<GOAction<>> job) {
    if (job) Push([job] { job->Do(); });
}

void PushTown(Routine job) {
    Push([job] {
        if (GameManager->IsTownJobReady()) Run(job);
    });
}

void PushTown(Action<> job) {
    Push([job] {
        if (GameManager->IsTownJobReady()) Run(job);
    });
}

void Run(Routine job) {
    // Step returns false at the job's end.
    while (job.Step()) {}
}

void Run(Action<> job) { Call(job); }

void Clear() { JobManager::Instance().Clear(); }

void Pause() { JobManager::Instance().Pause(); }

void Resume() { JobManager::Instance().Resume(); }

void Lock() { JobManager::Instance().Lock(); }

void Unlock() { JobManager::Instance().Unlock(); }
}
