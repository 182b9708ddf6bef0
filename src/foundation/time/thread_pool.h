#pragma once
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

using ThreadHandler = std::function<void()>;

// Runs a handler on a thread of its own, once or again and again. It catches its own failures, and touches nothing of the
// game: what it finds out, it hands over with LooperManager.
class ThreadPool {
public:
    static std::unique_ptr<ThreadPool> CreateThread(ThreadHandler handler);
    // `periodic`: milliseconds, at least 1.
    static std::unique_ptr<ThreadPool> CreatePeriodicThread(ThreadHandler handler, int periodic);
    void Destroy(); // a run under way ends first
    ~ThreadPool() { Destroy(); }

private:
    std::mutex sync;
    std::condition_variable_any stopped;
    std::jthread thread;
};
