// Records of any type with random content, the same in every run.
#pragma once
#include "protocol/field_value.h"
#include <random>

// All content comes from one generator with a fixed seed, so the order of calls decides the
// values. An additional call to Number shifts whatever follows. Make and Value call each other for
// nested records, and `depth` keeps that from going on forever.
class RandomRecords {
public:
    // `everyday`: values, strings and lists have the usual size. Otherwise, they can be anything that can be sent.
    explicit RandomRecords(bool everyday) : everyday(everyday) {}

    // Fields get a value or are marked as missing, because a new record may count some as present.
    // `items` sets the size of lists and maps in this record but not in nested ones, and 0 leaves
    // it to chance.
    Ref<Record> Make(const RecordType& type, size_t items = 0, int depth = 0) {
        auto record = type.New();
        bool isUnion = std::string_view(type.name).ends_with("ChangeBase"); // has only one of its members
        // A type without fields would make Number divide by zero.
        size_t member = type.count ? Number(0, type.count - 1) : 0;
        for (auto& field : type.Fields()) {
            bool present = isUnion ? &field == &type.fields[member] : Number(0, 99) < (everyday ? 90 : 70);
            // From a depth of 5 on, records, lists and maps are left out, which ends the recursion
            // for types that contain themselves.
            if (present && !(field.kind >= Kind::Record && depth > 4))
                SetField(*record, field, Value(field.kind, field, items, depth));
            else
                record->setMissing(field);
        }
        return record;
    }

    // Both ends are included. The range must not be empty or span all 64 bits, or the divisor
    // would be 0.
    int64_t Number(int64_t least, int64_t most) { return least + int64_t(random() % uint64_t(most - least + 1)); }

private:
    FieldValue Value(Kind kind, const Field& field, size_t items, int depth) {
        switch (kind) {
        case Kind::Boolean: return Number(0, 1) == 1;
        case Kind::I8: return Whole(INT8_MAX, 9);
        case Kind::I16: return Whole(INT16_MAX, 200);
        case Kind::I32:
            // Everyday enums take one of their named values. Otherwise, the number may have no
            // name.
            if (field.names && everyday) return int64_t(field.names->values[Number(0, field.names->count - 1)].number);
            return Whole(INT32_MAX, std::string_view(field.name).ends_with("Ref") ? 30000 : 300);
        case Kind::I64: return Whole(INT64_MAX, 1ll << 34);
        // Everyday times lie between a fifth and a quarter of the whole range, roughly the years
        // 2000 to 2500.
        case Kind::DateTime: return Number(everyday ? DateTime::LastTick / 5 : 0, DateTime::LastTick / 4);
        // Eighths are exact in binary, so everyday values survive as a float without rounding.
        case Kind::Float: return double(float(Whole(INT32_MAX, 900)) / 8);
        case Kind::Double: return double(Whole(INT32_MAX, 900)) / 7;
        case Kind::String: return Text();
        case Kind::Record: return Make(*field.record, 0, depth + 1);
        case Kind::List: {
            AnyList list(field);
            // The elements get 0 as their `items`, so a size asked for by the caller doesn't
            // multiply with each level.
            for (size_t n = Items(items, depth); n--;) list.Add(Value(field.item, field, 0, depth));
            return list;
        }
        case Kind::Map: {
            AnyMap map(field);
            // Keys are calculated from i and not drawn at random, because a key that occurs twice
            // would be refused when decoding.
            for (size_t i = 0, n = Items(items, depth); i < n; ++i)
                map.Set(field.key == Kind::String ? FieldValue(std::to_string(i * 77)) : FieldValue(int64_t(1000 + i)),
                    Value(field.item, field, 0, depth));
            return map;
        }
        case Kind::Stop: break;
        }
        return {};
    }

    int64_t Whole(int64_t most, int64_t mostOnWeekdays) {
        if (everyday) return Number(0, mostOnWeekdays);
        // Shifting by 0 to 63 bits varies the length, and the mask keeps the number within the
        // type.
        int64_t any = int64_t(random() >> random() % 64) & most; // short ones as often as long ones
        // The complement reaches the lowest value as well: for 8 bits, 127 becomes -128.
        return Number(0, 1) ? any : ~any;
    }

    std::string Text() {
        std::string text(size_t(everyday ? Number(4, 18) : Number(1, 300)), ' ');
        for (char& c : text) c = char('a' + Number(0, 25));
        return text;
    }

    size_t Items(size_t wanted, int depth) {
        // The result is never 0, so a list or map that is present has at least one element. Nested
        // ones stay small to limit the growth.
        return wanted ? wanted : size_t(depth ? Number(1, everyday ? 4 : 2) : Number(5, 40));
    }

    const bool everyday;
    std::mt19937_64 random{42};
};
