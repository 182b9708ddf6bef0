#pragma once
#include "core/jobs/job_queue.h"

// Queue for the jobs that wait until UIManager::IsFreeUIState is true. Use JobHelper::PushUI to add a job. Unlike the
// other queues, this one can't be locked. A pause suspends the running job, but lets the next one start.
class UIJobManager final : public ManagerBase<UIJobManager, JobQueue> {
public:
    UIJobManager() : ManagerBase("UI") {}
    void Lock() = delete;

protected:
    bool MayBeginJob() const override;
    bool MustSuspendJob() const override { return IsPaused(); }
};
