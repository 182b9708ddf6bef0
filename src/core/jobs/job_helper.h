#pragma once
#include "engine/routine/routine.h"
#include "foundation/go_action.h"

// How the game runs its jobs: one after another, each a routine or an action.
//   JobHelper::Push(Jobs::ApplyFarmChange(change));      JobHelper::Push([SELF] { Refresh(); });
// An empty action does nothing. Conditions are a bool, or what must not be missing.
namespace JobHelper {
void Push(Routine job, bool ignoreLock = false);
void Push(Action<> job);
void Push(Ref<GOAction<>> job);
void PushTown(Routine job); // skipped when no town is loaded by then; runs as with Run
void PushTown(Action<> job);

void Run(Routine job); // now, to its end: a wait ends at once, and a routine within never begins
void Run(Action<> job);

void PushUI(bool viaJob, Routine job); // for the free screen; viaJob: behind the game's jobs
void PushUI(bool viaJob, Action<> job);

void Clear(); // of the game's jobs, as all below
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

// Pushes the job that applies a list of changes, if the answer carries it: PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange)
template<class L, class... A> void PushIf(const L& changes, Routine (*job)(L, A...), std::type_identity_t<A>... a) {
    if (changes) Push(job(changes, a...));
}
}
