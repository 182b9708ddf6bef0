#pragma once
#include "engine/object/fn.h"
#include <optional>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

class Component;
class SceneObject;
class ScriptObject;
class ScriptValue;
struct ScriptCore;
using ScriptArgs = std::vector<ScriptValue>;
using ScriptFunction = Fn<ScriptValue(const ScriptArgs&)>; // of the program, called by scripts

struct ScriptError : std::runtime_error {
    explicit ScriptError(const std::string& what, std::string stack = "")
        : std::runtime_error(what), stack(std::move(stack)) {}
    std::string stack; // where the script was
};

// What passes between the program and its scripts: nothing, a truth value, a number, a text, a function, a script's table,
// or an object of the program. A table or a function of an interpreter that is gone is null.
//   script->Global("NetMessage").Get("OnAck").Call({message, "Orvo.ErrorAck"});
class ScriptValue {
public:
    ScriptValue() = default;
    ScriptValue(std::nullptr_t) {}
    ScriptValue(bool v) : v_(v) {}
    template<class T>
        requires(std::is_integral_v<T> && !std::is_same_v<T, bool>)
    ScriptValue(T v) : v_(int64_t(v)) {}
    ScriptValue(double v) : v_(v) {}
    ScriptValue(const char* v) : v_(std::string(v)) {}
    ScriptValue(std::string v) : v_(std::move(v)) {}
    ScriptValue(ScriptFunction v) : v_(std::move(v)) {}
    ScriptValue(Ref<Obj> v);         // seen as its AddScriptView says, else only as something to hold
    ScriptValue(Ptr<SceneObject> v); // null when it is gone
    ScriptValue(Ptr<Component> v);
    template<class T> ScriptValue(const Ref<T>& v) : ScriptValue(Ref<Obj>(v)) {}
    template<class T>
        requires std::is_convertible_v<T*, Component*>
    ScriptValue(const Ptr<T>& v) : ScriptValue(Ptr<Component>(v)) {}
    ScriptValue(const void*) = delete;

    bool IsNull() const;
    bool IsTable() const;
    bool IsFunction() const;
    bool Truth() const; // as scripts see it: all but null and false
    std::string Text() const;
    // As a bool, int, int64_t, float, double, std::string, Ptr<SceneObject>, Ptr<Component> or Ref<ScriptObject>.
    template<class T> std::optional<T> As() const; // empty when it is none; null is an empty Ptr or Ref
    template<class T> T To() const {               // throws ScriptError when it is none
        if (auto v = As<T>()) return *v;
        Bad(detail::NameOf<T>());
    }

    // Of tables and objects.
    ScriptValue Get(const ScriptValue& key) const; // null when there is none
    void Set(const ScriptValue& key, const ScriptValue& value) const;
    std::vector<std::pair<ScriptValue, ScriptValue>> Entries() const; // numbered ones first, in their order

    ScriptValue Call(const ScriptArgs& args = {}) const; // throws ScriptError
    template<class... A> Action<A...> ToAction() const { // what fails inside reaches whoever runs the action
        return [f = *this](A... a) { f.Call({ScriptValue(a)...}); };
    }

private:
    friend struct ScriptCore;
    [[noreturn]] void Bad(const char* wanted) const;
    struct Held;                     // a table or function in its interpreter
    ScriptCore* Interpreter() const; // of a table or function; null: gone
    std::variant<std::monostate, bool, int64_t, double, std::string, ScriptFunction, Ref<ScriptObject>, Ref<Held>> v_;
};

template<> std::optional<bool> ScriptValue::As() const;
template<> std::optional<int> ScriptValue::As() const;
template<> std::optional<int64_t> ScriptValue::As() const;
template<> std::optional<float> ScriptValue::As() const;
template<> std::optional<double> ScriptValue::As() const;
template<> std::optional<std::string> ScriptValue::As() const;
template<> std::optional<Ptr<SceneObject>> ScriptValue::As() const;
template<> std::optional<Ptr<Component>> ScriptValue::As() const;
template<> std::optional<Ref<ScriptObject>> ScriptValue::As() const;

// A thing of the program that scripts can hold and look into: a scene object, a component, a record.
class ScriptObject : public Obj {
public:
    virtual bool Same(const ScriptObject& other) const = 0; // scripts may hold several for one thing
    virtual std::string Text() const = 0;
    virtual ScriptValue Get(const ScriptValue& key) = 0; // null when there is none
    virtual void Set(const ScriptValue& key, const ScriptValue& value);
    virtual std::vector<ScriptValue> Keys() const { return {}; } // what a loop over it visits
};

template<class T> struct ScriptViewOf : ScriptObject { // what most of them are: a handle of the thing
    T seen;
    explicit ScriptViewOf(T seen) : seen(std::move(seen)) {}
    bool Same(const ScriptObject& other) const override {
        auto* view = dynamic_cast<const ScriptViewOf*>(&other);
        return view && view->seen == seen;
    }
};

// For kinds of objects that lie above the engine. A view returns null for what is not of its kind.
using ScriptView = Ref<ScriptObject> (*)(const Ref<Obj>& object);
bool AddScriptView(ScriptView view); // static const bool seen = AddScriptView([](auto& object) { ... });
