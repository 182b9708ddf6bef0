#include "core/jobs/job_helper.h"
#include "core/jobs/job_manager.h"

static Routine Once(Action<> f) {
    f();
    co_return;
}

namespace JobHelper {
void Push(Routine job, bool ignoreLock) { JobManager::Instance().Enqueue(std::move(job), ignoreLock); }

void Push(Action<> job) {
    if (job) Push(Once(std::move(job)));
}

void Push(Ref<GOAction<>> job) {
    if (job) Push([job] { job->Do(); });
}

void Run(Routine job) {
    while (job.Step()) {}
}

void Clear() { JobManager::Instance().Clear(); }

void Pause() { JobManager::Instance().Pause(); }

void Resume() { JobManager::Instance().Resume(); }

void Lock() { JobManager::Instance().Lock(); }

void Unlock() { JobManager::Instance().Unlock(); }
}
