// Thrift's binary protocol. Numbers have a fixed width and are big-endian. Fields have their type, ID and value.
#include "protocol/field_value.h"
#include "protocol/thrift_variants.h"
#include "protocol/wire.h"
#include <algorithm>

namespace {
// The numbers as they are sent. Those without a value count on from the one before: I8 is 3,
// Double 4, Text 11 and Items 15.
enum Type { Stop = 0, Bool = 2, I8, Double, I16 = 6, I32 = 8, I64 = 10, Text, Struct, Pairs, Set, Items };

Type TypeOf(Kind kind) {
    switch (kind) {
    case Kind::Boolean: return Bool;
    case Kind::I8: return I8;
    case Kind::I16: return I16;
    case Kind::I64:
    case Kind::DateTime: return I64;
    case Kind::Double: return Double;
    case Kind::String: return Text;
    case Kind::Record: return Struct;
    case Kind::List: return Items;
    case Kind::Map: return Pairs;
    default: return I32;
    }
}

// Only types of a fixed width have an answer. Skip relies on the exception for numbers that stand
// for no type, such as 5.
int WidthOf(Type number) {
    switch (number) {
    case Bool:
    case I8: return 1;
    case I16: return 2;
    case I32: return 4;
    case I64:
    case Double: return 8;
    default: throw FormatError("unknown type number " + std::to_string(number));
    }
}

struct Writer {
    std::string out;

    // Writes the lowest `width` bytes, the highest of them first: 300 in two bytes becomes 1, 44.
    void Number(int64_t number, int width) {
        while (width--) out += char(number >> 8 * width);
    }

    void Fields(const Record& record) {
        for (auto& field : record.type().Fields()) {
            if (!ShouldEncode(record, field)) continue;
            Number(TypeOf(field.kind), 1);
            Number(field.id, 2);
            Value(GetField(record, field), field.kind, field);
        }
        // Ends the record, because no count of fields is sent. A record without fields to encode
        // is this one byte.
        Number(Stop, 1);
    }

    // What the value holds decides the layout; `kind` only gives a scalar its width. For elements
    // and keys, `kind` is the field's item or key, while `field` stays the same.
    void Value(const FieldValue& value, Kind kind, const Field& field) {
        if (auto text = std::get_if<std::string>(&value)) {
            Number(int64_t(text->size()), 4);
            out += *text;
        } else if (auto record = std::get_if<Ref<Record>>(&value))
            Fields(**record);
        else if (auto list = std::get_if<AnyList>(&value)) {
            Number(TypeOf(field.item), 1);
            Number(int64_t(list->size()), 4);
            for (size_t i = 0; i < list->size(); ++i) Value((*list)[i], field.item, field);
        } else if (auto map = std::get_if<AnyMap>(&value)) {
            Number(TypeOf(field.key), 1);
            Number(TypeOf(field.item), 1);
            Number(int64_t(map->size()), 4);
            for (size_t i = 0; i < map->size(); ++i) {
                Value(map->Key(i), field.key, field);
                Value((*map)[i], field.item, field);
            }
        } else
            Number(BitsOf(value, kind), WidthOf(TypeOf(kind)));
    }
};

// `rest` refers to the caller's view, so what is read disappears there at once, even if a later
// part throws.
struct Reader {
    std::string_view& rest;

    std::string_view Take(size_t count) {
        if (count > rest.size()) throw FormatError("a record is truncated");
        auto bytes = rest.substr(0, count);
        rest.remove_prefix(count);
        return bytes;
    }

    int64_t Number(int width) {
        auto bytes = Take(size_t(width));
        // The first byte is taken as signed, which extends the sign to all 64 bits: FF FE gives
        // -1, then -2.
        int64_t number = int8_t(bytes[0]);
        for (char next : bytes.substr(1)) number = number << 8 | uint8_t(next);
        return number;
    }

    // Keeps the low four bits, enough for the highest type, 15. Stop is 0, so it ends the loops
    // that test the result.
    Type NextType() { return Type(Number(1) & 15); }

    // A negative count is read as 0.
    size_t Count() { return size_t(std::max<int64_t>(Number(4), 0)); }

    void Fields(Record& record) {
        auto fields = record.type().Fields();
        // Marks all fields first, because the loop below only meets those that the data has.
        for (auto& field : fields) record.setMissing(field);
        while (Type type = NextType()) {
            auto field = std::ranges::find(fields, Number(2), &Field::id);
            // A known ID with an unexpected type is skipped like an unknown one. Its value must
            // still be consumed, or the next field would be read from the middle of it.
            if (field != fields.end() && type == TypeOf(field->kind))
                SetField(record, *field, Value(field->kind, *field));
            else
                Skip(type, 2);
        }
    }

    FieldValue Value(Kind kind, const Field& field) {
        switch (kind) {
        case Kind::String: return std::string(Take(Count()));
        case Kind::Record: {
            auto record = field.record->New();
            Fields(*record);
            return record;
        }
        case Kind::List: {
            AnyList list(field);
            Take(1); // skips the type, because the schema's type is used instead
            for (size_t n = Count(); n--;) list.Add(Value(field.item, field));
            return list;
        }
        case Kind::Map: {
            AnyMap map(field);
            // Skips the types of the keys and the items, which the schema gives as well.
            Take(2);
            for (size_t n = Count(); n--;) {
                auto key = Value(field.key, field);
                // An index other than 0 means that the map already has this key.
                if (map.Find(key).index()) throw FormatError("duplicate key in " + std::string(field.name));
                map.Set(key, Value(field.item, field));
            }
            return map;
        }
        // The schema's kind gives the width. Fields has checked it against the type sent for the
        // field, but for elements the type sent is ignored.
        default: return FromBits(Number(WidthOf(TypeOf(kind))), kind);
        }
    }

    void Skip(Type type, int depth) {
        // Limits the recursion. The values in the outermost record have depth 2, and one at depth
        // 65 is refused.
        if (depth > kDeepest) throw FormatError("records nested too deeply");
        if (type == Struct) {
            while (Type next = NextType()) {
                Take(2);
                Skip(next, depth + 1);
            }
        } else if (type == Items || type == Set || type == Pairs) {
            // Only a map has a second type. The declarators are evaluated in order, so the keys'
            // type is read before the items'.
            Type first = NextType(), second = type == Pairs ? NextType() : Stop;
            for (size_t n = Count(); n--;) {
                Skip(first, depth + 1);
                if (type == Pairs) Skip(second, depth + 1);
            }
        } else
            Take(type == Text ? Count() : size_t(WidthOf(type)));
    }
};
}

std::string EncodeBinary(const Record& record) {
    Writer writer;
    writer.Fields(record);
    // `out` is a member, which a plain return would copy.
    return std::move(writer.out);
}

void DecodeBinary(std::string_view& data, Record& record) {
    try {
        Reader{data}.Fields(record);
    } catch (const FieldError& e) { // such as an impossible date
        throw FormatError(e.what());
    }
}
