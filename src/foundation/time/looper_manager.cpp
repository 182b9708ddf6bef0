/*
 * Posts the call to the main thread and, while more than one frame remains, posts again with the
 * count reduced: 3 takes three posts, while 0 and 1 take one.
 */
#include "foundation/time/looper_manager.h"
#include "engine/object/guard.h"
#include "engine/rx/main_thread.h"

void LooperManager::MainLooper(Action<> call, int number) {
    if (!call) return;
    MainThread::Post([call = std::move(call), number] {
        if (number > 1)
            MainLooper(call, number - 1);
        else
            Guard("LooperData is error stack ", call);
    });
}
