#pragma once
#include "engine/script/script_value.h"
#include <memory>

struct ScriptCore;

// Runs untrusted Lua scripts. They can use the language, the libraries for strings, tables and mathematics, and the
// objects and functions that the program (our C++ code) provides. They can't use files, processes, native code or
// compiled chunks. Time and memory are limited.
class ScriptInterpreter : public Obj {
public:
    struct Limits {
        int64_t steps = 20'000'000; // per call from C++ code
        double seconds = 10;        // per call from C++ code, including everything that the script calls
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
    Place Where() const; // the script line currently calling a C++ function

private:
    friend class ScriptValue;
    friend struct ScriptCore;
    std::unique_ptr<ScriptCore> core_;
};
