#include "core/jobs/job_manager.h"
#include "engine/object/component.h"

void JobManager::Clear() {
    written.clear();
    due.clear();
}

void JobManager::Awake() {
    if (runner) return;
    runner = SceneObject::Create("Job")->Add<Component>();
    runner->StartRoutine(Run());
}

void JobManager::UnloadGame() {
    Clear();
    runner->StopAllRoutines();
    runner->StartRoutine(Run());
}

Routine JobManager::Run() {
    for (;;) {
        while (!due.empty()) {
            if (isPaused) {
                YIELD();
                continue;
            }
            Routine job = std::move(due.front());
            due.pop_front();
            while (StepLogged(job, "job")) YIELD(job.Current()); // a failing job is dropped
        }
        due.swap(written);
        YIELD();
    }
}
