#include "protocol/describe.h"
#include "protocol/field_value.h"
#include <algorithm>

const Field* RecordType::Find(std::string_view s) const {
    for (auto& field : Fields())
        if (s == field.name) return &field;
    return nullptr;
}

std::string_view RecordType::ShortName() const {
    std::string_view full = name;
    return full.substr(full.rfind('.') + 1);
}

std::span<const RecordType* const> AllRecords() { return recordsByName; }

template<class Key>
static const RecordType* Find(std::span<const RecordType* const> sorted, Key key, Key (*keyOf)(const RecordType*)) {
    auto found = std::ranges::lower_bound(sorted, key, {}, keyOf);
    return found != sorted.end() && keyOf(*found) == key ? *found : nullptr;
}

const RecordType* FindRecord(std::string_view fullName) {
    return Find<std::string_view>(recordsByName, fullName, [](auto type) { return std::string_view(type->name); });
}

static int32_t IdOf(const RecordType* type) { return type->id; }

const RecordType* FindMessage(int32_t id) { return Find(messagesById, id, IdOf); }

const RecordType* FindRequest(int32_t id) { return Find(requestsById, id, IdOf); }

std::string ResultName(const Record& r) {
    auto f = r.type().Find("Result");
    return f ? f->names->Name(*static_cast<int32_t*>(r.at(*f))) : "";
}

namespace {
struct Printer {
    const Field& field;

    std::string operator()(std::monostate) const { return "absent"; }

    std::string operator()(bool value) const { return value ? "true" : "false"; }

    std::string operator()(int64_t value) const {
        return field.names ? field.names->Name(int32_t(value)) : std::to_string(value);
    }

    std::string operator()(double value) const { return std::to_string(value); }

    std::string operator()(const std::string& value) const { return '"' + value + '"'; }

    std::string operator()(const Ref<Record>& value) const { return Text(*value); }

    std::string operator()(const AnyList& list) const {
        std::string text;
        for (size_t i = 0; i < list.size(); ++i) text += (i ? ", " : "") + std::visit(*this, list[i]);
        return "[" + text + "]";
    }

    std::string operator()(const AnyMap& map) const {
        std::string text;
        for (size_t i = 0; i < map.size(); ++i)
            text += (i ? ", " : "") + std::visit(*this, map.Key(i)) + ": " + std::visit(*this, map[i]);
        return "{" + text + "}";
    }
};
}

std::string Text(const Record& record) {
    std::string text;
    for (auto& field : record.type().Fields())
        text += (text.empty() ? "" : ", ") + std::string(field.name) + ": " +
                std::visit(Printer{field}, GetField(record, field));
    return "{" + text + "}";
}
