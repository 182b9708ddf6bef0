// The roads into the game are chains of steps. A step is written as a routine: it has succeeded when it ends, and fails
// through FailWith, Require or any exception. Ending the chain ends the steps under way.
//   Routine AskTheHub() { ...; Require(result); }
//   FlowStep chain = InTurn({RoutineStep("AskTheHub", owner, AskTheHub), SideBySide({first, second})});
#pragma once
#include "core/config/system_result.h"
#include "engine/object/component.h"
#include "engine/rx/stream.h"
#include "platform/hub/quillon_api_step.h"

// Each subscription runs it anew. It gives Success and completes, or ends with an error.
using FlowStep = Stream<Ref<SystemResult>>;

FlowStep RoutineStep(std::string name, Ptr<Component> owner, Fn<Routine()> body); // falls silent when its owner goes
FlowStep ImmediateStep(std::string name, Action<> body);
inline FlowStep InTurn(std::vector<FlowStep> steps) { return ConcatAll(std::move(steps)); }
inline FlowStep SideBySide(std::vector<FlowStep> steps) { return MergeAll(std::move(steps)); }

// ---- inside a step
[[noreturn]] void FailWith(Ref<SystemResult> result);
void Require(Ref<SystemResult> result);    // fails with anything but a success
Routine RequireOfHub(QuillonAPIStep step); // waits for the hub's answer, and requires a success
[[nodiscard]] Ref<Wait> Forever(); // the chain goes no further: the player has left it for another scene, or has quit

// ---- for who watches the road
struct StepReport {
    std::string name;
    double seconds; // of the wall's clock
    bool failed;
};
Stream<StepReport> EndedSteps(); // those that have a name
