// Routines are functions that run across several frames. They yield what they need to wait for, but the waiting is done
// by a Running, which StartRoutine creates. JobHelper::Run steps a routine to its end and ignores what it yields.
//   Routine RoadShop::Sell(int slotNo) { Send(slotNo); while (!hasResponse) YIELD(); YIELD(FadeOut()); }
// The compiler rejects dangerous routines: lambdas, and any with a reference, string_view or raw-pointer parameter.
#pragma once
#include "engine/object/obj.h"
#include <coroutine>
#include <string_view>

struct Yield;
class Running;

class [[nodiscard]] Routine { // a call alone runs nothing: write StartRoutine(Blink()); or YIELD(Blink());
public:
    struct promise_type;
    Routine() = default;
    Routine(std::nullptr_t) {}
    Routine(const Routine& o) noexcept;
    Routine(Routine&& o) noexcept : h_(o.h_) { o.h_ = nullptr; }
    Routine& operator=(Routine o) noexcept {
        std::swap(h_, o.h_);
        return *this;
    }
    ~Routine();

    bool Step();                  // runs to the next co_yield; false when it has ended; rethrows its exceptions
    const Yield& Current() const; // the value of the last co_yield
    bool Done() const;
    explicit operator bool() const noexcept { return h_ != nullptr; }
    friend bool operator==(const Routine& a, const Routine& b) noexcept { return a.h_ == b.h_; }

private:
    friend struct promise_type;
    friend class Running;
    explicit Routine(std::coroutine_handle<promise_type> h);
    std::coroutine_handle<promise_type> h_;
};

// Something that a routine can wait for. Begin is called each time a routine yields it. The time between
// SetPaused(true) and SetPaused(false) isn't counted.
struct Wait : Obj {
    virtual void Begin() {}
    virtual bool Done() = 0;
    virtual void SetPaused(bool /*on*/) {}
};

struct Yield { // what a routine yields: nothing (until the next frame), a Wait, or another routine
    Ref<Wait> wait;
    Routine nested;
    Yield(std::nullptr_t = nullptr) {}
    Yield(Routine r) : nested(std::move(r)) {}
    Yield(Ptr<Running> r); // r: from StartRoutine; waits until that routine ends or is stopped
    template<class U>
        requires std::is_convertible_v<U*, Wait*>
    Yield(Ref<U> w) : wait(std::move(w)) {}
    explicit operator bool() const { return wait || nested; }
};

// Always yield with this: YIELD(); YIELD(WaitForSeconds(2)); YIELD(WaitUntil([SELF] { return done; })); YIELD(Other());
// g++ 12 destroys lambdas, aggregates and ?: temporaries twice if they are inside a co_yield expression. Here they are
// destroyed before the coroutine suspends.
#define YIELD(...)                                                                                                     \
    do {                                                                                                               \
        ::Yield yield_{__VA_ARGS__};                                                                                   \
        co_yield yield_;                                                                                               \
    } while (0)

void* AllocFrame(size_t n);
void FreeFrame(void* p, size_t n) noexcept;

struct Routine::promise_type {
    uint32_t refs = 0;
    bool running = false;
    Yield current;
    Routine caller;      // the routine that yielded this one
    Ref<const Obj> self; // the object whose member function this is; keeps its memory valid

    template<class... A> explicit promise_type(A&... a) { KeepFirst(a...); }
    promise_type() = default;
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() noexcept {}
    void unhandled_exception() { throw; }
    std::suspend_always yield_value(Yield& y) {
        current = std::move(y);
        return {};
    }
    void await_transform(auto&&) = delete; // no co_await, so that any code can step a routine

    static void* operator new(size_t n) { return AllocFrame(n); }
    static void operator delete(void* p, size_t n) noexcept { FreeFrame(p, n); }

private:
    void KeepFirst() {}
    template<class F, class... R> void KeepFirst(F& f, R&...) {
        if constexpr (requires { sizeof(F); })
            if constexpr (std::is_base_of_v<Obj, F>) self = Ref<const Obj>(&f);
    }
};

namespace detail {
template<class T>
struct BadParam : std::bool_constant<std::is_reference_v<T> || std::is_pointer_v<T> ||
                                     std::is_same_v<std::remove_cv_t<T>, std::string_view>> {};
// A member function's first parameter is its object, as a C&. That reference is safe, because the promise keeps the
// object's memory valid.
template<class T> struct BadFirst : BadParam<T> {};
template<class T> struct BadFirst<T&> {
    static constexpr bool value = [] {
        if constexpr (requires { sizeof(T); })
            return !std::is_base_of_v<Obj, std::remove_cv_t<T>>;
        else
            return true; // a closure is incomplete inside its own body
    }();
};
template<class... A> struct CheckParams : std::true_type {};
template<class F, class... A>
struct CheckParams<F, A...> : std::bool_constant<!BadFirst<F>::value && !(BadParam<A>::value || ...)> {};
}
template<class... A> struct std::coroutine_traits<Routine, A...> {
    static_assert(detail::CheckParams<A...>::value, "Routine parameters must be values (std::string, Ref<T>, Ptr<T>); "
                                                    "a routine is a named function, never a lambda");
    using promise_type = Routine::promise_type;
};

inline Routine::Routine(std::coroutine_handle<promise_type> h) : h_(h) { ++h_.promise().refs; }
inline Routine::Routine(const Routine& o) noexcept : h_(o.h_) {
    if (h_) ++h_.promise().refs;
}
inline Routine::~Routine() {
    if (h_ && --h_.promise().refs == 0) h_.destroy();
}
