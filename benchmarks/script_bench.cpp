/*
 * Times finding a script's hook by its name and calling it, and looking for a global that doesn't
 * exist.
 */
#include "bench.h"
#include "engine/script/script_interpreter.h"

BENCHMARK_OF(script) {
    auto script = New<ScriptInterpreter>();
    script->Run("Hooks = {OnMessage = function(message, kind) return kind == 'x' end}", "bench");
    // The kind is 'y', so the hook returns false.
    bench::ReportAtMost("a hook called by its name",
        bench::Micros(10000, [&] { script->Global("Hooks").Get("OnMessage").Call({1, "y"}); }), 5, "us");
    bench::ReportAtMost(
        "looking for a hook that is missing", bench::Micros(10000, [&] { script->Global("None"); }), 0.5, "us");
}
