#include "protocol/describe.h"
#include <algorithm>
#include <cstdlib>

// ---- pool: free lists by size in steps of 16 bytes; memory is reused, never given back
#ifdef __SANITIZE_ADDRESS__
void* PoolGet(size_t n) { return std::malloc(n); }

void PoolPut(void* p, size_t) noexcept { std::free(p); }
#else
namespace {
constexpr size_t kLargest = 4096, kSlab = 1 << 16;

struct Pool {
    void* free[kLargest / 16 + 1];
    char *at, *end;
};

constinit thread_local Pool pool{};

[[gnu::noinline]] void* Fresh(size_t n) {
    if (size_t(pool.end - pool.at) < n) {
        if (!(pool.at = static_cast<char*>(std::malloc(kSlab)))) throw std::bad_alloc();
        pool.end = pool.at + kSlab;
    }
    return std::exchange(pool.at, pool.at + n);
}
}

void* PoolGet(size_t n) {
    if (n > kLargest) return ::operator new(n);
    size_t c = (n + 15) / 16;
    void* p = pool.free[c];
    if (!p) return Fresh(c * 16);
    std::memcpy(&pool.free[c], p, sizeof p);
    return p;
}

void PoolPut(void* p, size_t n) noexcept {
    if (n > kLargest) return ::operator delete(p);
    size_t c = (n + 15) / 16;
    std::memcpy(p, &pool.free[c], sizeof p);
    pool.free[c] = p;
}
#endif

// ---- lists
ListBody* ListBody::New(Kind item) {
    auto b = new (PoolGet(sizeof(ListBody))) ListBody{.item = item, .stride = 0};
    b->stride = item == Kind::String   ? sizeof(std::string)
                : item == Kind::Record ? sizeof(Ref<Obj>)
                : item == Kind::I64    ? 8
                : item == Kind::I16    ? 2
                : item == Kind::I8     ? 1
                                       : 4;
    return b;
}

void ListBody::Clear() {
    if (item == Kind::String)
        for (auto s = reinterpret_cast<std::string*>(data), e = s + size; s != e; ++s) s->~basic_string();
    else if (item == Kind::Record)
        for (auto r = reinterpret_cast<Ref<Obj>*>(data), e = r + size; r != e; ++r) r->~Ref();
    size = 0;
}

void ListBody::Pop() {
    uint32_t n = size - 1;
    size = 1;
    data += size_t(n) * stride;
    Clear();
    data -= size_t(n) * stride;
    size = n;
}

void ListBody::Free() {
    Clear();
    if (data) PoolPut(data, size_t(capacity) * stride);
    PoolPut(this, sizeof *this);
}

void ListBody::Reserve(size_t n) {
    if (n <= capacity) return;
    n = capacity ? std::max<size_t>(n, capacity * 2) : n;
    auto d = static_cast<char*>(PoolGet(n * stride));
    if (item == Kind::String)
        for (uint32_t i = 0; i < size; ++i) {
            auto s = reinterpret_cast<std::string*>(data) + i;
            new (d + i * sizeof *s) std::string(std::move(*s));
            s->~basic_string();
        }
    else if (size)
        std::memcpy(d, data, size_t(size) * stride); // a Ref may be moved as bytes
    if (data) PoolPut(data, size_t(capacity) * stride);
    data = d;
    capacity = uint32_t(n);
}

// ---- maps
MapBody* MapBody::New(Kind key, Kind value) {
    return new (PoolGet(sizeof(MapBody))) MapBody{.keys = ListBody::New(key), .values = ListBody::New(value)};
}

void MapBody::Free() {
    keys->Release();
    values->Release();
    if (index) PoolPut(index, (size_t(mask) + 1) * 4);
    PoolPut(this, sizeof *this);
}

static uint32_t Hash(int32_t k) { return uint32_t(k) * 2654435769u >> 7; }

static uint32_t Hash(std::string_view k) { return uint32_t(std::hash<std::string_view>()(k)); }

template<class K> static size_t Look(const MapBody& m, const auto& key) {
    if (m.index)
        for (uint32_t h = Hash(key); uint32_t i = m.index[h & m.mask]; ++h)
            if (reinterpret_cast<K*>(m.keys->data)[i - 1] == key) return i - 1;
    return m.keys->size;
}

size_t MapBody::Find(int32_t key) const { return Look<int32_t>(*this, key); }

size_t MapBody::Find(std::string_view key) const { return Look<std::string>(*this, key); }

bool MapBody::LastKeyIsNew() const {
    uint32_t n = keys->size - 1;
    return (keys->item == Kind::String ? Find(reinterpret_cast<std::string*>(keys->data)[n])
                                       : Find(reinterpret_cast<int32_t*>(keys->data)[n])) > n;
}

void MapBody::Link(uint32_t i) {
    uint32_t h = keys->item == Kind::String ? Hash(reinterpret_cast<std::string*>(keys->data)[i])
                                            : Hash(reinterpret_cast<int32_t*>(keys->data)[i]);
    while (index[h & mask]) ++h;
    index[h & mask] = i + 1;
}

void MapBody::Rebuild(size_t n) {
    if (index) PoolPut(index, (size_t(mask) + 1) * 4);
    uint32_t cap = 8;
    while (cap < n * 2) cap *= 2;
    index = static_cast<uint32_t*>(PoolGet(cap * 4));
    std::memset(index, 0, cap * 4);
    mask = cap - 1;
    for (uint32_t i = 0; i < keys->size; ++i) Link(i);
}

void MapBody::Added() {
    if (!index || keys->size * 2 > mask + 1)
        Rebuild(keys->size * 2);
    else
        Link(keys->size - 1);
}

void MapBody::Erase(size_t i) {
    for (auto l : {keys, values}) { // order is kept: the rest moves up
        char* at = l->data + i * l->stride;
        char save[sizeof(std::string)];
        if (l->item == Kind::String) {
            auto s = reinterpret_cast<std::string*>(at);
            std::rotate(s, s + 1, reinterpret_cast<std::string*>(l->data) + l->size);
            (reinterpret_cast<std::string*>(l->data) + l->size - 1)->~basic_string();
        } else {
            std::memcpy(save, at, l->stride);
            std::memmove(at, at + l->stride, (l->size - i - 1) * l->stride);
            if (l->item == Kind::Record) reinterpret_cast<Ref<Obj>*>(save)->~Ref();
        }
        --l->size;
    }
    Rebuild(keys->size);
}

// ---- names
const Field* RecordType::Find(std::string_view s) const {
    for (auto f = fields; f->name; ++f)
        if (s == f->name) return f;
    return nullptr;
}

Ref<Record> RecordType::New() const { return Ref<Record>::Adopt(make()); }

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

static std::string ValueText(const void* at, Kind kind, const Field& f) {
    switch (kind) {
    case Kind::Boolean: return *static_cast<const bool*>(at) ? "true" : "false";
    case Kind::I8: return std::to_string(*static_cast<const int8_t*>(at));
    case Kind::I16: return std::to_string(*static_cast<const int16_t*>(at));
    case Kind::I32:
        return f.names ? f.names->Name(*static_cast<const int32_t*>(at))
                       : std::to_string(*static_cast<const int32_t*>(at));
    case Kind::I64:
    case Kind::DateTime: return std::to_string(*static_cast<const int64_t*>(at));
    case Kind::Float: return std::to_string(*static_cast<const float*>(at));
    case Kind::Double: return std::to_string(*static_cast<const double*>(at));
    case Kind::String: return '"' + *static_cast<const std::string*>(at) + '"';
    case Kind::Record: {
        auto r = static_cast<const Ref<Record>*>(at)->get();
        return r ? Text(*r) : "absent";
    }
    case Kind::List: {
        auto l = *static_cast<ListBody* const*>(at);
        if (!l) return "absent";
        std::string s = "[";
        for (uint32_t i = 0; i < l->size; ++i) s += (i ? ", " : "") + ValueText(l->data + i * l->stride, f.item, f);
        return s + "]";
    }
    case Kind::Map: {
        auto m = *static_cast<MapBody* const*>(at);
        if (!m) return "absent";
        std::string s = "{";
        Field plain{};
        for (uint32_t i = 0; i < m->keys->size; ++i)
            s += (i ? ", " : "") + ValueText(m->keys->data + i * m->keys->stride, f.key, plain) + ": " +
                 ValueText(m->values->data + i * m->values->stride, f.item, f);
        return s + "}";
    }
    case Kind::Stop: break;
    }
    return "";
}

std::string Text(const Record& r) {
    std::string s = "{";
    for (auto f = r.type().fields; f->name; ++f)
        s += (s.size() > 1 ? ", " : "") + std::string(f->name) + ": " + ValueText(r.at(*f), f->kind, *f);
    return s + "}";
}
