/*
 * Hands jobs to the queue that starts them only while the UI is free.
 */
#include "ui/states/manager/ui_job_manager.h"
#include "core/jobs/job_helper.h"
#include "ui/states/manager/ui_manager.h"

bool UIJobManager::MayBeginJob() const { return UIManager::Instance().IsFreeUIState(); }

namespace JobHelper {
template<class J> static void EnqueueUI(bool viaJob, J job) {
    // With viaJob, the job joins this queue only when the job pushed here runs, not at once.
    if (viaJob)
        Push([job] { UIJobManager::Instance().Enqueue(job); });
    else
        UIJobManager::Instance().Enqueue(std::move(job));
}

void PushUI(bool viaJob, Routine job) { EnqueueUI(viaJob, std::move(job)); }

void PushUI(bool viaJob, Action<> job) {
    if (job) EnqueueUI(viaJob, std::move(job));
}
}
