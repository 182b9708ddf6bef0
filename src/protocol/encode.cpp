// Writes records of any type, as described by their RecordType.
#include "engine/object/text_marks.h"
#include "protocol/wire.h"
#include <bit>

namespace {
// Writes a record to the start of a string. The functions take and return the position, so that it stays in a register.
class Writer {
public:
    // The string's size is the space available, not the length written, so the writer can store
    // anywhere before `end`.
    explicit Writer(std::string& out) : out(out), end(out.data() + out.size()) {}

    // Skips what the receiver would assume anyway: null records, empty texts, lists and maps, and
    // zeros marked as missing. The depth starts at 1 and is limited as in the decoder, so a record
    // that holds itself ends in an exception instead of endless recursion.
    char* Fields(char* p, const Record& record, const RecordType& type, int depth) {
        if (depth > kDeepest) throw FormatError("records nested too deeply");
        auto base = reinterpret_cast<const char*>(&record);
        auto missing = reinterpret_cast<const uint32_t*>(base + type.missing);
        int last = 0;
        for (auto f = type.fields; f->name; ++f) {
            const Field& field = *f;
            const char* at = base + field.offset;
            // Head, Varint and Plain don't check for space. This has to cover a head and a number,
            // including the eight bytes that Varint stores even for a short one.
            p = Room(p, kSlack);
            switch (field.kind) {
            case Kind::String:
                if (auto& text = *reinterpret_cast<const std::string*>(at); !text.empty()) {
                    p = Head(p, field, Wire::Text, last);
                    // Reverses what the decoder's Disarm does to such texts on arrival.
                    p = IsPlayerTyped(field) ? Text(p, UnescapeMarkup(text)) : Text(p, text);
                }
                break;
            case Kind::Record:
                if (auto held = Load<Record*>(at))
                    p = Fields(Head(p, field, Wire::Record, last), *held, *field.record, depth + 1);
                break;
            case Kind::List:
                if (auto list = Load<ListBody*>(at); list && list->size)
                    p = Items(Head(p, field, Wire::List, last), *list, field, depth);
                break;
            case Kind::Map:
                if (auto map = Load<MapBody*>(at); map && map->keys->size)
                    p = Entries(Head(p, field, Wire::Map, last), *map, field, depth);
                break;
            default:
                int64_t number = Number(at, field.kind);
                auto i = f - type.fields;
                // A zero that was set explicitly is still sent. The field at index 37 has its mark
                // in bit 5 of missing[1]. Since `number` holds the bits of a double or float, -0.0
                // doesn't count as zero here.
                if (!number && missing[i >> 5] >> (i & 31) & 1) break;
                if (field.kind == Kind::Boolean)
                    p = Head(p, field, number ? Wire::True : Wire::False, last);
                else
                    p = Plain(Head(p, field, Wire(field.head & 15), last), field.kind, number);
            }
        }
        // Needed again, because the last field may have used up the space reserved before it.
        p = Room(p, kSlack);
        *p++ = 0;
        return p;
    }

private:
    // Copies the bytes, so a Ref or Shared can be read as a plain pointer without touching its
    // reference count.
    template<class T> static T Load(const void* at) {
        T value;
        std::memcpy(&value, at, sizeof value);
        return value;
    }

    [[gnu::always_inline]] static int64_t Number(const char* at, Kind kind) { // returns the bits of a double or float
        switch (kind) {
        case Kind::Boolean:
        case Kind::I8: return Load<int8_t>(at);
        case Kind::I16: return Load<int16_t>(at);
        case Kind::I64:
        case Kind::DateTime:
        case Kind::Double: return Load<int64_t>(at);
        default: return Load<int32_t>(at);
        }
    }

    // The result must replace the caller's position, because growing can move the buffer.
    char* Room(char* p, size_t n) { return size_t(end - p) < n ? Grow(p, n) : p; }

    [[gnu::noinline]] char* Grow(char* p, size_t n) {
        // Measured before resizing, which may invalidate `p`. The new size always leaves n bytes
        // after it: 1024 bytes that need 5000 more become 12048.
        size_t used = p - out.data();
        out.resize((out.size() + n) * 2);
        end = out.data() + out.size();
        return out.data() + used;
    }

    // Writes a number without branching on its length, because the processor couldn't predict that branch.
    [[gnu::always_inline]] static char* Varint(char* p, uint64_t v) {
        constexpr uint64_t goesOn = 0x8080808080808080;
        // Puts seven bits of the number into each of eight bytes, which leaves the top bit of each
        // free to say that another byte follows.
        uint64_t first = Spread(v & 0x00ffffffffffffff);
        if (v >> 56) { // needs nine or ten bytes; most dates need nine
            first |= goesOn;
            std::memcpy(p, &first, 8);
            // Holds bits 56 to 63. If bit 63 is set, it doubles as the mark that a tenth byte
            // follows, and that byte's 1 stands for it. Otherwise the tenth byte is written but
            // not counted.
            p[8] = char(v >> 56);
            p[9] = 1;
            return p + 9 + (v >> 63);
        }
        // The number of bytes after the first. For 300 the highest bit is 8, so 8 / 7 = 1 more,
        // and only the first byte is marked: AC 02. Without `| 1`, zero would give -1 and a huge
        // quotient.
        unsigned more = (63 - std::countl_zero(v | 1)) / 7u;
        first |= goesOn & ((uint64_t(1) << more * 8) - 1);
        std::memcpy(p, &first, 8);
        return p + more + 1;
    }

    // Moves the sign to the lowest bit, so that small negative numbers stay short: 0, -1, 1, -2
    // become 0, 1, 2, 3.
    [[gnu::always_inline]] static char* Zigzag(char* p, int64_t v) {
        return Varint(p, uint64_t(v) << 1 ^ uint64_t(v >> 63));
    }

    [[gnu::always_inline]] static char* Plain(char* p, Kind kind, int64_t number) {
        if (kind == Kind::I8) {
            *p = char(number);
            return p + 1;
        }
        if (kind == Kind::Double) {
            std::memcpy(p, &number, 8);
            return p + 8;
        }
        return Zigzag(p, number);
    }

    // Packs the distance from the previous ID into the upper half if it is 1 to 15: from 3 to 5
    // gives 2. Otherwise, as from 3 to 20, the upper half is 0 and the ID itself follows. A
    // distance of 0 or less wraps to a large unsigned number and so takes the long form too.
    [[gnu::always_inline]] char* Head(char* p, const Field& field, Wire wire, int& last) {
        int distance = field.id - last;
        last = field.id;
        if (unsigned(distance - 1) < 15) {
            *p = char(distance << 4 | int(wire));
            return p + 1;
        }
        *p = char(wire);
        return Zigzag(p + 1, field.id);
    }

    char* Text(char* p, const std::string& text) {
        // The slack is for the length in front of the text.
        p = Room(p, text.size() + kSlack);
        p = Varint(p, text.size());
        std::memcpy(p, text.data(), text.size());
        return p + text.size();
    }

    // The decoder goes by its own schema for fields that it knows, but needs this type to skip
    // those that it doesn't.
    static int WireOf(Kind item) { // the wire type of the elements of lists and maps
        switch (item) {
        case Kind::I8: return int(Wire::I8);
        case Kind::I16: return int(Wire::I16);
        case Kind::I64: return int(Wire::I64);
        case Kind::String: return int(Wire::Text);
        case Kind::Record: return int(Wire::Record);
        default: return int(Wire::I32);
        }
    }

    char* Item(char* p, const ListBody& list, uint32_t i, const Field& field, int depth) {
        const char* at = list.data + size_t(i) * list.stride;
        if (list.item == Kind::Record) {
            if (auto record = Load<Record*>(at)) return Fields(p, *record, *field.record, depth + 1);
            // An element can't be left out like a field, because the count has already been
            // written.
            throw FormatError("null record in " + std::string(field.name));
        }
        if (list.item == Kind::String) return Text(p, *reinterpret_cast<const std::string*>(at));
        return Plain(Room(p, kSlack), list.item, Number(at, list.item));
    }

    // A size below 15 fits into the upper half of the first byte. From 15 on that half is 15 and
    // the size follows as a number. Both fit into the space that Fields reserved.
    char* Items(char* p, const ListBody& list, const Field& field, int depth) {
        *p++ = char(std::min(list.size, 15u) << 4 | WireOf(field.item));
        if (list.size >= 15) p = Varint(p, list.size);
        for (uint32_t i = 0; i < list.size; ++i) p = Item(p, list, i, field, depth);
        return p;
    }

    // The map mustn't be empty: the decoder expects no type byte after a count of 0. Keys and
    // values are parallel lists, so one index serves both.
    char* Entries(char* p, const MapBody& map, const Field& field, int depth) {
        p = Varint(p, map.keys->size);
        *p++ = char(WireOf(field.key) << 4 | WireOf(field.item));
        for (uint32_t i = 0; i < map.keys->size; ++i) {
            p = Item(p, *map.keys, i, field, depth);
            p = Item(p, *map.values, i, field, depth);
        }
        return p;
    }

    std::string& out; // larger than what has been written so far
    char* end;
};
}

std::string Encode(const Record& record) {
    // Keeps its size between calls, so later records rarely need to grow it. Old contents don't
    // matter, because only the bytes before `end` are returned.
    thread_local std::string buffer(1024, '\0');
    char* end = Writer(buffer).Fields(buffer.data(), record, record.type(), 1);
    return buffer.substr(0, end - buffer.data());
}
