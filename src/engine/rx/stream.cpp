/*
 * Passes untyped values through chains of observers. An operator such as Map returns a source, a
 * function that runs once per subscription: it wraps the observer it is given in a child and
 * connects that child upstream, so subscribing travels towards the origin and values travel back.
 * Connect stores the upstream subscription in the observer, so ending one link also releases the
 * links above it. RawSubject is an origin that hands each value to a list of observers.
 */
#include "engine/rx/stream.h"
#include "engine/object/guard.h"
#include "engine/rx/main_thread.h"
#include "engine/rx/subject.h"

namespace rx {
void RawObserver::Next(const void* v) {
    if (!ended && next) Guard(name, [&] { next(v); });
}

// Sets `ended` first, so a handler that causes another Fail or Complete has no effect. The handler
// is moved out before Drop clears it, and the source is released last. Without a handler the error
// is rethrown inside Guard, under this observer's name.
void RawObserver::Fail(Error e) {
    if (std::exchange(ended, true)) return;
    auto f = std::exchange(error, nullptr);
    auto source = Drop();
    Guard(name, [&] { f ? f(e) : std::rethrow_exception(e); });
    if (source) source->Dispose();
}

void RawObserver::Complete() {
    if (std::exchange(ended, true)) return;
    auto f = std::exchange(done, nullptr);
    auto source = Drop();
    Guard(name, [&] { Call(f); });
    if (source) source->Dispose();
}

Sub RawObserver::Drop() {
    ended = true;
    next = nullptr;
    error = nullptr;
    done = nullptr;
    return std::exchange(up, nullptr);
}

namespace {
// Disposing goes through Drop, so the observer's `done` isn't called; operators that count ended
// streams must allow for that.
struct Subscription final : Disposable {
    explicit Subscription(Out o) : out(std::move(o)) {}

    void Dispose() override {
        if (auto source = out->Drop()) source->Dispose();
    }

    bool IsOver() const override { return out->ended; }

    Out out;
};
}

Sub Connect(const Source& s, Out o) {
    if (!s) o->Complete();
    Sub up = s ? s(o) : nullptr;
    // The source may have ended `o` while it was being connected, when there was no `up` to
    // dispose yet. Take(1) on a source that emits at once does this, so the new subscription is
    // disposed here instead of being stored.
    if (!o->ended)
        o->up = std::move(up);
    else if (up)
        up->Dispose();
    return New<Subscription>(o);
}

static Out Child(const Out& o, Action<const void*> next) { // an observer that passes errors and the end on to `o`
    auto c = New<RawObserver>();
    c->next = std::move(next);
    c->error = [o](Error e) { o->Fail(e); };
    c->done = [o] { o->Complete(); };
    return c;
}

static Out Relay(const Out& o) {
    return Child(o, [o](const void* v) { o->Next(v); });
}

Source Filter(Source s, Fn<bool(const void*)> f) {
    return [=](Out o) {
        return Connect(s, Child(o, [=](const void* v) {
            if (f(v)) o->Next(v);
        }));
    };
}

Source Map(Source s, Fn<void(const void*, const Out&)> f) {
    return [=](Out o) { return Connect(s, Child(o, [=](const void* v) { f(v, o); })); };
}

Source Take(Source s, int n) {
    if (n <= 0) return nullptr; // ends immediately
    return [=](Out o) {
        return Connect(s, Child(o, [o, left = n](const void* v) mutable {
            if (left-- <= 0) return;
            o->Next(v);
            if (left == 0) o->Complete();
        }));
    };
}

// The count lives in a closure made for each subscription, so every subscriber skips its own first
// values. With n = 2 and the values 5, 6, 7, `left` goes 2, 1, 0 and 7 is the first to pass.
Source Skip(Source s, int n) {
    return [=](Out o) {
        return Connect(s, Child(o, [o, left = n](const void* v) mutable {
            if (left > 0)
                --left;
            else
                o->Next(v);
        }));
    };
}

// `stop` is connected first, so if it emits at once, `s` is never started. If `stop` ends or fails
// without a value, `o` simply goes on, because `end` has no handlers for that.
Source TakeUntil(Source s, Source stop) {
    return [=](Out o) -> Sub {
        auto both = New<Bag>();
        auto end = New<RawObserver>();
        end->next = [o](const void*) { o->Complete(); };
        both->Add(Connect(stop, end));
        if (!o->ended) both->Add(Connect(s, Relay(o)));
        return both;
    };
}

Source TakeWhile(Source s, Fn<bool(const void*)> f) {
    return [=](Out o) {
        return Connect(s, Child(o, [=](const void* v) {
            if (f(v))
                o->Next(v);
            else
                o->Complete();
        }));
    };
}

// Reconnects through a timer instead of directly, so a source that ends at once gives one round
// per frame and not an endless recursion. `now` holds either the current subscription or that
// timer.
static void ConnectAgain(const Source& s, const Out& o, const Ref<Single>& now) {
    auto c = Relay(o);
    c->done = [=] { now->Set(MainThread::After(0, [=] { ConnectAgain(s, o, now); })); };
    auto sub = Connect(s, c);
    if (!c->ended) now->Set(sub); // if it has ended, the next round is already scheduled
}

Source Repeat(Source s) {
    return [=](Out o) {
        auto now = New<Single>();
        ConnectAgain(s, o, now);
        return now;
    };
}

Source Sample(Source s, Source tick, Copy copy, Peek peek) {
    return [=](Out o) -> Sub {
        auto last = New<Box<Ref<Obj>>>(nullptr);
        auto both = New<Bag>();
        // The value must be copied, because the pointer is only good during the call. Emptying the
        // box at each tick keeps an old value from being emitted twice. The end of either stream
        // ends `o`.
        both->Add(Connect(s, Child(o, [=](const void* v) { last->v = copy(v); })));
        both->Add(Connect(tick, Child(o, [=](const void*) {
            if (auto v = std::exchange(last->v, nullptr)) o->Next(peek(v.get()));
        })));
        return both;
    };
}

Source Switch(Source s, Fn<Source(const void*)> pick) {
    return [=](Out o) -> Sub {
        auto now = New<Single>();
        auto both = New<Bag>();
        auto open = New<Box<int>>(1); // how many streams are open: the outer one, and later an inner one
        auto end = [=] {
            if (--open->v == 0) o->Complete();
        };
        auto outer = Child(o, [=](const void* v) {
            now->Set(nullptr);
            // Set to 2, not incremented, because a replaced inner stream never reports its end. If
            // the outer stream then ends, the count is 1, and the end of the inner one makes it 0
            // and completes `o`.
            open->v = 2;
            auto inner = Relay(o);
            inner->done = end;
            auto sub = Connect(pick(v), inner);
            if (!inner->ended) now->Set(sub);
        });
        outer->done = end;
        both->Add(now);
        both->Add(Connect(s, outer));
        return both;
    };
}

Source Merge(std::vector<Source> all) {
    return [all](Out o) -> Sub {
        auto subs = New<Bag>();
        // Starts at the full number, so a source that ends while the others are still unconnected
        // can't complete `o` early: of three, it only takes the count to 2.
        auto left = New<Box<size_t>>(all.size());
        if (all.empty()) o->Complete();
        for (auto& s : all) {
            auto c = Relay(o);
            c->done = [=] {
                if (--left->v == 0) o->Complete();
            };
            subs->Add(Connect(s, c));
            // A source that fails while it is being connected ends `o`, and the remaining ones
            // aren't started.
            if (o->ended) break;
        }
        return subs;
    };
}

static void ConnectNext(const std::vector<Source>& all, size_t at, const Out& o, const Ref<Single>& now) {
    if (at == all.size()) return o->Complete();
    auto c = Relay(o);
    c->done = [=] { ConnectNext(all, at + 1, o, now); };
    auto sub = Connect(all[at], c);
    if (!c->ended) now->Set(sub); // if it has ended, the next stream is already connected
}

Source Concat(std::vector<Source> all) {
    return [all](Out o) {
        auto now = New<Single>();
        ConnectNext(all, 0, o, now);
        return now;
    };
}

Source Catch(Source s, Action<Error> f) {
    return [=](Out o) {
        auto c = Relay(o);
        c->error = [=](Error e) {
            f(e);
            o->Complete();
        };
        return Connect(s, c);
    };
}

// Returns an observer that reports the end only after `sec`, because the values before it are delayed as well.
static Out WithDelayedEnd(const Out& o, float sec, Action<const void*> next) {
    auto c = Child(o, std::move(next));
    // Errors aren't delayed: they reach `o` at once, and values still waiting are then ignored. An
    // end that comes in the same frame as a value is due at the same time, but its timer was
    // started later, so it runs after the value.
    c->done = [=] { MainThread::After(sec, [o] { o->Complete(); }); };
    return c;
}

Source Delay(Source s, float sec, Copy copy, Peek peek) {
    return [=](Out o) {
        return Connect(s, WithDelayedEnd(o, sec, [=](const void* v) {
            MainThread::After(sec, [=, box = copy(v)] { o->Next(peek(box.get())); });
        }));
    };
}

Source OncePerFrame(Source s, Copy copy, Peek peek) {
    return [=](Out o) {
        auto waiting = New<Box<Ref<Obj>>>(nullptr);
        return Connect(s, WithDelayedEnd(o, 0, [=](const void* v) {
            // A box that was already full means that a timer is pending, so the new value only
            // replaces the old one: 1, 2, 3 in one frame emit just 3. The timer empties the box
            // before it calls Next, so a value that arrives during that call starts a new timer.
            if (std::exchange(waiting->v, copy(v))) return;
            MainThread::After(0, [=] { o->Next(peek(std::exchange(waiting->v, nullptr).get())); });
        }));
    };
}

RawSubject::~RawSubject() { // ends all observers, without notifying them
    for (auto& o : std::exchange(outs, {})) o->Drop();
}

Sub RawSubject::Add(Out o) {
    if (ended) {
        o->Complete();
        return nullptr;
    }
    outs.push_back(o);
    // Holds only a Ptr, so a subscription doesn't keep the subject alive and may be disposed after
    // it.
    return OnDispose([me = Ptr<RawSubject>(this), id = o.get()] {
        if (me) std::erase_if(me->outs, [&](Out& x) { return x.get() == id; });
    });
}

// Observers may subscribe or unsubscribe during the call, so it walks a copy of the list; new ones
// miss this value. With a single observer, a counted reference is enough and saves copying the
// vector.
void RawSubject::Next(const void* v) {
    NestedCall nested;
    Ref<RawSubject> keep(this);
    if (outs.size() == 1)
        Out(outs[0])->Next(v);
    else
        for (auto& o : std::vector(outs)) o->Next(v);
}

// `ended` is set before the observers are told, so one that subscribes again from its handler is
// completed by Add and not stored.
void RawSubject::Fail(Error e) {
    ended = true;
    for (auto& o : std::exchange(outs, {})) o->Fail(e);
}

void RawSubject::Complete() {
    ended = true;
    for (auto& o : std::exchange(outs, {})) o->Complete();
}
}
