// Defines global names for scripts, and turns script functions into callbacks.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/enum_type.h"
#include "engine/script/script_interpreter.h"

namespace ScriptClassManager {
void Initialize(ScriptInterpreter& script); // defines the Application and SystemInfo tables
}

namespace ScriptTypeFactory {
// Defines the names of colliders and bodies, as in object:Get(BoxCollider). For lists and dictionaries, scripts use
// their own tables.
void Initialize(ScriptInterpreter& script);
}

namespace ScriptDelegateFactory {
template<class T> ScriptValue Argument(const T& value) { return ScriptValue(value); }
template<NamedEnum E> ScriptValue Argument(const E& value) { return Name(value); }
ScriptValue Argument(Vec2 value); // a table of x and y

template<class Delegate> struct Maker;
template<class R, class... A> struct Maker<Fn<R(A...)>> {
    static Fn<R(A...)> Make(ScriptValue function) {
        return [function](A... arguments) {
            ScriptValue result = function.Call({Argument(arguments)...});
            if constexpr (!std::is_void_v<R>) return result.To<R>();
        };
    }
};

// Makes a callback from a script's function. The callback throws if the function fails or returns the wrong type.
//   question->resultCallback = ScriptDelegateFactory::CreateDelegate<QuestionResultCallback>(function);
template<class Delegate> Delegate CreateDelegate(ScriptValue function) {
    return Maker<Delegate>::Make(std::move(function));
}
}
