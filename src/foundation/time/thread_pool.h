#pragma once
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

using ThreadHandler = std::function<void()>;

// Runs a handler on its own thread, once or periodically. The handler must catch its own exceptions and must not access
// the game's objects. It passes its results to the main thread with LooperManager.
class ThreadPool {
public:
    static std::unique_ptr<ThreadPool> CreateThread(ThreadHandler handler);
    // `periodic`: milliseconds between two calls of the handler, at least 1.
    static std::unique_ptr<ThreadPool> CreatePeriodicThread(ThreadHandler handler, int periodic);
    void Destroy(); // waits until a running handler has ended
    ~ThreadPool() { Destroy(); }

private:
    std::mutex sync;
    std::condition_variable_any stopped;
    std::jthread thread;
};
