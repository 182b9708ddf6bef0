// Thrift's JSON protocol. Fields are written by ID, with their types: {"1":{"i32":7},"2":{"lst":["str",2,"a","b"]}}
// For JSON that people can read, see json.h.
#include "engine/object/parse.h"
#include "protocol/field_value.h"
#include "protocol/thrift_variants.h"
#include <nlohmann/json.hpp>
#include <sstream>

namespace {
using Json = nlohmann::ordered_json;

// Writing and reading share these tags: a field is read only if its value stands under the tag of
// the schema's kind.
const char* TagOf(Kind kind) {
    switch (kind) {
    case Kind::Boolean: return "tf";
    case Kind::I8: return "i8";
    case Kind::I16: return "i16";
    case Kind::I64:
    case Kind::DateTime: return "i64";
    case Kind::Double: return "dbl";
    case Kind::String: return "str";
    case Kind::Record: return "rec";
    case Kind::List: return "lst";
    case Kind::Map: return "map";
    default: return "i32";
    }
}

// ---- writing
Json Written(const Record& record);

Json Written(const FieldValue& value, Kind kind, const Field& field) {
    if (auto text = std::get_if<std::string>(&value)) return *text;
    if (auto record = std::get_if<Ref<Record>>(&value)) return Written(**record);
    if (auto list = std::get_if<AnyList>(&value)) {
        auto items = Json::array({TagOf(field.item), list->size()});
        for (size_t i = 0; i < list->size(); ++i) items.push_back(Written((*list)[i], field.item, field));
        return items;
    }
    if (auto map = std::get_if<AnyMap>(&value)) {
        auto entries = Json::object();
        for (size_t i = 0; i < map->size(); ++i) {
            auto key = Written(map->Key(i), field.key, field);
            // JSON allows only strings as keys, so the number 7 becomes "7". A string is taken as
            // it is, because dump would add quotes to it.
            entries[key.is_string() ? key.get<std::string>() : key.dump()] = Written((*map)[i], field.item, field);
        }
        // A map from 7 to "a" becomes ["i32","str",1,{"7":"a"}].
        return Json::array({TagOf(field.key), TagOf(field.item), map->size(), std::move(entries)});
    }
    // Scalars other than doubles are written as whole numbers, booleans included, and Read accepts
    // nothing else for them.
    return kind == Kind::Double ? Json(std::get<double>(value)) : Json(BitsOf(value, kind));
}

Json Written(const Record& record) {
    auto fields = Json::object();
    for (auto& field : record.type().Fields())
        if (ShouldEncode(record, field))
            fields[std::to_string(field.id)][TagOf(field.kind)] = Written(GetField(record, field), field.kind, field);
    return fields;
}

// ---- reading
void Read(const Json& fields, Record& record);

// Undoes the conversion of keys to strings: "7" becomes 7 unless the schema's keys are strings.
// Text that is no number is passed on unchanged.
FieldValue KeyOf(const std::string& text, const Field& field) {
    int64_t number;
    return field.key != Kind::String && Parse(text, number) ? FieldValue(number) : FieldValue(text);
}

FieldValue Read(const Json& value, Kind kind, const Field& field) {
    switch (kind) {
    case Kind::String: return value.get<std::string>();
    case Kind::Double: return value.get<double>();
    case Kind::Record: {
        auto record = field.record->New();
        Read(value, *record);
        return record;
    }
    case Kind::List: {
        AnyList list(field);
        // Starts after the tag and the count. Neither is checked: the schema gives the type, and
        // the array's length the number of items.
        for (size_t i = 2; i < value.size(); ++i) list.Add(Read(value.at(i), field.item, field));
        return list;
    }
    case Kind::Map: {
        AnyMap map(field);
        // The entries are the fourth element, after two tags and the count. In a shorter array, at
        // throws, which DecodeThriftJson turns into a FormatError.
        for (auto& [key, item] : value.at(3).items()) map.Set(KeyOf(key, field), Read(item, field.item, field));
        return map;
    }
    default:
        // Without this check, get would quietly turn 1.5 into 1 and true into 1.
        if (!value.is_number_integer()) throw FormatError(std::string(field.name) + " takes a whole number");
        return FromBits(value.get<int64_t>(), kind);
    }
}

void Read(const Json& fields, Record& record) {
    if (!fields.is_object()) throw FormatError("a record must be {...}");
    for (auto& field : record.type().Fields()) {
        record.setMissing(field);
        // Goes by the schema's fields, so unknown IDs in the data are never looked at. A field
        // under another tag stays marked as missing.
        auto found = fields.find(std::to_string(field.id));
        if (found != fields.end() && found->contains(TagOf(field.kind)))
            SetField(record, field, Read(found->at(TagOf(field.kind)), field.kind, field));
    }
}
}

std::string EncodeThriftJson(const Record& record) {
    try {
        return Written(record).dump();
    } catch (const Json::exception& e) { // such as a string that isn't valid UTF-8
        throw FormatError(e.what());
    }
}

void DecodeThriftJson(std::string_view& data, Record& record) {
    try {
        std::istringstream stream{std::string(data)};
        Json fields;
        // Stops after one JSON value, where Json::parse would reject the data that may follow.
        stream >> fields;
        Read(fields, record);
        // What the stream hasn't read belongs to the caller: if 3 of 10 bytes are left, 7 are
        // removed. This comes last, so a failure leaves `data` unchanged.
        data.remove_prefix(data.size() - size_t(stream.rdbuf()->in_avail()));
    } catch (const std::exception& e) {
        // Syntax errors, values of the wrong type and the FormatErrors from Read all leave here as
        // a FormatError with the same text.
        throw FormatError(e.what());
    }
}
