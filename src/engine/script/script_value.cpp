/*
 * Turns the program's objects into values that scripts can use, and turns such values back into
 * C++ types. The constructors wrap an object in a view, whose Get and Set look up members by the
 * name the script wrote. For components, the names come from the type's own description: fields
 * are read and written through a table of supported C++ types, and methods go through CallMethod.
 * As<T>() is the way back: it yields nullopt for a value of the wrong kind, and object types are
 * unwrapped from their view again.
 */
#include "engine/script/script_value.h"
#include "engine/object/component_type.h"
#include <charconv>
#include <cmath>

namespace {
struct SceneObjectView final : ScriptViewOf<Ptr<SceneObject>> {
    using ScriptViewOf::ScriptViewOf;
    // A script can hold this view longer than the object exists, because a Ptr, unlike a Ref,
    // becomes empty when its object is destroyed.
    std::string Text() const override { return seen ? seen->name : "gone"; }
    ScriptValue Get(const ScriptValue& key) override;
    void Set(const ScriptValue& key, const ScriptValue& value) override;
};

struct ComponentView final : ScriptViewOf<Ptr<Component>> {
    using ScriptViewOf::ScriptViewOf;
    std::string Text() const override { return seen ? seen->TypeName() : "gone"; }
    ScriptValue Get(const ScriptValue& key) override;
    void Set(const ScriptValue& key, const ScriptValue& value) override;
};

struct Unseen final : ScriptViewOf<Ref<Obj>> { // an object without a view: scripts can only hold it and pass it back
    using ScriptViewOf::ScriptViewOf;
    std::string Text() const override { return ClassName(*seen); }
    ScriptValue Get(const ScriptValue&) override { return {}; }
};

struct ObjectsView final : ScriptViewOf<std::vector<Ptr<SceneObject>>> { // numbered from 1, like a script's own list
    using ScriptViewOf::ScriptViewOf;
    std::string Text() const override { return std::to_string(seen.size()) + " objects"; }
    ScriptValue Get(const ScriptValue& key) override {
        // A key that isn't a whole number becomes 0, which fails the range check like any other
        // bad index. With 3 objects, key 3 gives seen[2], while 0, 4 and "x" give null instead of
        // an error.
        int number = key.As<int>().value_or(0);
        return number >= 1 && number <= int(seen.size()) ? ScriptValue(seen[size_t(number - 1)]) : ScriptValue();
    }
};

// ---- fields of components
struct FieldKind {
    const std::type_info& type;
    // Both functions get the address of the field itself and cast it without a check, so they may
    // be used only after `type` has been compared with the field's type.
    ScriptValue (*get)(const void* field);
    void (*set)(void* field, const ScriptValue& value);
};

template<class T> constexpr FieldKind KindOf() {
    return {typeid(T), [](const void* field) { return ScriptValue(*static_cast<const T*>(field)); },
        [](void* field, const ScriptValue& value) { *static_cast<T*>(field) = value.To<T>(); }};
}

// Types must match exactly. A field of type double, for example, has no entry, so both reading and
// writing it end in the exception below.
const FieldKind& KindOf(const FieldInfo& field) {
    static const FieldKind kinds[] = {KindOf<bool>(), KindOf<int>(), KindOf<float>(), KindOf<std::string>(),
        KindOf<Ptr<SceneObject>>(),
        {typeid(std::vector<Ptr<SceneObject>>),
            [](const void* field) {
                return ScriptValue(New<ObjectsView>(*static_cast<const std::vector<Ptr<SceneObject>>*>(field)));
            },
            [](void*, const ScriptValue&) { throw ScriptError("scripts can't change lists of objects"); }},
        {typeid(Action<>),
            [](const void* field) {
                // A copy, so a function that a script has kept still calls the action it read,
                // even if the field has been given another one since.
                auto action = *static_cast<const Action<>*>(field);
                return action ? ScriptValue([action](const ScriptArgs&) { return action(), ScriptValue(); }) : nullptr;
            },
            [](void* field, const ScriptValue& value) {
                *static_cast<Action<>*>(field) = value.IsNull() ? Action<>() : value.ToAction();
            }}};
    for (auto& kind : kinds)
        if (kind.type == *field.type) return kind;
    throw ScriptError(std::string(field.name) + " isn't available to scripts");
}

// ---- methods
bool IsA(const Component& c, const std::string& typeName) {
    // Starts at the actual type and climbs through its bases, so a component is found by a base
    // type's name too.
    for (auto* type = &c.Type(); type; type = type->baseType)
        if (type->name == typeName) return true;
    return false;
}

void CallMethod(Ptr<Component> c, const MethodInfo& method, const ScriptValue& argument) {
    // Null has to come first: As<Ptr<SceneObject>>() succeeds for null as well, with an empty Ptr,
    // and would take the next branch.
    if (argument.IsNull())
        method.call(c.get(), {});
    else if (auto object = argument.As<Ptr<SceneObject>>())
        method.call(c.get(), *object);
    else if (auto component = argument.As<Ptr<Component>>())
        method.call(c.get(), *component);
    else if (method.bind) {
        // Other arguments are passed as text, which bind combines with the method into something
        // callable: the number 5 arrives as "5", and true as "true".
        Loader loader{c->object, c->object};
        method.bind(c.get(), argument.Text(), loader)();
    } else
        throw ScriptError(std::string(method.name) + " doesn't accept " + argument.Text());
}

const ScriptValue& Argument(const ScriptArgs& args, size_t i) { // 0 is the object itself
    // Static, because the caller gets a reference that must stay valid after the return.
    static const ScriptValue none;
    return i < args.size() ? args[i] : none;
}

// The order decides which member wins if names clash: "object", then fields, then methods. An
// unknown name reads as null.
ScriptValue ComponentView::Get(const ScriptValue& key) {
    auto name = key.To<std::string>();
    if (name == "object") return seen->object;
    if (auto* field = seen->Type().FindField(name))
        return KindOf(*field).get(reinterpret_cast<char*>(seen.get()) + field->offset);
    // The function holds the component's Ptr and not this view, because a script may keep the
    // function after the view has been released.
    if (auto* method = seen->Type().FindMethod(name))
        return ScriptFunction([c = seen, method](const ScriptArgs& args) {
            CallMethod(c, *method, Argument(args, 1));
            return ScriptValue();
        });
    return {};
}

void ComponentView::Set(const ScriptValue& key, const ScriptValue& value) {
    auto* field = seen->Type().FindField(key.To<std::string>());
    // Names of methods end here too, and so does "object" unless a field has that name, so
    // assigning to them throws.
    if (!field) return ScriptObject::Set(key, value);
    KindOf(*field).set(reinterpret_cast<char*>(seen.get()) + field->offset, value);
}

ScriptValue SceneObjectView::Get(const ScriptValue& key) {
    auto name = key.To<std::string>();
    if (name == "name") return seen->name;
    if (name == "active") return seen->ActiveSelf();
    if (name == "Find") // a child by its path
        return ScriptFunction(
            [o = seen](const ScriptArgs& args) { return o->Find(Argument(args, 1).To<std::string>()); });
    if (name == "Get") // a component by the name of its type or a base type
        return ScriptFunction([o = seen](const ScriptArgs& args) {
            auto type = Argument(args, 1).To<std::string>();
            // The first match in the order of Components() wins. Naming Ptr<Component> selects the
            // constructor that makes a ComponentView.
            for (auto& c : o->Components())
                if (IsA(*c, type)) return ScriptValue(Ptr<Component>(c));
            return ScriptValue();
        });
    return {};
}

void SceneObjectView::Set(const ScriptValue& key, const ScriptValue& value) {
    auto name = key.To<std::string>();
    if (name == "name")
        seen->name = value.To<std::string>();
    else if (name == "active")
        seen->SetActive(value.To<bool>());
    else
        ScriptObject::Set(key, value);
}
}

// Views that don't override this, such as ObjectsView and Unseen, are read-only.
void ScriptObject::Set(const ScriptValue& key, const ScriptValue&) {
    throw ScriptError(Text() + " has no " + key.Text() + " that can be set");
}

// A local static is created at the first call, so AddScriptView also works while global variables
// are still being initialized.
static std::vector<ScriptView>& Views() {
    static std::vector<ScriptView> views;
    return views;
}

bool AddScriptView(ScriptView view) {
    Views().push_back(view);
    return true;
}

ScriptValue::ScriptValue(Ref<Obj> v) {
    if (!v) return;
    auto object = ::As<ScriptObject>(v);
    // Views are tried in the order they were added, and the first that returns an object is used.
    // An object that is a ScriptObject itself needs no view.
    for (size_t i = 0; !object && i < Views().size(); ++i) object = Views()[i](v);
    v_ = object ? object : New<Unseen>(v);
}

// Each conversion makes a new view, so two values for one object hold different views. Scripts
// therefore compare them through Same, not by address.
ScriptValue::ScriptValue(Ptr<SceneObject> v) {
    if (v) v_ = Ref<ScriptObject>(New<SceneObjectView>(v));
}

ScriptValue::ScriptValue(Ptr<Component> v) {
    if (v) v_ = Ref<ScriptObject>(New<ComponentView>(v));
}

// Follows Lua's rule that only nil and false count as false, so 0 and an empty string are true. A
// table whose interpreter is gone counts as null.
bool ScriptValue::IsTruthy() const {
    auto* truth = std::get_if<bool>(&v_);
    return truth ? *truth : !IsNull();
}

std::string ScriptValue::Text() const {
    if (auto* truth = std::get_if<bool>(&v_)) return *truth ? "true" : "false";
    if (auto* whole = std::get_if<int64_t>(&v_)) return std::to_string(*whole);
    if (auto* text = std::get_if<std::string>(&v_)) return *text;
    if (auto* object = std::get_if<Ref<ScriptObject>>(&v_)) return (*object)->Text();
    if (auto* number = std::get_if<double>(&v_)) {
        char digits[32];
        // Writes the shortest digits that read back as the same number, at most 24 characters for
        // a double.
        return std::string(digits, std::to_chars(digits, std::end(digits), *number).ptr);
    }
    return IsTable() ? "table" : IsFunction() ? "function" : "nothing";
}

void ScriptValue::ThrowWrongType(const char* wanted) const {
    std::string_view name = wanted; // such as "const char* detail::NameOf() [with T = int]"
    // Keeps what follows the last "= " and drops the closing bracket, which leaves "int" in the
    // example.
    name.remove_prefix(name.rfind("= ") + 2);
    name.remove_suffix(1);
    throw ScriptError("expected " + std::string(name) + ", found " + Text());
}

template<> std::optional<bool> ScriptValue::As() const {
    auto* truth = std::get_if<bool>(&v_);
    return truth ? std::optional(*truth) : std::nullopt;
}

template<> std::optional<int64_t> ScriptValue::As() const {
    if (auto* whole = std::get_if<int64_t>(&v_)) return *whole;
    auto* number = std::get_if<double>(&v_);
    // The limit lies below 2^63, about 9.22e18, so the cast can't overflow. 2.0 gives 2, but 2.5
    // gives nullopt, and so does NaN, because it differs from itself.
    if (!number || std::abs(*number) > 9e18 || std::trunc(*number) != *number) return {};
    return int64_t(*number);
}

template<> std::optional<int> ScriptValue::As() const {
    auto whole = As<int64_t>();
    // Casting there and back detects overflow: 3,000,000,000 becomes -1,294,967,296 as an int,
    // which differs, so the result is nullopt.
    return whole && int(*whole) == *whole ? std::optional(int(*whole)) : std::nullopt;
}

template<> std::optional<double> ScriptValue::As() const {
    if (auto* number = std::get_if<double>(&v_)) return *number;
    auto* whole = std::get_if<int64_t>(&v_);
    return whole ? std::optional(double(*whole)) : std::nullopt;
}

template<> std::optional<float> ScriptValue::As() const {
    auto number = As<double>();
    return number ? std::optional(float(*number)) : std::nullopt;
}

// Numbers aren't converted, unlike in Text(): 5 gives nullopt here.
template<> std::optional<std::string> ScriptValue::As() const {
    auto* text = std::get_if<std::string>(&v_);
    return text ? std::optional(*text) : std::nullopt;
}

template<> std::optional<Ref<ScriptObject>> ScriptValue::As() const {
    // Null is a valid answer, an empty Ref, and differs from nullopt, which means the wrong kind
    // of value. ViewedObject relies on this.
    if (IsNull()) return Ref<ScriptObject>();
    auto* object = std::get_if<Ref<ScriptObject>>(&v_);
    return object ? std::optional(*object) : std::nullopt;
}

// Gives nullopt for a value that isn't a V, and an empty Ptr for null. The Ptr is also empty if
// the view's object has been destroyed.
template<class V, class T> static std::optional<Ptr<T>> ViewedObject(const ScriptValue& v) {
    auto object = v.As<Ref<ScriptObject>>();
    if (!object) return {};
    if (!*object) return Ptr<T>();
    auto view = ::As<V>(*object);
    return view ? std::optional(view->seen) : std::nullopt;
}

template<> std::optional<Ptr<SceneObject>> ScriptValue::As() const {
    return ViewedObject<SceneObjectView, SceneObject>(*this);
}

template<> std::optional<Ptr<Component>> ScriptValue::As() const {
    return ViewedObject<ComponentView, Component>(*this);
}
