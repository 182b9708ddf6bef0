#pragma once
#include "engine/routine/routine.h"
#include "foundation/go_action.h"

// Runs the game's jobs one after another. Each is a routine or an action.
//   JobHelper::Push(Jobs::ApplyFarmChange(change));      JobHelper::Push([SELF] { Refresh(); });
// An empty action does nothing. If a `condition` is false or null, the job doesn't run.
namespace JobHelper {
void Push(Routine job, bool ignoreLock = false);
void Push(Action<> job);
void Push(Ref<GOAction<>> job);
// Pushes a job that needs a town. When its turn comes, it is executed by Run, or skipped if no town is loaded.
void PushTown(Routine job);
void PushTown(Action<> job);

void Run(Routine job); // runs the whole job now: its waits end immediately, and nested routines never start
void Run(Action<> job);

void PushUI(bool viaJob, Routine job); // runs the job when the screen is free; viaJob: after the game's earlier jobs
void PushUI(bool viaJob, Action<> job);

// These control the queue of the game's jobs.
void Clear();
void Pause();
void Resume();
void Lock();
void Unlock();

template<class C> void PushIf(const C& condition, Routine job) {
    if (condition) Push(std::move(job));
}
template<class C> void PushIf(const C& condition, Action<> job) {
    if (condition) Push(std::move(job));
}
template<class C> void PushTownIf(const C& condition, Routine job) {
    if (condition) PushTown(std::move(job));
}
template<class C> void PushTownIf(const C& condition, Action<> job) {
    if (condition) PushTown(std::move(job));
}
template<class C> void RunIf(const C& condition, Routine job) {
    if (condition) Run(std::move(job));
}
template<class C> void RunIf(const C& condition, Action<> job) {
    if (condition) Run(std::move(job));
}

// Pushes the job that applies a list of changes, if the response contains it:
//   PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange);
template<class L, class... A> void PushIf(const L& changes, Routine (*job)(L, A...), std::type_identity_t<A>... a) {
    if (changes) Push(job(changes, a...));
}
}
