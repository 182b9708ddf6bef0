#pragma once
#include "engine/script/script_value.h"
#include <memory>

struct ScriptCore;

// Runs Lua scripts that may come from anywhere: they reach the language, texts, tables, mathematics and what they are
// given, but no files, no processes, no native code and no compiled chunks, and no call can run or grow without end.
class ScriptInterpreter : public Obj {
public:
    struct Limits {
        int64_t steps = 20'000'000; // of one call from the program
        double seconds = 10;        // of the same, with all that it calls
        size_t memory = 2 << 20;    // with more, the garbage of tables with weak keys could take longer than `seconds`
    };
    explicit ScriptInterpreter(Limits limits);
    ScriptInterpreter() : ScriptInterpreter(Limits()) {}
    ~ScriptInterpreter() override;

    ScriptValue Run(std::string_view text, const std::string& chunkName); // throws ScriptError
    ScriptValue Global(const std::string& name);
    void SetGlobal(const std::string& name, const ScriptValue& value);
    ScriptValue NewTable();
    void CollectGarbage(); // frees now what the scripts were handed and hold no longer

    struct Place {
        std::string chunk;
        int line = 0;
    };
    Place Where() const; // the script that called the program

private:
    friend class ScriptValue;
    friend struct ScriptCore;
    std::unique_ptr<ScriptCore> core_;
};
