#pragma once
#include "engine/script/script_value.h"
#include <memory>

struct ScriptCore;

// Runs untrusted Lua scripts. They can use the language, the libraries for strings, tables and mathematics, and what
// the program gives them, but no files, processes, native code or compiled chunks. Time and memory are limited.
class ScriptInterpreter : public Obj {
public:
    struct Limits {
        int64_t steps = 20'000'000; // per call from the program
        double seconds = 10;        // per call from the program, with everything that it calls
        size_t memory = 2 << 20; // bytes; with more, collecting tables with weak keys could take longer than `seconds`
    };
    explicit ScriptInterpreter(Limits limits);
    ScriptInterpreter() : ScriptInterpreter(Limits()) {}
    ~ScriptInterpreter() override;

    ScriptValue Run(std::string_view text, const std::string& chunkName); // throws ScriptError
    ScriptValue Global(const std::string& name);
    void SetGlobal(const std::string& name, const ScriptValue& value);
    ScriptValue NewTable();
    void CollectGarbage(); // immediately frees the program's objects that scripts no longer hold

    struct Place {
        std::string chunk;
        int line = 0;
    };
    Place Where() const; // where a script has called the program

private:
    friend class ScriptValue;
    friend struct ScriptCore;
    std::unique_ptr<ScriptCore> core_;
};
