#pragma once
#include "core/jobs/job_queue.h"

// The jobs that change the game, in the server's order. Pushed with JobHelper::Push.
class JobManager final : public ManagerBase<JobManager, JobQueue> {
public:
    JobManager() : ManagerBase("Job") {}

private:
    void OnJobFailed(std::exception_ptr failure) override;
};
