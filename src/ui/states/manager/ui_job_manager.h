#pragma once
#include "core/jobs/job_queue.h"

// The jobs that wait for a free screen, as UIManager::IsFreeUIState tells it. Pushed with JobHelper::PushUI.
// Unlike the other queues it cannot be locked, and its pause holds the job under way but lets the next one begin.
class UIJobManager final : public ManagerBase<UIJobManager, JobQueue> {
public:
    UIJobManager() : ManagerBase("UI") {}
    void Lock() = delete;

protected:
    bool MayBeginJob() const override;
    bool HoldsJob() const override { return IsPaused(); }
};
