// Shared lists and maps for records. A List or Map is a handle: copies share the same elements. If it is null, it
// converts to false, and using it throws NullReference. An empty list isn't null: New<List<int32_t>>() creates one.
//   for (auto& item : shop->RoadShopItemList) item->Price *= 2;
//   for (auto [id, row] : table->Records) ...
#pragma once
#include "engine/object/obj.h"
#include <cstring>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>

enum class Kind : uint8_t { Stop, Boolean, I8, I16, I32, I64, Double, String, Float, DateTime, Record, List, Map };
template<class T>
constexpr Kind ItemKind = sizeof(T) == 1   ? Kind::I8
                          : sizeof(T) == 2 ? Kind::I16
                          : sizeof(T) == 4 ? Kind::I32
                                           : Kind::I64;
template<> inline constexpr Kind ItemKind<std::string> = Kind::String;
template<class T> inline constexpr Kind ItemKind<Ref<T>> = Kind::Record;

// The part of a list that doesn't depend on the type of its elements. The codec also uses it.
struct ListBody {
    uint32_t refs = 1, size = 0, capacity = 0;
    Kind item;
    uint8_t stride;
    uint16_t within; // how many elements fit into the memory after this body
    char* data = nullptr;

    static size_t SizeOf(Kind item);
    static ListBody* New(Kind item, size_t room = 0);
    void Release() {
        if (--refs == 0) Free();
    }
    void Free();
    void Reserve(size_t n);
    void Destroy(uint32_t from); // destroys the elements from `from` to the end
    void Pop() { Destroy(size - 1); }
    void Erase(size_t i);
    void* NextSlot() { // returns memory for the next element: construct it, then ++size
        if (size == capacity) Reserve(size + 1);
        return data + size_t(size) * stride;
    }
    void* AddEmpty();         // appends an empty element
    void* At(size_t i) const; // throws out_of_range

private:
    char* Within() { return reinterpret_cast<char*>(this + 1); }
    void FreeData();
};

// A reference-counted handle, which may be null.
template<class Body> class Shared {
public:
    Shared() = default;
    explicit Shared(Body* adopted) noexcept : b_(adopted) {}
    Shared(const Shared& o) noexcept : b_(o.b_) {
        if (b_) ++b_->refs;
    }
    Shared(Shared&& o) noexcept : b_(std::exchange(o.b_, nullptr)) {}
    Shared& operator=(Shared o) noexcept {
        std::swap(b_, o.b_);
        return *this;
    }
    ~Shared() {
        if (b_) b_->Release();
    }

    explicit operator bool() const noexcept { return b_; }
    friend bool operator==(const Shared& a, const Shared& b) noexcept { return a.b_ == b.b_; } // the same object

protected:
    Body* b_ = nullptr;
};

template<class T> class List : public Shared<ListBody> {
public:
    using value_type = T;
    using iterator = T*;
    List() = default;
    List(std::nullptr_t) {}
    List(std::initializer_list<T> items) : Shared(ListBody::New(ItemKind<T>)) {
        reserve(items.size());
        for (auto& i : items) push_back(i);
    }
    static List Empty() { return List(std::initializer_list<T>()); }
    friend bool operator==(const List& a, std::nullptr_t) noexcept { return !a; }

    size_t size() const { return Body().size; }
    bool empty() const { return Body().size == 0; }
    T* begin() const { return reinterpret_cast<T*>(Body().data); }
    T* end() const { return begin() + b_->size; }
    T& operator[](size_t i) const {
        if (i >= Body().size) [[unlikely]]
            throw std::out_of_range("List index out of range");
        return begin()[i];
    }
    T& front() const { return (*this)[0]; }
    T& back() const { return (*this)[size() - 1]; }

    void reserve(size_t n) const { Body().Reserve(n); }
    void push_back(T v) const {
        new (Body().NextSlot()) T(std::move(v));
        ++b_->size;
    }
    void insert(const T* at, T v) const {
        size_t i = at - begin();
        push_back(std::move(v));
        for (T* p = end() - 1; p != begin() + i; --p) std::swap(p[0], p[-1]);
    }
    T* erase(T* at) const {
        Body().Erase(at - begin());
        return at;
    }
    void pop_back() const {
        back().~T();
        --b_->size;
    }
    void clear() const { Body().Destroy(0); }
    template<class F> friend size_t erase_if(const List& l, F drop) {
        size_t n = l.size();
        T* to = l.begin();
        for (T& x : l)
            if (!drop(x)) {
                if (to != &x) *to = std::move(x);
                ++to;
            }
        while (l.end() != to) l.pop_back();
        return n - l.size();
    }

private:
    ListBody& Body() const {
        if (!b_) [[unlikely]]
            ThrowNull(detail::NameOf<List>());
        return *b_;
    }
};

template<class T> size_t Count(const List<T>& l) { return l ? l.size() : 0; } // 0 if the list is null

// Keys and values in insertion order, with a hash index over the keys.
struct MapBody {
    uint32_t refs = 1;
    uint32_t slots = 0; // size of the index, a power of two
    ListBody* keys;
    ListBody* values;
    uint32_t* index = nullptr; // indexed by a key's hash: the key's position + 1, or 0 if free

    static MapBody* New(Kind key, Kind value);
    void Release() {
        if (--refs == 0) Free();
    }
    void Free();
    size_t Find(int32_t key) const; // the key's position; keys->size: not found
    size_t Find(std::string_view key) const;
    // Call this after appending a key and its value to the lists: adds them to the index. If the key already exists, or
    // no free slot is found in `longestSearch` steps, removes them from the lists and returns false.
    bool IndexLast(uint32_t longestSearch = ~0u);
    void Erase(size_t i);
    void Reserve(size_t n);

private:
    void Rebuild(size_t slots, uint32_t count);
    template<class K> bool Link(uint32_t i, uint32_t longestSearch);
    bool Link(uint32_t i, uint32_t longestSearch = ~0u);
};

template<class K, class V> class Map : public Shared<MapBody> {
    using Key = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;

public:
    using key_type = K;
    using mapped_type = V;
    struct Entry {
        const K& first;
        V& second;
        Entry* operator->() { return this; }
    };
    struct iterator {
        const K* k;
        V* v;
        Entry operator*() const { return {*k, *v}; }
        Entry operator->() const { return {*k, *v}; }
        iterator& operator++() {
            ++k;
            ++v;
            return *this;
        }
        bool operator==(const iterator& o) const { return k == o.k; }
    };
    Map() = default;
    Map(std::nullptr_t) {}
    explicit Map(const Shared& untyped) : Shared(untyped) {} // `untyped` must have been created with the same K and V
    static Map Empty() {
        Map m;
        m.b_ = MapBody::New(ItemKind<K>, ItemKind<V>);
        return m;
    }

    friend bool operator==(const Map& a, std::nullptr_t) noexcept { return !a; }

    size_t size() const { return Body().keys->size; }
    bool empty() const { return size() == 0; }
    iterator begin() const { return At(0); }
    iterator end() const { return At(size()); }
    iterator find(const Key& k) const { return At(Position(k)); }
    bool contains(const Key& k) const { return Position(k) != size(); }
    const V& operator[](const Key& k) const { // never inserts: `m[k] = v` doesn't compile, use insert_or_assign
        size_t i = Position(k);
        if (i == size()) [[unlikely]]
            throw std::out_of_range("the Map doesn't contain this key");
        return *At(i).v;
    }
    void insert_or_assign(K k, V v) const {
        if (size_t i = Position(k); i != size()) {
            *At(i).v = std::move(v);
            return;
        }
        new (b_->keys->NextSlot()) K(std::move(k));
        ++b_->keys->size;
        new (b_->values->NextSlot()) V(std::move(v));
        ++b_->values->size;
        b_->IndexLast();
    }
    bool erase(const Key& k) const {
        size_t i = Position(k);
        if (i == size()) return false;
        b_->Erase(i);
        return true;
    }

private:
    MapBody& Body() const {
        if (!b_) [[unlikely]]
            ThrowNull(detail::NameOf<Map>());
        return *b_;
    }
    size_t Position(const Key& k) const {
        if constexpr (std::is_same_v<K, std::string>)
            return Body().Find(k);
        else
            return Body().Find(int32_t(k));
    }
    iterator At(size_t i) const {
        return {reinterpret_cast<const K*>(Body().keys->data) + i, reinterpret_cast<V*>(b_->values->data) + i};
    }
};

template<class H>
    requires requires { H::Empty(); }
H New() {
    return H::Empty();
}
