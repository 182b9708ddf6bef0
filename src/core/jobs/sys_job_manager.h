#pragma once
#include "core/jobs/job_queue.h"

// The jobs that log the player in or report server failures. They run independently of the game's jobs:
//   SysJobManager::Instance().Enqueue([=] { HandleError(ack); });
class SysJobManager final : public ManagerBase<SysJobManager, JobQueue> {
public:
    SysJobManager() : ManagerBase("SysJob") {}
    void Pause();
    void Resume();
    void Lock();
    void Unlock();
};
