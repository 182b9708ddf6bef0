// Starting the game, downloading assets and changing towns are chains of steps. A step is written as a routine: it
// succeeds when it ends, and fails through FailWith, RequireSuccess or any exception. Disposing a chain stops its running
// steps.
//   Routine AskTheHub() { ...; RequireSuccess(result); }
//   FlowStep chain = InSequence({RoutineStep("AskTheHub", owner, AskTheHub), InParallel({first, second})});
#pragma once
#include "core/config/system_result.h"
#include "engine/object/component.h"
#include "engine/rx/stream.h"
#include "platform/hub/quillon_api_step.h"

// A step, which runs again for each subscription. It emits Success and completes, or ends with an error.
using FlowStep = Stream<Ref<SystemResult>>;

// If the owner is destroyed, the step stops without a result.
FlowStep RoutineStep(std::string name, Ptr<Component> owner, Fn<Routine()> body);
FlowStep ImmediateStep(std::string name, Action<> body);
inline FlowStep InSequence(std::vector<FlowStep> steps) { return ConcatAll(std::move(steps)); }
inline FlowStep InParallel(std::vector<FlowStep> steps) { return MergeAll(std::move(steps)); }

// ---- inside a step
[[noreturn]] void FailWith(Ref<SystemResult> result);
void RequireSuccess(Ref<SystemResult> result);  // fails unless the result is Success
Routine WaitForHubSuccess(QuillonAPIStep step); // waits for the hub's response, which must be Success
[[nodiscard]] Ref<Wait> Forever(); // stops the chain here, because the player is leaving for another scene or quitting

// ---- observing the steps
struct StepReport {
    std::string name;
    double seconds; // in real time
    bool failed;
};
Stream<StepReport> EndedSteps(); // emits only steps that have a name
