// How scripts see records: mail.Title = "Hello"; #bag.MailList; for id, row in pairs(table.Records) do ... end
#include "engine/script/script_value.h"
#include "protocol/field_value.h"

namespace {
// Wraps records, lists and maps in views, through which scripts read and write them by key. Reads
// go through ToScript, which puts nested lists and maps into views of their own, and writes go
// through ToField, which takes the wrapped object out of a view again. The two functions and the
// views need each other, hence the declarations up front. The registration at the end lets the
// script engine make a view for a record.
ScriptValue ToScript(const FieldValue& value);
FieldValue ToField(const ScriptValue& value);

struct RecordView final : ScriptViewOf<Ref<Record>> {
    using ScriptViewOf::ScriptViewOf;
    std::string Text() const override { return seen->type().name; }
    ScriptValue Get(const ScriptValue& key) override {
        // A name that the record type doesn't have reads as null instead of raising an error.
        const Field* field = seen->type().Find(key.Text());
        return field ? ToScript(GetField(*seen, *field)) : nullptr;
    }
    void Set(const ScriptValue& key, const ScriptValue& value) override { SetField(*seen, key.Text(), ToField(value)); }
    std::vector<ScriptValue> Keys() const override {
        std::vector<ScriptValue> names;
        // The field table has no length; an entry of Kind::Stop ends it.
        for (auto* field = seen->type().fields; field->kind != Kind::Stop; ++field) names.emplace_back(field->name);
        return names;
    }
};

struct ListView final : ScriptViewOf<AnyList> { // indexes start at 1, as in scripts
    using ScriptViewOf::ScriptViewOf;
    std::string Text() const override { return "list of " + std::to_string(seen.size()); }
    ScriptValue Get(const ScriptValue& key) override {
        auto i = key.As<int64_t>();
        // The check for 1 comes before the cast, since a negative index would become a huge
        // size_t. In a list of 3, key 3 reads seen[2], while 0 and 4 give null.
        return i && *i >= 1 && size_t(*i) <= seen.size() ? ToScript(seen[size_t(*i) - 1]) : nullptr;
    }
    void Set(const ScriptValue& key, const ScriptValue& value) override {
        // The index just past the end appends: in a list of 2, key 3 gives i = 2 and adds a value,
        // while key 2 gives i = 1 and replaces one.
        auto i = size_t(key.To<int64_t>()) - 1;
        if (i == seen.size())
            seen.Add(ToField(value));
        else
            seen.Set(i, ToField(value));
    }
    std::vector<ScriptValue> Keys() const override {
        std::vector<ScriptValue> numbers;
        for (size_t i = 1; i <= seen.size(); ++i) numbers.emplace_back(i);
        return numbers;
    }
};

struct MapView final : ScriptViewOf<AnyMap> {
    using ScriptViewOf::ScriptViewOf;
    std::string Text() const override { return "map of " + std::to_string(seen.size()); }
    ScriptValue Get(const ScriptValue& key) override { return ToScript(seen.Find(ToField(key))); }
    void Set(const ScriptValue& key, const ScriptValue& value) override {
        // Assigning null removes the key, as in a script's own tables.
        if (value.IsNull())
            seen.Erase(ToField(key));
        else
            seen.Set(ToField(key), ToField(value));
    }
    std::vector<ScriptValue> Keys() const override {
        std::vector<ScriptValue> keys;
        for (size_t i = 0; i < seen.size(); ++i) keys.push_back(ToScript(seen.Key(i)));
        return keys;
    }
};

ScriptValue ToScript(const FieldValue& value) {
    return std::visit(
        [](auto& v) -> ScriptValue {
            using V = std::remove_cvref_t<decltype(v)>;
            // An empty field becomes null. Whatever is neither empty, a list nor a map is handed
            // to ScriptValue's own conversion.
            if constexpr (std::is_same_v<V, std::monostate>)
                return nullptr;
            else if constexpr (std::is_same_v<V, AnyList>)
                return New<ListView>(v);
            else if constexpr (std::is_same_v<V, AnyMap>)
                return New<MapView>(v);
            else
                return v;
        },
        value);
}

FieldValue ToField(const ScriptValue& value) {
    if (value.IsNull()) return {};
    if (auto truth = value.As<bool>()) return *truth;
    // Tried before double, so that a number that fits both is stored as a whole number.
    if (auto whole = value.As<int64_t>()) return *whole;
    if (auto number = value.As<double>()) return *number;
    if (auto text = value.As<std::string>()) return *text;
    auto object = value.To<Ref<ScriptObject>>();
    // Only the three views of this namespace can be unwrapped; another script object ends in the
    // ScriptError below.
    if (auto view = As<RecordView>(object)) return view->seen;
    if (auto view = As<ListView>(object)) return view->seen;
    if (auto view = As<MapView>(object)) return view->seen;
    throw ScriptError(value.Text() + " does not fit into a record");
}

// The variable exists so that its initializer registers the factory during static initialization.
// The factory returns null for objects that aren't records.
const bool seen = AddScriptView([](const Ref<Obj>& object) -> Ref<ScriptObject> {
    auto record = As<Record>(object);
    return record ? New<RecordView>(record) : nullptr;
});
}
