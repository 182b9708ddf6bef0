/*
 * Turns a record tree into indented JSON text, and such text back into records. Writing is
 * recursive: Writer visits each field's value and returns its finished text, and Joined then
 * chooses the layout from the parts, so inner values are laid out before outer ones. Reading is
 * driven by events: the nlohmann SAX parser calls Builder, which keeps a stack with one level per
 * open bracket and stores a new container in its parent before filling it. Builder reports
 * problems as FieldError, and FromJson adds the line number, which it derives from the position
 * that Cursor shares with it.
 */
#include "protocol/json.h"
#include "engine/object/parse.h"
#include "protocol/field_value.h"
#include "protocol/login.h"
#include <charconv>
#include <chrono>
#include <nlohmann/json.hpp>
#include <optional>

// ---- writing
namespace {
constexpr size_t kWidth = 120; // characters; shorter lists and records are written on one line

// dump() escapes the text and adds the quotes. With its default settings it throws type_error on
// malformed UTF-8.
std::string Quoted(const std::string& text) {
    try {
        return nlohmann::json(text).dump();
    } catch (const nlohmann::json::type_error&) {
        throw FormatError("a text isn't valid UTF-8");
    }
}

// Ticks are units of 100 ns, counted from 0001-01-01. For example, 15'000'000 ticks give
// "0001-01-01 00:00:01.5000000".
std::string DateText(int64_t ticks) {
    using namespace std::chrono;
    using Ticks = duration<int64_t, std::ratio<1, 10'000'000>>;
    auto day = sys_days(year(1) / 1 / 1) + floor<days>(Ticks(ticks));
    year_month_day date(day);
    // Rounding down, instead of towards zero, keeps the time of day positive for negative ticks:
    // -1 is 23:59:59.9999999 on the day before.
    hh_mm_ss time(Ticks(ticks) - floor<days>(Ticks(ticks)));
    char text[48];
    int length =
        std::snprintf(text, sizeof text, "%04d-%02u-%02u %02d:%02d:%02d", int(date.year()), unsigned(date.month()),
            unsigned(date.day()), int(time.hours().count()), int(time.minutes().count()), int(time.seconds().count()));
    // The fraction is written only if it isn't zero, with all seven digits, so that leading zeros
    // keep their place value.
    if (auto part = time.subseconds().count()) std::snprintf(text + length, sizeof text - length, ".%07d", int(part));
    return text;
}

template<class Real> std::string RealText(Real number) { // the shortest text that is read back as the same number
    char text[32];
    std::string shortest(text, std::to_chars(text, std::end(text), number).ptr);
    // JSON has no literals for infinity and NaN, so these are written as strings. Builder::string
    // turns them back into numbers.
    return std::isfinite(number) ? shortest : '"' + shortest + '"';
}

// Joins the parts of a list or record on one line if they are short enough. Otherwise, puts each part on its own line,
// or fills the lines if the parts are short items of a list, such as numbers.
std::string Joined(char open, const std::vector<std::string>& parts, char close, size_t depth) {
    // Estimates the width of a single line: the indentation, plus each part with two characters
    // for its separator. At depth 2, 39 one-digit items give 2 + 39 * 3 = 119 and stay on one
    // line, while 40 give 122 and are split.
    size_t length = depth, longest = 0;
    bool lines = false;
    for (auto& part : parts) {
        length += part.size() + 2;
        longest = std::max(longest, part.size());
        // A part that already spans several lines forces the outer list or record to be split too.
        lines |= part.find('\n') != part.npos;
    }
    lines |= length > kWidth;
    bool dense = open == '[' && longest < 12;
    std::string text(1, open);
    // Starting with a full line makes the first part of a split list begin on a new line, after
    // the bracket.
    size_t column = kWidth;
    for (auto& part : parts) {
        if (&part != &parts[0]) text += ',';
        // Items that aren't dense get a line each. Dense ones go on until the next would pass
        // kWidth: at depth 2, that is 39 one-digit items per line.
        if (lines && (!dense || column + part.size() + 2 > kWidth)) {
            text += '\n' + std::string(depth + 1, ' ');
            column = depth;
        } else if (&part != &parts[0])
            text += ' ';
        text += part;
        column += part.size() + 2;
    }
    return text + (lines ? '\n' + std::string(depth, ' ') : "") + close;
}

// Visitor for one value. The type held by the variant selects the overload, and `kind` settles
// what that type leaves open, such as whether an integer is a date. Items and keys reuse the field
// of their list or map with its item or key kind.
struct Writer {
    const Field& field;
    Kind kind; // the kind of the value, which may be a key or an item in the field's list or map
    size_t depth;

    std::string operator()(std::monostate) const { return "null"; }

    std::string operator()(bool value) const { return value ? "true" : "false"; }

    std::string operator()(int64_t value) const {
        if (kind == Kind::DateTime) return '"' + DateText(value) + '"';
        // If the name is the same as the digits, the value is written as a bare number, without
        // quotes.
        std::string number = std::to_string(value), name = field.names ? field.names->Name(int32_t(value)) : number;
        return name == number ? number : '"' + name + '"';
    }

    std::string operator()(double value) const {
        // Narrowing to float first gives the shortest text for that precision: 0.1f becomes 0.1,
        // not 0.10000000149011612.
        return kind == Kind::Float ? RealText(float(value)) : RealText(value);
    }

    std::string operator()(const std::string& value) const { return Quoted(value); }

    std::string operator()(const Ref<Record>& value) const { return Fields(*value, depth); }

    std::string operator()(const AnyList& list) const {
        std::vector<std::string> items;
        for (size_t i = 0; i < list.size(); ++i)
            items.push_back(std::visit(Writer{field, field.item, depth + 1}, list[i]));
        return Joined('[', items, ']', depth);
    }

    std::string operator()(const AnyMap& map) const {
        std::vector<std::string> entries;
        for (size_t i = 0; i < map.size(); ++i) {
            std::string key = std::visit(Writer{field, field.key, depth}, map.Key(i));
            // JSON keys must be strings, so a numeric key such as 7 becomes "7". Texts, names and
            // dates already have their quotes.
            entries.push_back((key[0] == '"' ? key : '"' + key + '"') + ": " +
                              std::visit(Writer{field, field.item, depth + 1}, map[i]));
        }
        return Joined('{', entries, '}', depth);
    }

    static std::string Fields(const Record& record, size_t depth) {
        std::vector<std::string> fields;
        for (auto& field : record.type().Fields()) {
            // Skipped fields don't appear in the text at all, not even as null, which the reader
            // refuses.
            if (!ShouldEncode(record, field)) continue;
            auto value = GetField(record, field);
            fields.push_back(
                '"' + std::string(field.name) + "\": " + std::visit(Writer{field, field.kind, depth + 1}, value));
        }
        return Joined('{', fields, '}', depth);
    }
};
}

std::string ToJson(const Record& record) {
    std::vector<std::string> records;
    // Each record is an entry of the outermost object, under its type name, hence depth 1.
    auto add = [&](const Record& r) { records.push_back(Quoted(r.type().name) + ": " + Writer::Fields(r, 1)); };
    add(record);
    auto response = dynamic_cast<const Orvo::AckBase*>(&record);
    // The trailer's presence alone isn't enough, because ReadMessage gives a decoded response a
    // trailer object even if none was sent.
    if (response && response->GlobalAchievement && response->GlobalAchievement->AvatarHeadUnlockChanges)
        add(*response->GlobalAchievement);
    return Joined('{', records, '}', 0) + '\n';
}

// ---- reading
namespace {
struct Cursor { // records how far the parser has read
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;
    const char* at;
    // Points to a variable of FromJson, so that all copies the parser makes of the iterator report
    // to the same place.
    const char** reached;

    // Notes the position on reading, not on advancing, so `reached` is the last character that was
    // looked at.
    const char& operator*() const { return *(*reached = at); }

    Cursor& operator++() {
        ++at;
        return *this;
    }

    bool operator==(const Cursor& other) const { return at == other.at; }

    bool operator!=(const Cursor& other) const { return at != other.at; }
};

// Stores each value in its record, list or map as soon as it is read.
class Builder : public nlohmann::json_sax<nlohmann::json> {
public:
    // Null until the first record is opened. It is set before that record's fields are read.
    Ref<Record> result;

    bool null() override { throw FieldError("null isn't allowed: leave out fields without a value"); }

    bool boolean(bool value) override { return Put(value); }

    bool number_integer(int64_t value) override { return Put(value); }

    bool number_unsigned(uint64_t value) override {
        // Numbers beyond the range of int64_t, from 9223372036854775808 on, are passed on as
        // doubles.
        return value > INT64_MAX ? Put(double(value)) : Put(int64_t(value));
    }

    bool number_float(double value, const std::string&) override { return Put(value); }

    bool string(std::string& text) override {
        // Without an open level the kind is Stop, so the text goes to Put, which refuses it.
        Kind kind = levels.empty() ? Kind::Stop : levels.back().kind;
        double number;
        if ((kind == Kind::Float || kind == Kind::Double) && Parse(text, number)) return Put(number); // such as "inf"
        if (kind != Kind::DateTime) return Put(text);
        DateTime moment;
        if (!Parse(text, moment)) Refuse("a date and time, such as \"2026-01-01 12:30:00\"");
        return Put(moment.ticks);
    }

    bool binary(nlohmann::json::binary_t&) override { return false; } // JSON texts never contain binary values

    // Prepares the current level for the value that follows: its field, kind and type in a record,
    // its key in a map, or its record type on the outermost level.
    bool key(std::string& name) override {
        Level& level = levels.back();
        if (auto record = std::get_if<Ref<Record>>(&level.filled)) {
            level.field = &FieldOf(**record, name);
            level.kind = level.field->kind;
            level.type = level.field->record;
            // start_object marks all fields as missing, so one that no longer is has been set
            // before.
            if (!(*record)->missing(*level.field)) throw FieldError(name + " is given twice");
        } else if (auto map = std::get_if<AnyMap>(&level.filled)) {
            int64_t number;
            // With integer keys, "7" becomes the number 7. With string keys it stays text, even if
            // it looks like a number.
            level.key = level.field->key != Kind::String && Parse(name, number) ? FieldValue(number) : FieldValue(name);
            // Index 0 is monostate, which means that the map has no such key yet.
            if (map->Find(level.key).index()) throw FieldError(name + " is given twice");
        } else if (!(level.type = FindRecord(name)))
            throw FieldError("there is no record " + name);
        return true;
    }

    bool start_object(size_t) override {
        // The first brace opens the object that holds the record names, so it creates no record.
        if (levels.empty()) {
            levels.push_back({.kind = Kind::Record});
            return true;
        }
        Level next = levels.back();
        if (next.kind == Kind::Record) {
            auto record = next.type->New();
            // Fields that the text doesn't mention stay missing, and key() can recognize
            // duplicates.
            for (auto& field : record->type().Fields()) record->setMissing(field);
            return Open({.filled = record});
        }
        if (next.kind == Kind::Map) return Open({AnyMap(*next.field), next.field, next.field->item, next.type});
        Refuse("no {...}");
    }

    bool start_array(size_t) override {
        // The outermost level never has a field, whereas in a record key() has set one before the
        // value arrives.
        if (levels.empty() || !levels.back().field) throw FieldError("a record must be {...}");
        Level next = levels.back();
        if (next.kind != Kind::List) Refuse("no [...]");
        return Open({AnyList(*next.field), next.field, next.field->item, next.type});
    }

    // Only closes the level: Open has already stored the container in its parent.
    bool end_object() override {
        levels.pop_back();
        return true;
    }

    bool end_array() override { return end_object(); }

    bool parse_error(size_t, const std::string&, const nlohmann::json::exception& error) override {
        // Throwing stops the parser and lets FromJson add the line, as for errors in fields.
        throw FieldError(error.what());
    }

private:
    struct Level {
        FieldValue filled = {};           // monostate: this is the outermost level, whose keys are names of records
        const Field* field = nullptr;     // the field being read
        Kind kind = Kind::Stop;           // the kind of the next value
        const RecordType* type = nullptr; // the type of the next value, if it is a record
        FieldValue key = {};              // the key of the next value in a map
    };

    // Needs an open level with a field, because the message names that field.
    [[noreturn]] void Refuse(const char* wanted) const {
        throw FieldError(std::string(levels.back().field->name) + " takes " + wanted);
    }

    bool Open(Level level) {
        // Must come before push_back, while the parent is still the last level. Later values are
        // added through level.filled, so this relies on handles that share their content.
        Put(level.filled);
        levels.push_back(std::move(level));
        return true;
    }

    // Stores a value in the innermost open container, or hands it to Finish on the outermost
    // level.
    bool Put(const FieldValue& value) {
        if (levels.empty()) throw FieldError("a record must be {...}");
        Level& level = levels.back();
        if (auto record = std::get_if<Ref<Record>>(&level.filled))
            SetField(**record, *level.field, value);
        else if (auto list = std::get_if<AnyList>(&level.filled))
            list->Add(value);
        else if (auto map = std::get_if<AnyMap>(&level.filled))
            map->Set(level.key, value);
        else
            Finish(value);
        return true;
    }

    // Accepts one record and, after a response that has no trailer yet, its trailer. The response
    // must come first, since the trailer is attached to the existing result.
    void Finish(const FieldValue& value) {
        auto record = std::get_if<Ref<Record>>(&value);
        if (!record) throw FieldError("a record must be {...}");
        auto response = As<Orvo::AckBase>(result);
        auto trailer = As<Orvo::GlobalAchievement>(*record);
        if (!result)
            result = *record;
        else if (response && trailer && !response->GlobalAchievement)
            response->GlobalAchievement = trailer;
        else
            throw FieldError("there must be only one record");
    }

    std::vector<Level> levels;
};
}

Ref<Record> FromJson(std::string_view json) {
    const char *begin = json.data(), *end = begin + json.size(), *reached = begin;
    Builder builder;
    try {
        nlohmann::json::sax_parse(Cursor{begin, &reached}, Cursor{end, &reached}, &builder);
    } catch (const FieldError& error) {
        throw FormatError("line " + std::to_string(1 + std::count(begin, reached, '\n')) + ": " + error.what());
    }
    // For example, the text {} is valid JSON but names no record.
    if (!builder.result) throw FormatError("it contains no record");
    return builder.result;
}
