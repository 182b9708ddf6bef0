/*
 * Queues work for the main thread and builds the time-based streams on it. Functions from other
 * threads wait in `posted` under a lock, while timers sit in a map without one, sorted by due
 * time. Run takes the posted functions first, then the timers that are due, and then emits the
 * frame number. Timer and Interval are thin layers over After, so they advance only when Run is
 * called.
 */
#include "engine/rx/main_thread.h"
#include "engine/object/guard.h"
#include "engine/object/per_game.h"
#include "engine/rx/subject.h"
#include "engine/time/scheduler.h"
#include "engine/time/time.h"
#include <map>
#include <mutex>
#include <thread>

namespace {
// `at` may be used only while `queued` is true. Code that takes the entry out of the map must
// clear the flag, or Dispose would erase a dead iterator.
struct Later final : Disposable {
    Action<> f;
    std::multimap<double, Ref<Later>>::iterator at;
    bool queued = true;

    void Dispose() override;

    bool IsOver() const override { return !f; }
};

std::multimap<double, Ref<Later>> laters; // keyed by the time at which they are due
std::vector<Fn<void()>> posted;
std::mutex postedLock;
const std::thread::id mainThread = std::this_thread::get_id(); // the thread that starts the program

void Later::Dispose() {
    f = nullptr;
    if (std::exchange(queued, false)) laters.erase(at);
}

struct FrameStream final : Obj {
    Subject<int> numbers;
};

PerGame<FrameStream> frames;
}

Stream<int> EveryFrame() { return frames->numbers.AsStream(); }

Stream<int> Timer(float sec) {
    return Stream<int>([sec](rx::Out o) -> rx::Sub {
        return MainThread::After(sec, [o] {
            int v = 0;
            o->Next(&v);
            o->Complete();
        });
    });
}

bool MainThread::IsCurrent() { return std::this_thread::get_id() == mainThread; }

Stream<int> Timer(DateTime due) {
    return Stream<int>::Create([due](Observer<int> out) -> rx::Sub {
        auto fire = [out] {
            out.OnNext(0);
            out.OnCompleted();
        };
        auto clock = Scheduler::Current();
        if (due > clock->Now()) return clock->Schedule(due - clock->Now(), fire);
        fire();
        return nullptr;
    });
}

// Counts from the planned time, not the actual one, so delays don't add up: with 0.5 seconds from
// 10, a call at 10.52 still plans 11.0. The next timer is set before the value goes out, so an
// observer that unsubscribes on this value also ends that timer.
static void Tick(const Observer<int>& out, const Ref<Single>& next, double due, float sec, int count) {
    next->Set(MainThread::After(float(due - Time::now), [=] {
        Tick(out, next, due + sec, sec, count + 1);
        out.OnNext(count);
    }));
}

Stream<int> Interval(float sec) {
    return Stream<int>::Create([sec](Observer<int> out) {
        auto next = New<Single>();
        Tick(out, next, Time::now + sec, sec, 0);
        return next;
    });
}

void MainThread::Post(Fn<void()> f) {
    std::lock_guard l(postedLock);
    posted.push_back(std::move(f));
}

Ref<Disposable> MainThread::After(float sec, Action<> f) {
    auto later = New<Later>();
    later->f = std::move(f);
    // Timers with an equal due time run in the order they were started, because a multimap inserts
    // behind equal keys.
    later->at = laters.emplace(Time::now + sec, later);
    return later;
}

static void RunDueTimers() {
    std::vector<Ref<Later>> due; // only these run now; timers that they start wait for the next frame
    while (!laters.empty() && laters.begin()->first <= Time::now) {
        due.push_back(laters.begin()->second);
        due.back()->queued = false;
        laters.erase(laters.begin());
    }
    // Taking the function out at the last moment lets an earlier timer in this pass dispose a
    // later one, which is then skipped.
    for (auto& l : due)
        if (auto f = std::exchange(l->f, nullptr)) Guard("timer", f);
}

// The functions run after the lock is released, so they can call Post themselves; what they post
// waits for the next Run.
static std::vector<Fn<void()>> TakePosted() {
    std::lock_guard l(postedLock);
    return std::exchange(posted, {});
}

void MainThread::Run() {
    for (auto& f : TakePosted()) Guard("posted", f);
    RunDueTimers();
    if (frames) Guard("every frame", [] { frames->numbers.OnNext(Time::frame); });
}

void MainThread::Reset() {
    TakePosted(); // destroys the posted functions without holding the lock, because their destructors may post more
    for (auto& [at, later] : std::exchange(laters, {})) later->queued = false;
}
