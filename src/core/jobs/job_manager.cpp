/*
 * Hands the exception of a failed game job to ScreenCalls::AbortIfPlayerWaits.
 */
#include "core/jobs/job_manager.h"
#include "state/screen_calls.h"

void JobManager::OnJobFailed(std::exception_ptr failure) { ScreenCalls::AbortIfPlayerWaits(std::move(failure)); }
