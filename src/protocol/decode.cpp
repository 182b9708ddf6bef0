// Reads records of any type, as described by their RecordType. The input isn't trusted: the time and memory that it
// takes are limited in proportion to its length, and malformed input is rejected.
#include "engine/object/text_marks.h"
#include "protocol/pool.h"
#include "protocol/wire.h"
#include <algorithm>
#include <bit>

namespace {
using Position = const uint8_t*; // null: malformed. Functions take and return it, so that it stays in a register

// The longest search for a map's key, in steps. Only keys crafted to collide need more, and could take hours.
constexpr uint32_t kLongestSearch = 256;

const Field kUnknown{}; // matches no field in the input

class Reader {
public:
    Reader(Position end, size_t room) : end(end), room(room) {}

    Position Fields(Position p, Record& record, const RecordType& type, int depth) {
        if (depth > kDeepest) return nullptr;
        auto base = reinterpret_cast<char*>(&record);
        auto missing = reinterpret_cast<uint32_t*>(base + type.missing);
        for (int i = 0; i < type.count; i += 32) missing[i / 32] = ~0u;
        const Field* field = type.fields; // the field expected next
        int last = 0;
        while (p < end) {
            uint8_t head = *p++;
            auto wire = Wire(head & 15);
            if (head != field->head || head < 16) { // may not be the expected field
                if (wire == Wire::Stop) return p;
                last = head >> 4 ? last + (head >> 4) : int16_t(Zigzag(p));
                field = Find(type, last);
                if (!field || (wire == Wire::False ? Wire::True : wire) != Wire(field->head & 15)) {
                    if (!(p = Skip(p, wire, depth + 1, false))) return nullptr;
                    field = &kUnknown;
                    continue;
                }
            }
            void* at = base + field->offset;
            switch (field->kind) {
            case Kind::Boolean: Store(at, wire == Wire::True); break;
            case Kind::String:
                p = Text(p, *static_cast<std::string*>(at));
                if (p && IsPlayerTyped(*field)) Disarm(*static_cast<std::string*>(at));
                break;
            case Kind::Record: p = Child(p, *static_cast<Ref<Record>*>(at), *field->record, depth); break;
            case Kind::List: p = Items(p, *static_cast<ListBody**>(at), *field, depth); break;
            case Kind::Map: p = Entries(p, *static_cast<MapBody**>(at), *field, depth); break;
            default: p = Plain(p, at, field->kind);
            }
            if (!p) return Refuse('.' + std::string(field->name));
            size_t i = field - type.fields;
            missing[i >> 5] &= ~(1u << (i & 31));
            last = field++->id;
        }
        return nullptr;
    }

    std::string place; // where the input is malformed, such as ".Records[17].Name"

private:
    [[gnu::cold, gnu::noinline]] Position Refuse(const std::string& step) { // prepends a step, such as [17], to `place`
        place.insert(0, step);
        return nullptr;
    }

    bool Take(size_t bytes) { // false: the input would need more memory than allowed
        bytes = (bytes + 15) & ~size_t(15);
        if (bytes > room) return false;
        room -= bytes;
        return true;
    }

    // Reads a number without branching on its length, because the processor couldn't predict that branch.
    [[gnu::always_inline]] static uint64_t Varint(Position& p) {
        uint64_t bytes;
        std::memcpy(&bytes, p, 8);
        if (uint64_t stop = ~bytes & 0x8080808080808080) [[likely]] {
            p += (std::countr_zero(stop) >> 3) + 1;
            return Gather(bytes & (stop ^ (stop - 1)));
        }
        uint64_t v = Gather(bytes) | uint64_t(p[8] & 127) << 56;
        p += 9;
        if (p[-1] > 127) v |= uint64_t(*p++) << 63;
        return v;
    }

    [[gnu::always_inline]] static int64_t Zigzag(Position& p) {
        uint64_t v = Varint(p);
        return int64_t(v >> 1) ^ -int64_t(v & 1);
    }

    template<class T> static void Store(void* at, T value) { std::memcpy(at, &value, sizeof value); }

    [[gnu::always_inline]] Position Plain(Position p, void* at, Kind kind) {
        switch (kind) {
        case Kind::I8: Store(at, *p++); break;
        case Kind::Double:
            std::memcpy(at, p, 8);
            p += 8;
            break;
        default: {
            int64_t number = Zigzag(p);
            if (kind == Kind::I16)
                Store(at, int16_t(number));
            else if (kind == Kind::I64)
                Store(at, number);
            else if (kind == Kind::DateTime) {
                if (uint64_t(number) > uint64_t(DateTime::LastTick)) return nullptr;
                Store(at, number);
            } else
                Store(at, int32_t(number)); // a float is stored as the integer with the same bits
        }
        }
        return p <= end ? p : nullptr;
    }

    Position Text(Position p, std::string& text) {
        uint64_t length = Varint(p);
        if (p > end || length > uint64_t(end - p) || !Take(length)) return nullptr;
        text.assign(reinterpret_cast<const char*>(p), length);
        return p + length;
    }

    static void Disarm(std::string& typed) {
        if (typed.find('[') != typed.npos) typed = EscapeMarkup(typed);
    }

    // Reads a nested record into `slot`. If the input is malformed, the record stays there, partly read.
    Position Child(Position p, Ref<Record>& slot, const RecordType& type, int depth) {
        if (!Take(type.size)) return nullptr;
        slot = Ref<Record>::Adopt(type.make(PoolGet(type.size)));
        return Fields(p, *slot.get(), type, depth + 1);
    }

    // Returns the field with this ID, or null. Starts with a guess, because IDs mostly count up from 1.
    static const Field* Find(const RecordType& type, int id) {
        int guess = std::clamp(id, 0, int(type.count));
        for (int i = guess; i-- > 0;)
            if (type.fields[i].id == id) return type.fields + i;
        for (int i = guess; i < type.count; ++i)
            if (type.fields[i].id == id) return type.fields + i;
        return nullptr;
    }

    // Rejects a count above the remaining bytes, because each element takes at least one. Reads a negative count as 0.
    Position Count(Position p, uint64_t given, uint32_t& count) const {
        count = int32_t(given) < 0 ? 0 : uint32_t(given);
        return p <= end && count <= size_t(end - p) ? p : nullptr;
    }

    Position Item(Position p, ListBody& list, const Field& field, int depth) { // appends only complete items
        void* at = list.NextSlot();
        if (list.item == Kind::Record) {
            auto& record = *new (at) Ref<Record>;
            if (!(p = Child(p, record, *field.record, depth))) record.~Ref();
        } else if (list.item == Kind::String) {
            auto& text = *new (at) std::string;
            if (!(p = Text(p, text))) text.~basic_string();
        } else
            p = Plain(p, at, list.item);
        if (!p) return Refuse('[' + std::to_string(list.size) + ']');
        ++list.size;
        return p;
    }

    Position Items(Position p, ListBody*& list, const Field& field, int depth) {
        uint64_t given = *p++ >> 4; // the low half is a type, but the schema's type is used
        uint32_t count;
        if (given == 15) given = Varint(p);
        p = Count(p, given, count);
        if (p && !Take(sizeof *list + size_t(count) * ListBody::SizeOf(field.item))) p = nullptr;
        if (list) list->Release();
        list = ListBody::New(field.item, p ? count : 0);
        while (p && count--) p = Item(p, *list, field, depth);
        return p;
    }

    Position Entries(Position p, MapBody*& map, const Field& field, int depth) {
        if (map) map->Release();
        map = MapBody::New(field.key, field.item);
        uint64_t given = Varint(p);
        uint32_t count;
        if (!(p = Count(p, given, count)) || !count) return p;
        ++p; // skips the types of keys and values
        if (!Take(count * size_t(map->keys->stride + map->values->stride + 16))) return nullptr;
        map->Reserve(count);
        while (count--) {
            if (!(p = Item(p, *map->keys, field, depth))) return nullptr;
            if (!(p = Item(p, *map->values, field, depth))) {
                map->keys->Pop();
                return nullptr;
            }
            if (!map->IndexLast(kLongestSearch)) return Refuse('[' + std::to_string(map->keys->size) + ']');
        }
        return p;
    }

    Position Skip(Position p, Wire wire, int depth, bool inList) {
        if (depth > kDeepest) return nullptr;
        uint64_t given;
        uint32_t count;
        uint8_t head;
        switch (wire) {
        case Wire::True:
        case Wire::False: p += inList; break;
        case Wire::I8: ++p; break;
        case Wire::I16:
        case Wire::I32:
        case Wire::I64: Varint(p); break;
        case Wire::Double: p += 8; break;
        case Wire::Text:
            given = Varint(p);
            if (p > end || given > uint64_t(end - p)) return nullptr;
            p += given;
            break;
        case Wire::List:
        case Wire::Set:
            head = *p++;
            given = head >> 4;
            if (given == 15) given = Varint(p);
            for (p = Count(p, given, count); p && count; --count) p = Skip(p, Wire(head & 15), depth + 1, true);
            break;
        case Wire::Map:
            given = Varint(p);
            if (!(p = Count(p, given, count)) || !count) return p;
            for (head = *p++; p && count; --count)
                if ((p = Skip(p, Wire(head >> 4), depth + 1, true))) p = Skip(p, Wire(head & 15), depth + 1, true);
            break;
        case Wire::Record:
            while (p && p < end) {
                head = *p++;
                if (!(head & 15)) return p;
                if (head < 16) Varint(p);
                p = Skip(p, Wire(head & 15), depth + 1, false);
            }
            return nullptr;
        default: return nullptr;
        }
        return p <= end ? p : nullptr;
    }

    const Position end;
    size_t room;
};
}

bool Decode(std::string_view& data, Record& record, std::string* fault) {
    thread_local std::string copy; // the data, followed by spare bytes that the reader may access
    copy.reserve(data.size() + kSlack);
    copy.assign(data);
    copy.append(kSlack, '\0');
    auto begin = reinterpret_cast<Position>(copy.data());
    // The last argument is the memory limit, without the allocator's overhead.
    Reader reader(begin + data.size(), (size_t(1) << 19) + data.size() * 56);
    Position p = reader.Fields(begin, record, record.type(), 1);
    if (p)
        data.remove_prefix(p - begin);
    else if (fault)
        *fault = record.type().name + reader.place + " is malformed";
    return p;
}
