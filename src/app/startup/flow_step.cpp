/*
 * Turns routines and plain functions into steps that report one result to their chain. RoutineStep
 * has its owner run Drive, which advances the body bit by bit, while ImmediateStep runs its body
 * during the subscription. Both use a StepRun: Attempt keeps an exception instead of letting it
 * escape, and End turns it into the chain's error or, without one, emits success.
 */
#include "app/startup/flow_step.h"
#include "engine/object/per_game.h"
#include "engine/rx/subject.h"
#include "platform/hub/quillon_hub_main.h"
#include <chrono>

namespace {
struct StepReports final : Obj {
    Subject<StepReport> ended;
};
PerGame<StepReports> reports;

// One run of a step, from its subscription to its end.
class StepRun {
public:
    StepRun(std::string name, Observer<Ref<SystemResult>> out) : name(std::move(name)), out(std::move(out)) {}

    template<class F> void Attempt(F work) {
        try {
            work();
        } catch (...) {
            error = std::current_exception();
        }
    }

    void End() const {
        if (out.Cancelled()) return; // the step itself has disposed its chain
        std::chrono::duration<double> taken = std::chrono::steady_clock::now() - begunAt;
        // Reported before the result is emitted, because the result may start the next step within
        // this same call.
        if (!name.empty()) reports->ended.OnNext({name, taken.count(), bool(error)});
        if (error) return out.OnError(error);
        out.OnNext(SystemResult::Success());
        out.OnCompleted();
    }

private:
    std::string name;
    Observer<Ref<SystemResult>> out;
    std::chrono::steady_clock::time_point begunAt = std::chrono::steady_clock::now();
    rx::Error error;
};

// Runs the step's body to its end. The body has its own Running, so that its exceptions are caught here, even those of
// routines that it waits for.
Routine Drive(StepRun run, Routine body) {
    auto running = New<Running>(std::move(body));
    for (;;) {
        // Stays false if the body throws, so an exception leaves the loop just as a normal end
        // does, and End finds the error.
        bool goesOn = false;
        run.Attempt([&] { goesOn = running->Step(); });
        if (!goesOn) break;
        YIELD();
    }
    run.End();
}
}

FlowStep RoutineStep(std::string name, Ptr<Component> owner, Fn<Routine()> body) {
    return FlowStep::Create([=](Observer<Ref<SystemResult>> out) -> rx::Sub {
        if (!owner) return nullptr;
        // The body is called for each subscription, so each run gets a new routine and its own
        // start time.
        auto driver = owner->StartRoutine(Drive(StepRun(name, out), body()));
        // Disposing stops the driver before End, so a cancelled step emits no report.
        return OnDispose([driver] {
            if (driver) driver->Stop();
        });
    });
}

FlowStep ImmediateStep(std::string name, Action<> body) {
    return FlowStep::Create([=](Observer<Ref<SystemResult>> out) -> rx::Sub {
        StepRun run(name, out);
        run.Attempt(body);
        run.End();
        return nullptr;
    });
}

void FailWith(Ref<SystemResult> result) { throw SystemResultException(std::move(result)); }

void RequireSuccess(Ref<SystemResult> result) {
    if (result->ResultCode != SystemResultCode::Success) FailWith(std::move(result));
}

Routine WaitForHubSuccess(QuillonAPIStep step) {
    YIELD(QuillonHubMain::WaitForResult(step));
    RequireSuccess(QuillonHubMain::GetResult(step));
}

Ref<Wait> Forever() {
    // The condition is never true, so only stopping the routine ends this wait.
    return WaitUntil([] { return false; });
}

Stream<StepReport> EndedSteps() { return reports->ended.AsStream(); }
