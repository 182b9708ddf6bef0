#pragma once
#include "engine/routine/routine.h"
#include "foundation/go_action.h"

namespace JobHelper {
void Push(Routine job, bool ignoreLock = false);
void Push(Action<> job); // none: nothing happens, also below
void Push(Ref<GOAction<>> job);
void Run(Routine job); // now, to its end, whatever it waits for

void Clear();
void Pause(); // the one under way goes on
void Resume();
void Lock(); // new jobs are dropped
void Unlock();

// The job that applies a list of changes, only when the answer carries the list: PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange)
template<class L, class... A> void PushIf(const L& changes, Routine (*job)(L, A...), std::type_identity_t<A>... a) {
    if (changes) Push(job(changes, a...));
}
}
