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
using ScriptFunction = Fn<ScriptValue(const ScriptArgs&)>; // a C++ function that scripts can call

struct ScriptError : std::runtime_error {
    explicit ScriptError(const std::string& what, std::string stack = "")
        : std::runtime_error(what), stack(std::move(stack)) {}
    std::string stack; // the script's call stack
};

// A value that the program and its scripts exchange: nothing, a bool, a number, a string, a function, a script's table,
// or an object of the program. A script's table or function becomes null when its interpreter is destroyed.
//   script->Global("NetMessage").Get("OnAck").Call({message, "Orvo.MailReadAck"});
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
    ScriptValue(Ref<Obj> v);         // scripts use it through its view (AddScriptView); without one, they only hold it
    ScriptValue(Ptr<SceneObject> v); // null if the object has been destroyed
    ScriptValue(Ptr<Component> v);
    template<class T> ScriptValue(const Ref<T>& v) : ScriptValue(Ref<Obj>(v)) {}
    template<class T>
        requires std::is_convertible_v<T*, Component*>
    ScriptValue(const Ptr<T>& v) : ScriptValue(Ptr<Component>(v)) {}
    ScriptValue(const void*) = delete;

    bool IsNull() const;
    bool IsTable() const;
    bool IsFunction() const;
    bool IsTruthy() const; // as in scripts: everything but null and false is true
    std::string Text() const;
    // T: bool, int, int64_t, float, double, std::string, Ptr<SceneObject>, Ptr<Component> or Ref<ScriptObject>
    template<class T> std::optional<T> As() const; // nullopt if it isn't a T; null becomes an empty Ptr or Ref
    template<class T> T To() const {               // throws ScriptError if it isn't a T
        if (auto v = As<T>()) return *v;
        ThrowWrongType(detail::NameOf<T>());
    }

    // Get and Set work on tables and objects, Entries only on tables.
    ScriptValue Get(const ScriptValue& key) const; // null: not found
    void Set(const ScriptValue& key, const ScriptValue& value) const;
    std::vector<std::pair<ScriptValue, ScriptValue>> Entries() const; // numbered entries first, in their order

    ScriptValue Call(const ScriptArgs& args = {}) const; // throws ScriptError
    template<class... A> Action<A...> ToAction() const { // exceptions reach the caller of the action
        return [f = *this](A... a) { f.Call({ScriptValue(a)...}); };
    }

private:
    friend struct ScriptCore;
    [[noreturn]] void ThrowWrongType(const char* wanted) const;
    struct Held;                     // a table or function in its interpreter
    ScriptCore* Interpreter() const; // the interpreter of a script's table or function, while it exists; otherwise null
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

// An object of the program that scripts can hold and use: a scene object, a component, a record.
class ScriptObject : public Obj {
public:
    // True: both stand for the same object. Scripts may have several ScriptObjects for it.
    virtual bool Same(const ScriptObject& other) const = 0;
    virtual std::string Text() const = 0;
    virtual ScriptValue Get(const ScriptValue& key) = 0; // null: not found
    virtual void Set(const ScriptValue& key, const ScriptValue& value);
    virtual std::vector<ScriptValue> Keys() const { return {}; } // for loops over the object, and for its length
};

template<class T> struct ScriptViewOf : ScriptObject { // the usual ScriptObject: holds what scripts see
    T seen;
    explicit ScriptViewOf(T seen) : seen(std::move(seen)) {}
    bool Same(const ScriptObject& other) const override {
        auto* view = dynamic_cast<const ScriptViewOf*>(&other);
        return view && view->seen == seen;
    }
};

// Adds a view for types of objects that the engine doesn't know about. The view returns null for objects of other
// types.
using ScriptView = Ref<ScriptObject> (*)(const Ref<Obj>& object);
bool AddScriptView(ScriptView view); // usage: static const bool seen = AddScriptView([](auto& object) { ... });
