// Thrift's compact protocol for every record type, driven by the descriptions. Compiled with -fno-strict-aliasing.
// The position travels through the calls (null: malformed), which keeps it in a register.
#include "protocol/record.h"
#include <algorithm>

namespace {
using Pos = const uint8_t*;
// The depth limit bounds the recursion in Fields, Item and Skip. An explicit header and a ten-byte
// value together stay well below kSlack, so a read may pass the end a little before its position
// is checked.
constexpr int kDepth = 64,
              kSlack = 48; // kSlack: readable and writable bytes behind the end, so that one check per value will do
#define INLINE [[gnu::always_inline]] inline

// Seven bits per byte, the lowest group first; bit 7 says that another byte follows. The bytes AC
// 02 give 44 + (2 << 7) = 300. This reads behind the number and doesn't know the end, so callers
// must compare p with it afterwards.
INLINE uint64_t Varint(Pos& p) { // mostly one or two bytes
    uint64_t a = p[0], b = p[1];
    if (a < 128) {
        ++p;
        return a;
    }
    if (b < 128) {
        p += 2;
        return (a & 127) | b << 7;
    }
    uint64_t x, v;
    std::memcpy(&x, p, 8); // up to ten: eight at once
    // Marks bit 7 of each byte that has it clear. The lowest mark is in the number's last byte.
    uint64_t stop = ~x & 0x8080808080808080;
    if (stop) {
        // For a three-byte number the lowest mark is bit 23: 23 >> 3 = 2, so p moves on by 3.
        p += (__builtin_ctzll(stop) >> 3) + 1;
        // Keeps the bits up to the lowest mark and clears the bytes that belong to whatever
        // follows.
        x &= stop ^ (stop - 1);
    } else
        p += 8;
    // Closes the gaps left by the continuation bits, in three steps: groups of 7 bits become
    // groups of 14, then 28, then 56.
    x = (x & 0x7f007f007f007f00) >> 1 | (x & 0x007f007f007f007f);
    x = (x & 0x3fff00003fff0000) >> 2 | (x & 0x00003fff00003fff);
    v = (x & 0x0fffffff00000000) >> 4 | (x & 0x000000000fffffff);
    // All eight bytes said that more follows. The ninth adds bits 56 to 62, and a tenth only bit
    // 63. Nothing beyond ten bytes is read, whatever the tenth says.
    if (!stop) {
        v |= uint64_t(*p & 127) << 56;
        if (*p++ > 127) v |= uint64_t(*p++) << 63;
    }
    return v;
}

// Writes up to ten bytes without a check, so the caller must have made room.
INLINE void Varint(char*& p, uint64_t v) {
    // The low 56 bits fill eight bytes, all with the continuation bit, by the reverse of the
    // reader's steps. What remains is 1 to 255, for which the loop below writes one or two bytes.
    if (v >> 56) { // a date: nine bytes
        uint64_t x = v & 0x00ffffffffffffff;
        v >>= 56;
        x = (x & 0x00fffffff0000000) << 4 | (x & 0x000000000fffffff);
        x = (x & 0x0fffc0000fffc000) << 2 | (x & 0x00003fff00003fff);
        x = (x & 0x3f803f803f803f80) << 1 | (x & 0x007f007f007f007f) | 0x8080808080808080;
        std::memcpy(p, &x, 8);
        p += 8;
    }
    while (v > 127) {
        *p++ = char(v | 128);
        v >>= 7;
    }
    *p++ = char(v);
}

// Undoes Zig: 0, 1, 2, 3 become 0, -1, 1, -2.
INLINE int64_t Unzig(uint64_t v) { return int64_t(v >> 1) ^ -int64_t(v & 1); }

// Moves the sign to bit 0, so that small negative numbers stay short too: -1 becomes 1 and 1
// becomes 2.
INLINE uint64_t Zig(int64_t v) { return uint64_t(v) << 1 ^ uint64_t(v >> 63); }

const Field kUnknown{"", {}, 0, 0, Kind::Stop, {}, {}, 0}; // the next header says nothing about the next field

struct Reader {
    const Pos end;
    size_t room; // bytes that the data may still make us allocate

    // Must be asked before each allocation. The budget is shared by the whole message and never
    // refilled, so a few bytes can't claim huge lists.
    bool Need(size_t n) {
        if (n > room) return false;
        room -= n;
        return true;
    }

    Pos Text(Pos p, std::string& s) {
        uint64_t n = Varint(p);
        // The position is checked first, because end - p would be negative behind the end and turn
        // into a huge unsigned number.
        if (p > end || n > uint64_t(end - p) || !Need(n)) return nullptr;
        s.assign(reinterpret_cast<const char*>(p), n);
        return p + n;
    }

    // The slot owns the record even if reading it fails halfway, so nothing has to be freed here.
    // If a field occurs twice, the later record replaces the earlier one.
    Pos Child(Pos p, Ref<Record>& slot, const RecordType& t, int depth) { // stored before it is read
        if (!Need(t.size)) return nullptr;
        slot = Ref<Record>::Adopt(t.make());
        return Fields(p, *slot.get(), t, depth + 1);
    }

    // Reads up to and including the stop byte. It guesses that the fields come in the order of the
    // description, and looks an id up only when the guess fails. After a failure the record may be
    // partly filled.
    Pos Fields(Pos p, Record& r, const RecordType& t, int depth) {
        if (depth > kDepth) return nullptr;
        const Field* f = t.fields;
        char* base = reinterpret_cast<char*>(&r);
        int last = 0;
        auto missing = reinterpret_cast<uint32_t*>(base + t.missing);
        // Every field starts as missing, and its bit is cleared once it has been read. Fields that
        // the data leaves out keep the value they had.
        for (int i = 0; i < t.count; i += 32) missing[i / 32] = ~0u;
        uint32_t mask = ~0u, word = 0; // missing[word], in a register
        for (;;) {
            // Data without a stop byte is malformed. Without this check, the zeros behind the end
            // would pass for one.
            if (p >= end) return nullptr;
            uint8_t h = *p++, wire = h & 15;
            // One comparison checks both the id's distance and the type. Headers below 16 carry no
            // distance and always need the lookup. So does a false boolean, whose type is 2 where
            // the description has 1.
            if (h != f->head || h < 16) { // not the field that follows in the schema
                if (wire == 0) {
                    if (t.count) missing[word] = mask;
                    return p;
                }
                // The high half is the distance from the previous id: after field 3, the header
                // 0x25 means field 5 with type 5. If it is 0, the whole id follows as a varint.
                int id = h >> 4 ? last + (h >> 4) : int16_t(Unzig(Varint(p)));
                f = Find(t, id);
                last = id;
                // A field that is unknown or has another type is passed over, so the two sides may
                // have different descriptions. last already holds its id, since the next distance
                // counts from it.
                if (!f || (wire == 2 ? 1 : wire) != (f->head & 15)) {
                    if (!(p = Skip(p, wire, depth + 1, false))) return nullptr;
                    f = &kUnknown;
                    continue;
                }
            }
            void* at = base + f->offset;
            switch (f->kind) {
            // A boolean has no byte of its own: the type in the header is the value.
            case Kind::Boolean: *static_cast<bool*>(at) = wire == 1; break;
            case Kind::I8:
                if (p >= end) return nullptr;
                *static_cast<int8_t*>(at) = int8_t(*p++);
                break;
            case Kind::Double:
                if (end - p < 8) return nullptr;
                std::memcpy(at, p, 8);
                p += 8;
                break;
            case Kind::String:
                if (!(p = Text(p, *static_cast<std::string*>(at)))) return nullptr;
                break;
            case Kind::Record:
                if (!(p = Child(p, *static_cast<Ref<Record>*>(at), *f->record, depth))) return nullptr;
                break;
            case Kind::List:
                if (!(p = Items(p, *static_cast<ListBody**>(at), *f, depth))) return nullptr;
                break;
            case Kind::Map:
                if (!(p = Entries(p, *static_cast<MapBody**>(at), *f, depth))) return nullptr;
                break;
            default: {
                int64_t v = Unzig(Varint(p));
                // Checked only after the read, which the bytes behind the end allow.
                if (p > end) return nullptr;
                if (f->kind == Kind::I16)
                    *static_cast<int16_t*>(at) = int16_t(v);
                else if (f->kind == Kind::I64)
                    *static_cast<int64_t*>(at) = v;
                else if (f->kind == Kind::DateTime) {
                    // As an unsigned number a negative value is huge, so one comparison rejects
                    // both ends of the range.
                    if (uint64_t(v) > 3155378975999999999u) return nullptr;
                    *static_cast<int64_t*>(at) = v;
                } else
                    *static_cast<int32_t*>(at) = int32_t(v); // I32, and a Float's bits
            }
            }
            uint32_t i = uint32_t(f - t.fields);
            // Field index 40 has bit 8 of word 1. On a change of word the old mask must be stored
            // before the new one is loaded, or its cleared bits would be lost.
            if (i >> 5 != word) [[unlikely]] {
                missing[word] = mask;
                word = i >> 5;
                mask = missing[word];
            }
            mask &= ~(1u << (i & 31));
            last = f++->id;
        }
    }

    // Without gaps, id 3 is at index 2, the first place tried. Gaps move fields to lower indexes,
    // so the search goes down first and then covers the rest.
    static const Field* Find(const RecordType& t, int id) { // ids mostly count up from 1
        int guess = std::clamp(id, 0, int(t.count));
        for (int i = guess; i-- > 0;)
            if (t.fields[i].id == id) return t.fields + i;
        for (int i = guess; i < t.count; ++i)
            if (t.fields[i].id == id) return t.fields + i;
        return nullptr;
    }

    // The size grows only at the end, so the list doesn't know of an element that failed. That is
    // why a record or string is destroyed by hand here.
    Pos Item(Pos p, ListBody& l, const RecordType* type, int depth) { // appended only when whole
        void* at = l.Add();
        if (l.item == Kind::Record) {
            auto r = new (at) Ref<Record>;
            if (!(p = Child(p, *r, *type, depth))) r->~Ref();
        } else if (l.item == Kind::String) {
            auto s = new (at) std::string;
            if (!(p = Text(p, *s))) s->~basic_string();
        } else if (l.item == Kind::I8)
            *static_cast<int8_t*>(at) = int8_t(*p++);
        else {
            int64_t v = Unzig(Varint(p));
            if (l.item == Kind::I16)
                *static_cast<int16_t*>(at) = int16_t(v);
            else if (l.item == Kind::I64)
                *static_cast<int64_t*>(at) = v;
            else
                *static_cast<int32_t*>(at) = int32_t(v);
        }
        if (!p || p > end) return nullptr;
        ++l.size;
        return p;
    }

    // Refuses counts that the remaining bytes can't hold, before memory is reserved for them. Only
    // the low 32 bits count, and a negative number means empty.
    Pos Count(Pos p, uint64_t v, uint32_t& n) { // every element takes a byte or more
        n = int32_t(v) < 0 ? 0 : uint32_t(v);
        return p <= end && n <= size_t(end - p) ? p : nullptr;
    }

    Pos Items(Pos p, ListBody*& list, const Field& f, int depth) {
        if (list) list->Release();
        list = ListBody::New(f.item);
        // Sizes up to 14 are in the high half; 15 means that the size follows as a varint.
        uint64_t v = *p++ >> 4; // the element type in the low half does not matter
        uint32_t n;
        if (v == 15) v = Varint(p);
        if (!(p = Count(p, v, n)) || !Need(size_t(n) * list->stride)) return nullptr;
        list->Reserve(n);
        while (n-- && p) p = Item(p, *list, f.record, depth);
        return p;
    }

    Pos Entries(Pos p, MapBody*& map, const Field& f, int depth) {
        if (map) map->Release();
        map = MapBody::New(f.key, f.item);
        uint64_t v = Varint(p);
        uint32_t n;
        // An empty map is a single 0, without the byte for the types.
        if (!(p = Count(p, v, n)) || !n) return p;
        // Passes over the types of keys and values; the description decides them.
        ++p;
        if (!Need(size_t(n) * (map->keys->stride + map->values->stride + 16))) return nullptr;
        map->keys->Reserve(n);
        map->values->Reserve(n);
        map->Rebuild(n);
        while (n--) {
            if (!(p = Item(p, *map->keys, nullptr, depth))) return nullptr;
            // A key that occurs twice makes the data malformed. The key is already in its list, so
            // it is removed again to keep keys and values the same length.
            if (!map->LastKeyIsNew() || !(p = Item(p, *map->values, f.record, depth))) {
                map->keys->Pop();
                return nullptr;
            }
            map->Added();
        }
        return p;
    }

    // Passes over a value by its wire type alone, storing nothing. With inList, a boolean takes a
    // byte; as a field it is already in the header.
    Pos Skip(Pos p, uint8_t wire, int depth, bool inList) {
        if (depth > kDepth) return nullptr;
        uint64_t v;
        uint32_t n;
        uint8_t h;
        switch (wire) {
        case 1:
        case 2: p += inList; break;
        case 3: ++p; break;
        case 4:
        case 5:
        case 6: Varint(p); break;
        case 7: p += 8; break;
        case 8:
            v = Varint(p);
            if (p > end || v > uint64_t(end - p)) return nullptr;
            p += v;
            break;
        case 9:
        case 10:
            h = *p++;
            v = h >> 4;
            if (v == 15) v = Varint(p);
            for (p = Count(p, v, n); p && n; --n) p = Skip(p, h & 15, depth + 1, true);
            break;
        case 11:
            v = Varint(p);
            if (!(p = Count(p, v, n)) || !n) return p;
            for (h = *p++; p && n; --n)
                if ((p = Skip(p, h >> 4, depth + 1, true))) p = Skip(p, h & 15, depth + 1, true);
            break;
        case 12:
            while (p && p < end) {
                h = *p++;
                if (!(h & 15)) return p;
                // The id follows separately and doesn't matter here, but its bytes must be passed
                // over.
                if (h < 16) Varint(p);
                p = Skip(p, h & 15, depth + 1, false);
            }
            return nullptr;
        default: return nullptr;
        }
        // Catches the cases above that moved p without looking at the end.
        return p <= end ? p : nullptr;
    }
};

// Growing can move the buffer, which makes older positions invalid. So each method takes the
// position and returns the new one, and callers must go on with that.
struct Writer {
    std::string& out; // every value starts with kSlack bytes free
    char* end = out.data() + out.size();

    INLINE char* Room(char* p, size_t n) { return size_t(end - p) < n ? Grow(p, n) : p; }

    [[gnu::noinline]] char* Grow(char* p, size_t n) {
        size_t used = p - out.data();
        // Doubling keeps growth rare: 1024 bytes that lack room for 48 become 2144.
        out.resize((out.size() + n) * 2);
        end = out.data() + out.size();
        return out.data() + used;
    }

    char* Text(char* p, const std::string& s) {
        p = Room(p, s.size() + kSlack);
        Varint(p, s.size());
        std::memcpy(p, s.data(), s.size());
        return p + s.size();
    }

    char* Fields(char* p, const Record& r, const RecordType& t, int depth) {
        // Also ends the recursion if a record contains itself.
        if (depth > kDepth) throw FormatError("records nested too deeply");
        const char* base = reinterpret_cast<const char*>(&r);
        int last = 0;
        auto missing = reinterpret_cast<const uint32_t*>(base + t.missing);
        for (auto f = t.fields; f->name; ++f) {
            const void* at = base + f->offset;
            int64_t v;
            // Enough for the header and any number. Texts and nested values ask for more room
            // themselves.
            p = Room(p, kSlack);
            auto head = [&](int wire) {
                int d = f->id - last;
                last = f->id;
                // Distances from 1 to 15 fit into the header: field 5 after field 3 with type 8
                // gives 0x28. Others, also negative ones, need the whole id.
                if (unsigned(d - 1) < 15)
                    *p++ = char(d << 4 | wire);
                else {
                    *p++ = char(wire);
                    Varint(p, Zig(f->id));
                }
            };
            // Zero is written only if the field isn't marked as missing; other values are written
            // regardless of the mark. v must be set before the call.
            auto keep = [&] {
                auto i = f - t.fields;
                return v || !(missing[i >> 5] >> (i & 31) & 1);
            };
            switch (f->kind) {
            case Kind::Boolean:
                v = *static_cast<const bool*>(at);
                if (keep()) head(v ? 1 : 2);
                continue;
            case Kind::I8:
                v = *static_cast<const int8_t*>(at);
                if (keep()) {
                    head(3);
                    *p++ = char(v);
                }
                continue;
            case Kind::Double:
                // Compares the bits, so -0.0 counts as a value and is written.
                std::memcpy(&v, at, 8);
                if (keep()) {
                    head(7);
                    std::memcpy(p, at, 8);
                    p += 8;
                }
                continue;
            case Kind::String:
                // Empty strings, lists and maps are left out like absent records, so the reader
                // can't tell empty from missing.
                if (auto& s = *static_cast<const std::string*>(at); !s.empty()) {
                    head(8);
                    p = Text(p, s);
                }
                continue;
            case Kind::Record:
                if (auto c = static_cast<const Ref<Record>*>(at)->get()) {
                    head(12);
                    p = Fields(p, *c, *f->record, depth + 1);
                }
                continue;
            case Kind::List:
                if (auto l = *static_cast<ListBody* const*>(at); l && l->size) {
                    head(9);
                    p = Items(p, *l, *f, depth);
                }
                continue;
            case Kind::Map:
                if (auto m = *static_cast<MapBody* const*>(at); m && m->keys->size) {
                    head(11);
                    p = Entries(p, *m, *f, depth);
                }
                continue;
            case Kind::I16: v = *static_cast<const int16_t*>(at); break;
            case Kind::I64:
            case Kind::DateTime: v = *static_cast<const int64_t*>(at); break;
            default: v = *static_cast<const int32_t*>(at);
            }
            if (keep()) {
                head(f->head & 15);
                Varint(p, Zig(v));
            }
        }
        p = Room(p, kSlack);
        *p++ = 0;
        return p;
    }

    // Gives the wire type of elements and keys, for which a field's head has no room. The table is
    // indexed by Kind, so the two must change together.
    static int Wire(Kind k) {
        constexpr uint8_t w[] = {0, 1, 3, 4, 5, 6, 7, 8, 5, 6, 12};
        return w[int(k)];
    }

    char* Item(char* p, const ListBody& l, uint32_t i, const RecordType* type, int depth) {
        const void* at = l.data + size_t(i) * l.stride;
        p = Room(p, kSlack);
        switch (l.item) {
        case Kind::Record:
            if (auto r = static_cast<const Ref<Record>*>(at)->get()) return Fields(p, *r, *type, depth + 1);
            // The number of elements has already been written, so leaving one out would garble
            // everything after it.
            throw FormatError("absent record in a list");
        case Kind::String: return Text(p, *static_cast<const std::string*>(at));
        case Kind::I8: *p++ = *static_cast<const char*>(at); return p;
        case Kind::I16: Varint(p, Zig(*static_cast<const int16_t*>(at))); return p;
        case Kind::I64: Varint(p, Zig(*static_cast<const int64_t*>(at))); return p;
        default: Varint(p, Zig(*static_cast<const int32_t*>(at))); return p;
        }
    }

    char* Items(char* p, const ListBody& l, const Field& f, int depth) {
        // 15 itself needs the long form, as it marks it. Three records start with 0x3C.
        if (l.size < 15)
            *p++ = char(l.size << 4 | Wire(f.item));
        else {
            *p++ = char(0xF0 | Wire(f.item));
            Varint(p, l.size);
        }
        for (uint32_t i = 0; i < l.size; ++i) p = Item(p, l, i, f.record, depth);
        return p;
    }

    // Must not be called for an empty map, which has no type byte. Keys and values with the same
    // index belong together.
    char* Entries(char* p, const MapBody& m, const Field& f, int depth) {
        Varint(p, m.keys->size);
        *p++ = char(Wire(f.key) << 4 | Wire(f.item));
        for (uint32_t i = 0; i < m.keys->size; ++i) {
            p = Item(p, *m.keys, i, nullptr, depth);
            p = Item(p, *m.values, i, f.record, depth);
        }
        return p;
    }
};
}

bool Decode(std::string_view& data, Record& r) {
    thread_local std::string copy; // with kSlack zeros behind it
    // Reserved for both parts, so that appending the zeros doesn't allocate again. The copy is
    // kept per thread for the same reason.
    copy.reserve(data.size() + kSlack);
    copy.assign(data);
    copy.append(kSlack, '\0');
    auto b = reinterpret_cast<Pos>(copy.data());
    // The budget is 1 MiB plus 64 bytes per byte of data: 1,112,576 for a message of 1000 bytes.
    Pos p = Reader{b + data.size(), (size_t(1) << 20) + data.size() * 64}.Fields(b, r, r.type(), 1);
    // Moves past the record, so the caller can decode what follows. After a failure the data stays
    // as it was.
    if (p) data.remove_prefix(p - b);
    return p;
}

std::string Encode(const Record& r) {
    thread_local std::string buffer(1024, '\0');
    char* p = Writer{buffer}.Fields(buffer.data(), r, r.type(), 1);
    // The buffer keeps its size for the next call. Its address is taken again because writing may
    // have moved it.
    return buffer.substr(0, p - buffer.data());
}
