// Callbacks. A Fn is a pointer to a reference-counted closure. Copies share the closure, and only copies compare equal.
// Captures may be move-only. Calling an empty Fn throws NullReference.
#pragma once
#include "engine/object/obj.h"

class FnBase {
public:
    explicit operator bool() const noexcept { return b_; }
    friend bool operator==(const FnBase& a, const FnBase& b) noexcept { return a.b_ == b.b_; }
    void Reset() noexcept {
        if (Body* b = std::exchange(b_, nullptr)) Drop(b);
    }
    static inline bool scanning = false; // true while a component type's callbacks and children are being located
protected:
    struct Body {
        uint32_t refs;
        void (*free)(Body*);
        void (*call)();
    };
    FnBase() noexcept {
        if (scanning) [[unlikely]]
            RegisterCallback(this);
    }
    explicit FnBase(Body* b) noexcept : b_(b) {}
    FnBase(const FnBase& o) noexcept : b_(o.b_) {
        if (b_) ++b_->refs;
    }
    FnBase(FnBase&& o) noexcept : b_(std::exchange(o.b_, nullptr)) {}
    FnBase& operator=(const FnBase& o) noexcept {
        if (o.b_) ++o.b_->refs;
        Body* b = std::exchange(b_, o.b_);
        if (b) Drop(b);
        return *this;
    }
    FnBase& operator=(FnBase&& o) noexcept {
        Body* b = std::exchange(b_, std::exchange(o.b_, nullptr));
        if (b) Drop(b);
        return *this;
    }
    ~FnBase() {
        if (b_) Drop(b_);
    }
    static void Drop(Body* b) noexcept {
        if (--b->refs == 0) b->free(b);
    }
    static void RegisterCallback(FnBase* at) noexcept;
    Body* b_ = nullptr;
};

template<class Sig> class Fn;
template<class R, class... A> class Fn<R(A...)> : public FnBase {
    template<class F> struct Held : Body {
        F f;
        explicit Held(F&& f) : Body{1, nullptr, nullptr}, f(std::move(f)) {}
    };
    using Thunk = R (*)(Body*, A...);

public:
    Fn() = default;
    Fn(std::nullptr_t) {}
    template<class F>
        requires(!std::is_base_of_v<FnBase, F> && requires(F& f, A... a) { f(static_cast<A&&>(a)...); })
    Fn(F f) : FnBase(nullptr) {
        auto* h = new Held<F>(std::move(f));
        h->free = [](Body* b) { delete static_cast<Held<F>*>(b); };
        Thunk t = [](Body* b, A... a) -> R {
            return static_cast<R>(static_cast<Held<F>*>(b)->f(static_cast<A&&>(a)...));
        };
        h->call = reinterpret_cast<void (*)()>(t);
        b_ = h;
    }
    R operator()(A... a) const {
        if (!b_) [[unlikely]]
            ThrowNull(detail::NameOf<Fn>());
        Fn keep(*this); // the callback may replace or clear the field that holds it
        return reinterpret_cast<Thunk>(keep.b_->call)(keep.b_, static_cast<A&&>(a)...);
    }
};
template<class... A> using Action = Fn<void(A...)>;

// Calls `f` if it is set.
template<class... A> void Call(const Action<A...>& f, std::type_identity_t<A>... a) {
    if (f) f(a...);
}
