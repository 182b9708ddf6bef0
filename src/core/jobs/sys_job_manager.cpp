/*
 * Logs each change of the queue's pause and lock state. JobQueue's functions of the same names
 * aren't virtual, so calls through a JobQueue reference skip the log.
 */
#include "core/jobs/sys_job_manager.h"
#include "foundation/log/log_channels.h"

void SysJobManager::Pause() {
    JobQueue::Pause();
    LCon::Log("JobManager => Paused");
}

void SysJobManager::Resume() {
    JobQueue::Resume();
    LCon::Log("JobManager => Resumed");
}

void SysJobManager::Lock() {
    JobQueue::Lock();
    LCon::Log("JobManager => Locked");
}

void SysJobManager::Unlock() {
    JobQueue::Unlock();
    LCon::Log("JobManager => Unlocked");
}
