// What scripts find of the program's types, and how their functions become its callbacks.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/enum_type.h"
#include "engine/script/script_interpreter.h"

namespace ScriptClassManager {
void Initialize(ScriptInterpreter& script); // the tables Application and SystemInfo
}

namespace ScriptTypeFactory {
// The names of colliders and bodies, as in object:Get(BoxCollider). Lists and dictionaries are the scripts' own tables.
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

// What fails inside the function, or a result of the wrong kind, reaches whoever runs the callback:
//   question->resultCallback = ScriptDelegateFactory::CreateDelegate<QuestionResultCallback>(function);
template<class Delegate> Delegate CreateDelegate(ScriptValue function) {
    return Maker<Delegate>::Make(std::move(function));
}
}
