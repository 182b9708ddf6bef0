/*
 * Implements the untyped storage behind lists and maps, with memory from a pool per thread. The
 * item kind decides whether elements need constructors and destructors or can be treated as plain
 * bytes. A map is two parallel lists, keys and values, plus a hash index that holds positions in
 * them, so both lists must change together and the index must follow. Blocks go back to the pool
 * with the size they were requested with, so the fields that give this size may change only after
 * the block is released.
 */
#include "protocol/list.h"
#include "protocol/pool.h"
#include <algorithm>
#include <bit>
#include <memory>

// Starts zeroed: no free blocks, and an empty slab, so the first request allocates one.
constinit thread_local Pool pool{};

// PoolGet passes multiples of kStep, which keeps the blocks aligned. The rest of a slab that is
// too short for `n` is given up.
void* Pool::TakeFromSlab(size_t n) {
    if (size_t(end - at) < n) {
        auto slab = static_cast<char*>(::operator new(kSlab));
        at = slab;
        end = slab + kSlab;
    }
    return std::exchange(at, at + n);
}

// ---- lists
size_t ListBody::SizeOf(Kind item) {
    switch (item) {
    case Kind::I8: return 1;
    case Kind::I16: return 2;
    case Kind::I64: return 8;
    case Kind::String: return sizeof(std::string);
    case Kind::Record: return sizeof(Ref<Obj>);
    // ItemKind classifies plain types by size, so a 4-byte element type arrives here as I32.
    default: return 4;
    }
}

// Allocates the body and `room` elements as one block: room for 10 I64 elements adds 80 bytes.
// With no room, `data` still points behind the body, but a capacity of 0 makes the first append
// reserve memory.
ListBody* ListBody::New(Kind item, size_t room) {
    size_t stride = SizeOf(item);
    if (room > UINT16_MAX) room = 0; // too large for `within`: the elements get memory of their own
    void* memory = PoolGet(sizeof(ListBody) + room * stride);
    auto body = new (memory) ListBody{.item = item, .stride = uint8_t(stride), .within = uint16_t(room)};
    body->capacity = uint32_t(room);
    body->data = body->Within();
    return body;
}

void* ListBody::AddEmpty() {
    void* at = NextSlot();
    if (item == Kind::String)
        new (at) std::string;
    else
        std::memset(at, 0, stride); // zeros are also a valid empty Ref
    // Counted only once it is constructed, so Destroy never meets raw memory.
    ++size;
    return at;
}

void* ListBody::At(size_t i) const {
    if (i >= size) throw std::out_of_range("List index out of range");
    return data + i * stride;
}

void ListBody::Destroy(uint32_t from) {
    if (item == Kind::String)
        std::destroy(reinterpret_cast<std::string*>(data) + from, reinterpret_cast<std::string*>(data) + size);
    else if (item == Kind::Record)
        std::destroy(reinterpret_cast<Ref<Obj>*>(data) + from, reinterpret_cast<Ref<Obj>*>(data) + size);
    size = from;
}

// Needs i < size. Rotating moves the element to the end, where Pop destroys it: erasing 1 from [a,
// b, c] gives [a, c, b], then [a, c].
void ListBody::Erase(size_t i) {
    auto toEnd = [&](auto* all) { std::rotate(all + i, all + i + 1, all + size); };
    if (item == Kind::String)
        toEnd(reinterpret_cast<std::string*>(data));
    else if (item == Kind::Record)
        toEnd(reinterpret_cast<Ref<Obj>*>(data));
    else
        std::memmove(data + i * stride, data + (i + 1) * stride, (size - i - 1) * stride);
    Pop();
}

void ListBody::FreeData() {
    // Elements stored behind the body are part of its block and are released with it.
    if (data != Within()) PoolPut(data, size_t(capacity) * stride);
}

void ListBody::Free() {
    Destroy(0);
    FreeData();
    // Uses `within`, not `capacity`, which changes when the elements move to a block of their own.
    PoolPut(this, sizeof *this + size_t(within) * stride);
}

void ListBody::Reserve(size_t n) {
    if (n <= capacity) return;
    // At least doubling keeps repeated appends cheap: at capacity 4, a request for 5 gives 8.
    // Growing invalidates pointers to elements.
    n = std::max<size_t>(n, capacity * 2);
    auto moved = static_cast<char*>(PoolGet(n * stride));
    // A string may point into itself, so it can't be moved as bytes.
    if (item == Kind::String) {
        auto texts = reinterpret_cast<std::string*>(data);
        std::uninitialized_move_n(texts, size, reinterpret_cast<std::string*>(moved));
        std::destroy_n(texts, size);
    } else
        std::memcpy(moved, data, size_t(size) * stride); // a Ref can be moved as bytes
    // Must come before the next two lines, because it needs the old address and capacity.
    FreeData();
    data = moved;
    capacity = uint32_t(n);
}

// ---- maps
MapBody* MapBody::New(Kind key, Kind value) {
    return new (PoolGet(sizeof(MapBody))) MapBody{.keys = ListBody::New(key), .values = ListBody::New(value)};
}

void MapBody::Free() {
    keys->Release();
    values->Release();
    if (index) PoolPut(index, size_t(slots) * sizeof *index);
    PoolPut(this, sizeof *this);
}

static uint32_t Hash(uint64_t key) { // spreads any regular series of keys evenly
    key *= 0x9E3779B97F4A7C15;
    key ^= key >> 32;
    return uint32_t(key * 0xD6E8FEB86659FD93 >> 32);
}

// Converting to uint32_t first avoids sign extension: -1 is hashed as 4294967295.
static uint32_t Hash(int32_t key) { return Hash(uint64_t(uint32_t(key))); }

static uint32_t Hash(std::string_view key) { return Hash(uint64_t(std::hash<std::string_view>()(key))); }

// Probes slot after slot, wrapping around with the mask, until it finds the key or a free slot.
// This ends because SlotsFor leaves at least half of the slots free.
template<class K> static size_t Look(const MapBody& map, const auto& key) {
    if (map.index)
        for (uint32_t slot = Hash(key); uint32_t i = map.index[slot & (map.slots - 1)]; ++slot)
            if (reinterpret_cast<const K*>(map.keys->data)[i - 1] == key) return i - 1;
    return map.keys->size;
}

size_t MapBody::Find(int32_t key) const { return Look<int32_t>(*this, key); }

size_t MapBody::Find(std::string_view key) const { return Look<std::string>(*this, key); }

template<class K> bool MapBody::Link(uint32_t i, uint32_t longestSearch) {
    auto all = reinterpret_cast<const K*>(keys->data);
    for (uint32_t slot = Hash(all[i]); longestSearch--; ++slot) {
        uint32_t& entry = index[slot & (slots - 1)];
        if (!entry) {
            entry = i + 1;
            return true;
        }
        // The key already exists at an earlier position.
        if (all[entry - 1] == all[i]) return false;
    }
    return false;
}

bool MapBody::Link(uint32_t i, uint32_t longestSearch) {
    // Keys that aren't strings are read as int32_t.
    return keys->item == Kind::String ? Link<std::string>(i, longestSearch) : Link<int32_t>(i, longestSearch);
}

// Indexes the first `count` keys, which must be distinct, since the results of Link are ignored.
// The old index is released before `slots` changes.
void MapBody::Rebuild(size_t newSlots, uint32_t count) {
    if (index) PoolPut(index, size_t(slots) * sizeof *index);
    slots = uint32_t(newSlots);
    index = static_cast<uint32_t*>(PoolGet(newSlots * sizeof *index));
    std::memset(index, 0, newSlots * sizeof *index);
    for (uint32_t i = 0; i < count; ++i) Link(i);
}

// At least twice the count, rounded up to a power of two: 4 entries need 8 slots, 5 need 16.
static size_t SlotsFor(size_t count) { return std::bit_ceil(std::max<size_t>(count * 2, 8)); }

void MapBody::Reserve(size_t n) {
    keys->Reserve(n);
    values->Reserve(n);
    if (SlotsFor(n) > slots) Rebuild(SlotsFor(n), keys->size);
}

bool MapBody::IndexLast(uint32_t longestSearch) {
    uint32_t last = keys->size - 1;
    // Leaves out the last key, so that the Link below can still detect a duplicate or too long a
    // search.
    if (SlotsFor(keys->size) > slots) Rebuild(SlotsFor(keys->size), last);
    if (Link(last, longestSearch)) return true;
    keys->Pop();
    values->Pop();
    return false;
}

void MapBody::Erase(size_t i) { // keeps the order by moving all later entries
    keys->Erase(i);
    values->Erase(i);
    // Later entries have moved down by one, so their positions in the index are outdated.
    Rebuild(slots, keys->size);
}
