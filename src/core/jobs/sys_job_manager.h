#pragma once
#include "core/jobs/job_queue.h"

// The jobs that report failed logins and server errors. They run independently of the game's jobs:
//   SysJobManager::Instance().Enqueue([=] { HandleError(ack); });
class SysJobManager final : public ManagerBase<SysJobManager, JobQueue> {
public:
    SysJobManager() : ManagerBase("SysJob") {}
    void Pause();
    void Resume();
    void Lock();
    void Unlock();
};
