// Streams of values. The machinery (stream.cpp) works on `const void*`; these templates only cast, so they compile fast.
//   town->coins.Subscribe(this, [this](int v) { label->text = ToText(v); });      // ends with this component
// A subscription always names its owner: a component (Ptr), a Bag, or nullptr (kept by the returned Ref).
#pragma once
#include "engine/object/disposable.h"
#include <exception>

struct Unit {}; // a value that tells only that something happened

namespace rx {
using Sub = Ref<Disposable>;
using Error = std::exception_ptr;
struct RawObserver final : Obj {
    Action<const void*> next;
    Action<Error> error;
    Action<> done;
    Sub up;
    bool ended = false;
    void Next(const void* v) {
        if (!ended && next) next(v);
    }
    void Fail(Error e);
    void Complete();
};
using Out = Ref<RawObserver>;
using Source = Fn<Sub(Out)>;
using Copy = Ref<Obj> (*)(const void*);
using Peek = const void* (*)(const Obj*); // boxes a value that must wait
template<class T> struct Box final : Obj {
    T v;
    explicit Box(const T& v) : v(v) {}
};

Sub Connect(const Source& s, Out o);
Source Take(Source s, int n);
Source Skip(Source s, int n);
Source TakeUntil(Source s, Source stop);
Source Merge(std::vector<Source> s);
Source Concat(std::vector<Source> s);
Source Catch(Source s, Action<Error> f);
Source Delay(Source s, float sec, Copy c, Peek p);
Source Throttle(Source s, float sec, Copy c, Peek p);
Source OnMain(Source s, Copy c, Peek p);
Source Filter(Source s, Fn<bool(const void*)> f);
Source Map(Source s, Fn<void(const void*, const Out&)> f);
}

template<class T> struct Observer { // what a routine that feeds a stream is given
    rx::Out out;
    void OnNext(const T& v) const { out->Next(&v); }
    void OnError(rx::Error e) const { out->Fail(std::move(e)); }
    void OnCompleted() const { out->Complete(); }
    bool Cancelled() const { return out->ended; }
};

template<class T> class Stream {
public:
    Stream() = default;
    explicit Stream(rx::Source s) : s_(std::move(s)) {}
    const rx::Source& Raw() const { return s_; }
    static Stream Create(Fn<rx::Sub(Observer<T>)> f) {
        return Stream([f](rx::Out o) { return f(Observer<T>{o}); });
    }

    rx::Sub Subscribe(
        std::nullptr_t, Action<const T&> next, Action<rx::Error> error = nullptr, Action<> done = nullptr) const {
        auto o = New<rx::RawObserver>();
        if (next) o->next = [next](const void* v) { next(*static_cast<const T*>(v)); };
        o->error = std::move(error);
        o->done = std::move(done);
        return rx::Connect(s_, o);
    }
    template<class Owner>
    rx::Sub Subscribe(
        Owner* owner, Action<const T&> next, Action<rx::Error> error = nullptr, Action<> done = nullptr) const {
        auto s = Subscribe(nullptr, std::move(next), std::move(error), std::move(done));
        owner->Own(s);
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
    Stream Distinct() const { // drops a value equal to the one before it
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
    Stream Merge(const Stream& o) const { return Stream(rx::Merge({s_, o.s_})); }
    Stream Concat(const Stream& o) const { return Stream(rx::Concat({s_, o.s_})); }
    Stream Catch(Action<rx::Error> f) const { return Stream(rx::Catch(s_, std::move(f))); }
    Stream Delay(float sec) const { return Stream(rx::Delay(s_, sec, &Boxed, &Unboxed)); }
    Stream Throttle(float sec) const { return Stream(rx::Throttle(s_, sec, &Boxed, &Unboxed)); }
    Stream OncePerFrame() const { return Throttle(0); } // the last value, at the next frame's start
    Stream OnMain() const { return Stream(rx::OnMain(s_, &Boxed, &Unboxed)); }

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

Stream<int> EveryFrame();     // frame numbers
Stream<int> Timer(float sec); // one value after sec of game time
