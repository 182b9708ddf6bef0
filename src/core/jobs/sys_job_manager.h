#pragma once
#include "core/jobs/job_queue.h"

// The jobs that log the player in or tell that a server has failed. They run whatever happens to those of the game:
//   SysJobManager::Instance().Enqueue([=] { HandleError(ack); });
class SysJobManager final : public ManagerBase<SysJobManager, JobQueue> {
public:
    SysJobManager() : ManagerBase("SysJob") {}
    void Pause();
    void Resume();
    void Lock();
    void Unlock();
};
