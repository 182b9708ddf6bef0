/*
 * Starts a thread that runs a handler once or repeatedly, and ends it by requesting a stop and
 * joining.
 */
#include "foundation/time/thread_pool.h"
#include <algorithm>

std::unique_ptr<ThreadPool> ThreadPool::CreateThread(ThreadHandler handler) {
    auto pool = std::make_unique<ThreadPool>();
    // An empty handler leaves the pool without a thread, which Destroy accepts.
    if (handler) pool->thread = std::jthread(std::move(handler));
    return pool;
}

std::unique_ptr<ThreadPool> ThreadPool::CreatePeriodicThread(ThreadHandler handler, int periodic) {
    auto pool = std::make_unique<ThreadPool>();
    if (!handler) return pool;
    auto wait = [p = pool.get(), pause = std::chrono::milliseconds(std::max(periodic, 1))](std::stop_token stop) {
        std::unique_lock lock(p->sync);
        // The predicate is constantly false, so spurious wake-ups don't shorten the pause, but a
        // stop request ends it at once. The first call also comes after a pause.
        p->stopped.wait_for(lock, stop, pause, [] { return false; });
        return !stop.stop_requested();
    };
    pool->thread = std::jthread([=](std::stop_token stop) {
        while (wait(stop)) handler();
    });
    return pool;
}

void ThreadPool::Destroy() {
    thread.request_stop();
    if (thread.joinable()) thread.join();
}
