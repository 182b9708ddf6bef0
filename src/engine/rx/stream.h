// Streams of values. The code in stream.cpp works on `const void*`. These templates only cast, so they compile fast.
//   town->coins.Subscribe(this, [this](int v) { label->text = ToText(v); });      // ends with this component
// A subscription ends with its owner: a component (`this`, or WhileOn() to end when it becomes inactive), a scene
// object, anything else with an Own(), or a Bag. If the owner is nullptr, dispose the returned Ref to end it.
#pragma once
#include "engine/object/date_time.h"
#include "engine/object/disposable.h"
#include <exception>
#include <optional>

struct Unit {}; // a value that only reports that something has happened

namespace rx {
using Sub = Ref<Disposable>;
using Error = std::exception_ptr;
struct RawObserver final : Obj {
    Action<const void*> next;
    Action<Error> error;
    Action<> done;
    Sub up;
    const char* name = "stream"; // for logging its exceptions, which reach neither the other observers nor the sender
    bool ended = false;
    void Next(const void* v);
    void Fail(Error e);
    void Complete();
    // Ends without notifying anybody, and returns the source. Clears the closures, because they hold the next observer,
    // which holds this one.
    Sub Drop();
};
using Out = Ref<RawObserver>;
using Source = Fn<Sub(Out)>;
using Copy = Ref<Obj> (*)(const void*);
using Peek = const void* (*)(const Obj*); // reads a value that Copy boxed for later
template<class T> struct Box final : Obj {
    T v;
    explicit Box(const T& v) : v(v) {}
};

Sub Connect(const Source& s, Out o);
Source Take(Source s, int n);
Source Skip(Source s, int n);
Source TakeUntil(Source s, Source stop);
Source TakeWhile(Source s, Fn<bool(const void*)> f);
Source Repeat(Source s);
Source Sample(Source s, Source tick, Copy c, Peek p);
Source Switch(Source s, Fn<Source(const void*)> f);
Source Merge(std::vector<Source> s);
Source Concat(std::vector<Source> s);
Source Catch(Source s, Action<Error> f);
Source Delay(Source s, float sec, Copy c, Peek p);
Source OncePerFrame(Source s, Copy c, Peek p);
Source Filter(Source s, Fn<bool(const void*)> f);
Source Map(Source s, Fn<void(const void*, const Out&)> f);
}

template<class T> struct Observer { // feeds a stream, for example from a routine
    rx::Out out;
    void OnNext(const T& v) const { out->Next(&v); }
    void OnError(rx::Error e) const { out->Fail(std::move(e)); }
    void OnCompleted() const { out->Complete(); }
    bool Cancelled() const { return out->ended; }
};

template<class T> class Stream {
public:
    Stream() = default; // ends immediately, without a value
    explicit Stream(rx::Source s) : s_(std::move(s)) {}
    const rx::Source& Raw() const { return s_; }
    // Starts a routine for each subscription, to feed it. Disposing of the subscription stops the routine:
    //   Stream<bool>::FromRoutine(this, [SELF](Observer<bool> out) { return Dance(out); })
    template<class Owner, class F> static Stream FromRoutine(Owner* owner, F start) {
        return Create([owner = Ptr<Owner>(owner), start](Observer<T> out) -> rx::Sub {
            auto run = owner->StartRoutine(start(out));
            return OnDispose([run] {
                if (run) run->Stop();
            });
        });
    }
    static Stream Create(Fn<rx::Sub(Observer<T>)> f) {
        return Stream([f](rx::Out o) { return f(Observer<T>{o}); });
    }

    template<class Owner>
    rx::Sub Subscribe(
        Owner owner, Action<const T&> next, Action<rx::Error> error = nullptr, Action<> done = nullptr) const {
        if constexpr (std::is_pointer_v<Owner>)
            if (!owner) ThrowNull("owner of a subscription");
        auto o = New<rx::RawObserver>();
        if (next) o->next = [next](const void* v) { next(*static_cast<const T*>(v)); };
        o->error = std::move(error);
        o->done = std::move(done);
        if constexpr (requires { owner->TypeName(); }) o->name = owner->TypeName();
        auto s = rx::Connect(s_, o);
        if constexpr (requires { owner->Own(s); })
            owner->Own(s);
        else if constexpr (requires { owner->Add(s); }) // a Bag
            owner->Add(s);
        else
            static_assert(
                std::is_null_pointer_v<Owner>, "this owner would never end the subscription: it has no Own()");
        return s;
    }
    template<class F> Stream Where(F f) const {
        return Stream(rx::Filter(s_, [f](const void* v) { return bool(f(*static_cast<const T*>(v))); }));
    }
    template<class F> auto Select(F f) const {
        using U = std::remove_cvref_t<decltype(f(std::declval<const T&>()))>;
        return Stream<U>(rx::Map(s_, [f](const void* v, const rx::Out& o) {
            U u = f(*static_cast<const T*>(v));
            o->Next(&u);
        }));
    }
    Stream OnlyTrue() const {
        return Where([](const T& v) { return bool(v); });
    }
    Stream DistinctUntilChanged() const { // drops a value equal to the one before it
        return Stream([s = s_](rx::Out o) {
            auto last = New<rx::Box<Ref<rx::Box<T>>>>(nullptr);
            return rx::Filter(s, [last](const void* v) {
                auto& t = *static_cast<const T*>(v);
                if (last->v && last->v->v == t) return false;
                last->v = New<rx::Box<T>>(t);
                return true;
            })(o);
        });
    }
    Stream Take(int n) const { return Stream(rx::Take(s_, n)); }
    Stream First() const { return Take(1); }
    Stream Skip(int n) const { return Stream(rx::Skip(s_, n)); }
    template<class U> Stream TakeUntil(const Stream<U>& stop) const { return Stream(rx::TakeUntil(s_, stop.Raw())); }
    template<class F> Stream TakeWhile(F f) const { // ends before the first value for which `f` is false
        return Stream(rx::TakeWhile(s_, [f](const void* v) { return bool(f(*static_cast<const T*>(v))); }));
    }
    // Whenever the stream ends, subscribes to it again, no later than the next frame.
    Stream Repeat() const { return Stream(rx::Repeat(s_)); }
    // Follows the stream that `f` returns for the latest value:
    //   phase.Switch([SELF](Phase) { return model->changed.AsStream(); })
    template<class F> auto Switch(F f) const {
        using Inner = decltype(f(std::declval<const T&>()));
        return Inner(rx::Switch(s_, [f](const void* v) { return f(*static_cast<const T*>(v)).Raw(); }));
    }
    // Emits the latest values of both streams as soon as both have one, and then whenever one of them emits.
    template<class U> Stream<std::pair<T, U>> CombineLatest(const Stream<U>& o) const {
        return Stream<std::pair<T, U>>::Create([a = *this, b = o](Observer<std::pair<T, U>> out) -> rx::Sub {
            struct Last : Obj {
                std::optional<T> a;
                std::optional<U> b;
                int open = 2;
            };
            auto last = New<Last>();
            auto both = New<Bag>();
            auto tell = [=] {
                if (last->a && last->b) out.OnNext({*last->a, *last->b});
            };
            auto done = [=] {
                if (--last->open == 0) out.OnCompleted();
            };
            auto fail = [=](rx::Error e) { out.OnError(e); };
            a.Subscribe(both, [=](const T& v) { last->a = v, tell(); }, fail, done);
            b.Subscribe(both, [=](const U& v) { last->b = v, tell(); }, fail, done);
            return both;
        });
    }
    Stream Merge(const Stream& o) const { return Stream(rx::Merge({s_, o.s_})); }
    Stream Concat(const Stream& o) const { return Stream(rx::Concat({s_, o.s_})); }
    Stream Catch(Action<rx::Error> f) const { return Stream(rx::Catch(s_, std::move(f))); }
    Stream Delay(float sec) const { return Stream(rx::Delay(s_, sec, &Boxed, &Unboxed)); }
    Stream OncePerFrame() const { // emits only the newest value, no later than the next frame
        return Stream(rx::OncePerFrame(s_, &Boxed, &Unboxed));
    }
    // Emits, at each tick, the latest value since the previous tick, if there is one.
    template<class U> Stream Sample(const Stream<U>& tick) const {
        return Stream(rx::Sample(s_, tick.Raw(), &Boxed, &Unboxed));
    }

private:
    static Ref<Obj> Boxed(const void* v) { return New<rx::Box<T>>(*static_cast<const T*>(v)); }
    static const void* Unboxed(const Obj* o) { return &static_cast<const rx::Box<T>*>(o)->v; }
    rx::Source s_;
};
template<class T> Stream<T> MergeAll(std::vector<Stream<T>> v) {
    std::vector<rx::Source> s;
    for (auto& x : v) s.push_back(x.Raw());
    return Stream<T>(rx::Merge(std::move(s)));
}
template<class T> Stream<T> ConcatAll(std::vector<Stream<T>> v) {
    std::vector<rx::Source> s;
    for (auto& x : v) s.push_back(x.Raw());
    return Stream<T>(rx::Concat(std::move(s)));
}

Stream<int> EveryFrame();        // frame numbers
Stream<int> Timer(float sec);    // one value after `sec` seconds of game time
Stream<int> Timer(DateTime due); // one value at `due`, by the Scheduler's clock; immediately if `due` has passed
Stream<int> Interval(float sec); // 0, 1, 2 ... one every `sec` seconds of game time
