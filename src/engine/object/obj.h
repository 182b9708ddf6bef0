// The two kinds of pointers to an Obj:
//   Ref<T>  owns it (reference-counted). For data records, what routines wait for, and owners captured by callbacks.
//   Ptr<T>  watches it (checked, trivially copyable, 16 bytes). For scene objects, components and back references.
// Both are false when empty; a Ptr also becomes false when its object is destroyed. Then `->` throws NullReference.
// Both can be declared, copied and destroyed while T is only forward-declared.
#pragma once
#include <cstddef>
#include <cstdint>
#include <exception>
#include <new>
#include <type_traits>
#include <typeinfo>
#include <utility>

class NullReference : public std::exception {
public:
    explicit NullReference(const char* type) : type(type) {}
    const char* what() const noexcept override;
    const char* type; // contains the type of the pointer that was null, such as "Ptr<RoadShopSlot>"
    void* calls[5]{}; // return addresses, innermost first: in ThrowNull, in operator->, in the code that used it ...
};
[[noreturn, gnu::cold, gnu::noinline]] void ThrowNull(const char* type);

class Obj;
namespace detail {
extern uint32_t* g_gen; // the generation of each slot; a Ptr with an earlier one is dead
uint32_t TakeSlot();    // main thread only, like everything in this file
void DropSlot(uint32_t slot);
void AbortStillHeld(const char* type);
void FreeRetired() noexcept; // called at the end of the frame
template<class T> const char* NameOf() { return __PRETTY_FUNCTION__; }
}

struct ByNew {};
// Base class of everything that Ref and Ptr can point to. The reference count starts at 1 and New adopts it. So
// Ref(this) and [SELF] are safe in a constructor, and a Ref never deletes an Obj that is a static variable or a member
// of another object.
class Obj {
public:
    static void* operator new(size_t) = delete; // use New<T>(...)
    static void* operator new(size_t n, ByNew) { return ::operator new(n); }
    static void* operator new(size_t, void* at) { return at; }
    static void operator delete(void* p, ByNew) { ::operator delete(p); }
    static void operator delete(void* p) { ::operator delete(p); }
#ifdef NDEBUG
    Obj() = default;
    Obj(const Obj&) noexcept {} // a copy is a new object with its own count
#else
    Obj() noexcept { ++live; }
    Obj(const Obj&) noexcept { ++live; }
    static inline int64_t live = 0; // number of existing objects; a test must leave it as it was
#endif
    Obj& operator=(const Obj&) noexcept { return *this; }
    virtual ~Obj() {
#ifndef NDEBUG
        --live;
        if (refs_ > 1) detail::AbortStillHeld(typeid(*this).name()); // a Ref still points to a static or member object
#endif
        if (slot_) detail::DropSlot(slot_);
    }

    void AddRef() const noexcept { ++refs_; }
    void DropRef() const noexcept {
        if (--refs_ == 0) const_cast<Obj*>(this)->Abandon();
    }
    uint32_t Refs() const noexcept { return refs_; }
    uint32_t WatchSlot() const {
        if (!slot_) slot_ = dead_ ? 0 : detail::TakeSlot();
        return slot_;
    }
    bool Dead() const noexcept { return dead_; }

protected:
    void Kill() { // makes every Ptr to this object false
        dead_ = true;
        if (slot_) {
            detail::DropSlot(slot_);
            slot_ = 0;
        }
    }

private:
    // Called when the last Ref is gone. Not inline, otherwise g++ would give false warnings about the destructor.
    void Abandon() noexcept;
    mutable uint32_t refs_ = 1;
    mutable uint32_t slot_ : 31 = 0;
    uint32_t dead_ : 1 = 0;
};

template<class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template<class U>
        requires std::is_convertible_v<U*, T*>
    Ref(U* p) : p_(p), o_(p) {
        if (o_) o_->AddRef();
    }
    template<class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& r) : p_(r.p_), o_(r.o_) {
        if (o_) o_->AddRef();
    }
    Ref(const Ref& r) noexcept : p_(r.p_), o_(r.o_) {
        if (o_) o_->AddRef();
    }
    Ref(Ref&& r) noexcept : p_(r.p_), o_(r.o_) {
        r.p_ = nullptr;
        r.o_ = nullptr;
    }
    Ref& operator=(Ref r) noexcept {
        std::swap(p_, r.p_);
        std::swap(o_, r.o_);
        return *this;
    }
    ~Ref() {
        if (o_) o_->DropRef();
    }

    T* operator->() const {
        if (!p_) [[unlikely]]
            ThrowNull(detail::NameOf<Ref>());
        return p_;
    }
    auto& operator*() const {
        if (!p_) [[unlikely]]
            ThrowNull(detail::NameOf<Ref>());
        return *p_;
    }
    static Ref Adopt(T* p) {
        Ref r;
        r.p_ = p;
        r.o_ = p;
        return r;
    }
    T* get() const noexcept { return p_; }
    explicit operator bool() const noexcept { return p_; }
    friend bool operator==(const Ref& a, const Ref& b) noexcept { return a.p_ == b.p_; }
    friend bool operator==(const Ref& a, std::nullptr_t) noexcept { return !a.p_; }

private:
    template<class> friend class Ref;
    template<class U, class V> friend Ref<U> As(const Ref<V>&);
    T* p_ = nullptr;
    const Obj* o_ = nullptr;
};

template<class T> class Ptr {
public:
    constexpr Ptr() = default;
    constexpr Ptr(std::nullptr_t) {}
    template<class U>
        requires std::is_convertible_v<U*, T*>
    Ptr(U* p) {
        if (p) Set(p, p);
    }
    template<class U>
        requires std::is_convertible_v<U*, T*>
    Ptr(const Ref<U>& r) : Ptr(r.get()) {}
    template<class U>
        requires std::is_convertible_v<U*, T*>
    Ptr(const Ptr<U>& r) : p_(r.alive() ? static_cast<T*>(r.p_) : nullptr), slot_(r.slot_), gen_(r.gen_) {}

    // Returns a Ptr to `p`, an interface that the object `o` implements.
    static Ptr Of(T* p, const Obj* o) {
        Ptr r;
        if (p) r.Set(p, o);
        return r;
    }

    bool alive() const noexcept { return detail::g_gen[slot_] == gen_; }
    T* operator->() const {
        if (!alive()) [[unlikely]]
            ThrowNull(detail::NameOf<Ptr>());
        return p_;
    }
    auto& operator*() const {
        if (!alive()) [[unlikely]]
            ThrowNull(detail::NameOf<Ptr>());
        return *p_;
    }
    T* get() const noexcept { return alive() ? p_ : nullptr; }
    explicit operator bool() const noexcept { return alive(); }
    friend bool operator==(const Ptr& a, const Ptr& b) noexcept { return a.get() == b.get(); }
    friend bool operator==(const Ptr& a, std::nullptr_t) noexcept { return !a.alive(); }

private:
    template<class> friend class Ptr;
    void Set(T* p, const Obj* o) {
        slot_ = o->WatchSlot();
        gen_ = slot_ ? detail::g_gen[slot_] : 0;
        p_ = p;
    }
    T* p_ = nullptr;
    uint32_t slot_ = 0, gen_ = 0;
};

template<class T> Ref(T*) -> Ref<T>; // for Ref(this) and Ptr(this)
template<class T> Ptr(T*) -> Ptr<T>;

template<class T, class... A> Ref<T> New(A&&... a) { return Ref<T>::Adopt(new (ByNew{}) T(std::forward<A>(a)...)); }

template<class T, class U> Ref<T> As(const Ref<U>& r) { // null if the object has a different type
    Ref<T> out;
    out.p_ = dynamic_cast<T*>(r.get());
    if (out.p_) {
        out.o_ = r.o_;
        out.o_->AddRef();
    }
    return out;
}
template<class T, class U> Ptr<T> As(const Ptr<U>& r) {
    return Ptr<T>::Of(dynamic_cast<T*>(r.get()), dynamic_cast<const Obj*>(r.get()));
}

// Returns the value of a map's entry, or an empty value if there is none: At(items, slotNo)
template<class M> typename M::mapped_type At(const M& m, const typename M::key_type& k) {
    auto it = m.find(k);
    return it == m.end() ? typename M::mapped_type() : it->second;
}

// Capture list for every stored lambda that uses `this`. Keeps the owner's memory valid, but doesn't prevent Destroy().
//   button->onClick = [SELF] { OnClickClose(); };
#define SELF this, self_ = ::Ref<const ::Obj>(this)
