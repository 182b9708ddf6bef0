/*
 * Looks up the schema's record and enum types by name or ID, makes records in pooled memory, and
 * prints them for the log. The lookups are binary searches, so each table must be sorted by the
 * key it is searched with. Text visits each field's value with a Printer, which calls Text again
 * for a nested record.
 */
#include "protocol/describe.h"
#include "protocol/field_value.h"
#include "protocol/pool.h"
#include <algorithm>

const Field* RecordType::Find(std::string_view fieldName) const {
    for (auto& field : Fields())
        if (fieldName == field.name) return &field;
    return nullptr;
}

void* Record::operator new(size_t size, ByNew) { return PoolGet(size); }

// The pool is told the size again here, and it must be the one that the memory was taken with.
void Record::operator delete(void* at, size_t size) noexcept { PoolPut(at, size); }

Ref<Record> RecordType::New() const { return Ref<Record>::Adopt(make(PoolGet(size))); }

std::string_view RecordType::ShortName() const {
    std::string_view full = name;
    // Without a dot, rfind returns npos, and npos + 1 wraps to 0, so the whole name remains.
    return full.substr(full.rfind('.') + 1);
}

std::span<const RecordType* const> AllRecords() { return recordsByName; }

template<class Type, class Key> static const Type* Find(std::span<const Type* const> sorted, Key key, auto keyOf) {
    auto found = std::ranges::lower_bound(sorted, key, {}, keyOf);
    // The search stops at the first entry not below the key, which may be a different one, hence
    // the comparison.
    return found != sorted.end() && keyOf(*found) == key ? *found : nullptr;
}

static std::string_view NameOf(auto type) { return type->name; }

const RecordType* FindRecord(std::string_view fullName) {
    return Find(recordsByName, fullName, NameOf<const RecordType*>);
}

const EnumType* FindEnum(std::string_view fullName) { return Find(enumsByName, fullName, NameOf<const EnumType*>); }

static int32_t IdOf(const RecordType* type) { return type->id; }

const RecordType* FindMessage(int32_t id) { return Find(messagesById, id, IdOf); }

const RecordType* FindRequest(int32_t id) { return Find(requestsById, id, IdOf); }

std::string ResultName(const Record& response) {
    auto field = response.type().Find("Result");
    // The value is read directly as an int32_t, which is done only for a field with an enum.
    return field && field->names ? field->names->Name(*static_cast<int32_t*>(response.at(*field))) : "";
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
        // The elements are visited with the same Printer, so the field's enum also names the
        // numbers in a list.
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
