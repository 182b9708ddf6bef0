#include "engine/rx/main_thread.h"
#include "engine/object/guard.h"
#include "engine/object/per_game.h"
#include "engine/rx/subject.h"
#include "engine/time/time.h"
#include <algorithm>
#include <mutex>
#include <thread>

namespace {
struct Later {
    double at;
    Action<> f;
};

std::vector<Later> laters;
std::vector<Fn<void()>> posted;
std::mutex postedLock;
const std::thread::id mainThread = std::this_thread::get_id(); // the one that starts the program

struct FrameStream final : Obj {
    Subject<int> numbers;
};

PerGame<FrameStream> frames;
}

Stream<int> EveryFrame() { return frames->numbers.AsStream(); }

Stream<int> Timer(float sec) {
    return Stream<int>([sec](rx::Out o) -> rx::Sub {
        MainThread::After(sec, [o] {
            int v = 0;
            o->Next(&v);
            o->Complete();
        });
        return nullptr;
    });
}

bool MainThread::Here() { return std::this_thread::get_id() == mainThread; }

void MainThread::Post(Fn<void()> f) {
    std::lock_guard l(postedLock);
    posted.push_back(std::move(f));
}

void MainThread::After(float sec, Action<> f) { laters.push_back({Time::now + sec, std::move(f)}); }

void MainThread::Run() {
    std::vector<Fn<void()>> work;
    {
        std::lock_guard l(postedLock);
        work.swap(posted);
    }
    for (auto& f : work) Guard("posted", f);
    auto due = std::stable_partition(laters.begin(), laters.end(), [](auto& l) { return l.at > Time::now; });
    std::vector<Later> run(std::make_move_iterator(due), std::make_move_iterator(laters.end()));
    laters.erase(due, laters.end());
    for (auto& l : run) Guard("timer", l.f);
    if (frames) Guard("every frame", [] { frames->numbers.OnNext(Time::frame); });
}

void MainThread::Reset() {
    std::lock_guard l(postedLock);
    laters.clear();
    posted.clear();
}
