#include "core/jobs/job_queue.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_runner.h"
#include "world/cached_scene_objects.h"

Routine LambdaJob(Action<> jobHandler) {
    jobHandler();
    co_return;
}

void JobQueue::Clear() {
    // Destroying routines may push other jobs, so both queues are emptied first.
    std::deque<Routine> dropped[] = {std::exchange(written, {}), std::exchange(due, {})};
}

void JobQueue::Awake() {
    if (runner) return;
    auto object = SceneObject::Create(runnerName);
    GameManager->Scene->AttachRunner(object);
    runner = object->Add<JobRunner>();
    runner->StartRoutine(Run());
}

void JobQueue::UnloadGame() {
    Clear();
    if (runningJob) runningJob->Stop();
    runner->StopAllRoutines();
    runner->StartRoutine(Run());
}

// Continues a job. Each has its own Running, so that a failure in a nested routine ends the job and not the queue.
bool JobQueue::Step(Running& job) {
    try {
        return job.Step();
    } catch (...) {
        LogCaught("job");
        Guard("failed job", [&] { OnJobFailed(std::current_exception()); });
        return false;
    }
}

// Returns what the queue waits for before it continues the job: the end of the frame if the job waits for that,
// otherwise the next frame (null). The job itself checks whether its other waits are over.
static Ref<Wait> WaitBeforeNextStep(const Running& job) {
    auto endOfFrame = WaitForEndOfFrame();
    return job.CurrentWait() == endOfFrame.get() ? endOfFrame : nullptr;
}

Routine JobQueue::Run() {
    for (;;) {
        while (!due.empty()) {
            if (!MayBeginJob()) {
                YIELD();
                continue;
            }
            auto job = New<Running>(std::move(due.front()));
            due.pop_front();
            runningJob = job;
            while (Step(*job)) {
                do YIELD(WaitBeforeNextStep(*job));
                while (MustSuspendJob());
            }
        }
        due.swap(written);
        YIELD();
    }
}
