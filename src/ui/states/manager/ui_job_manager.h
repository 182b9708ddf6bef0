#pragma once
#include "core/jobs/job_queue.h"

// The jobs that wait for a free screen. Pushed with JobHelper::PushUI.
class UIJobManager final : public ManagerBase<UIJobManager, JobQueue> { // TODO the wait for a free screen
public:
    UIJobManager() : ManagerBase("UI") {}
};
