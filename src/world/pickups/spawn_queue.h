#pragma once
#include "core/events/timer_manager.h"
#include "core/game/instance_id.h"

// Holds the data of objects that appear later, keyed by InstanceID. Passes the data on when the object is due, in
// server time.
template<class Data> class SpawnQueue final : public Obj {
public:
    explicit SpawnQueue(Action<Ref<Data>> whenDue) : onDue(std::move(whenDue)) {}

    void Add(Ref<Data> data, DateTime dueTime) { // replaces an entry with the same ID
        Remove(data->InstanceID);
        auto timer = TimerManager::Instance().RunAt(dueTime, [queue = Ptr(this), id = data->InstanceID] {
            if (queue) queue->onDue(queue->Remove(id));
        });
        waiting[data->InstanceID] = {data, timer};
    }

    Ref<Data> Remove(InstanceID id) { // null: the ID isn't in the queue
        auto entry = waiting.extract(id);
        if (!entry) return nullptr;
        if (entry.mapped().timer) entry.mapped().timer->Dispose();
        return entry.mapped().data;
    }

    void Clear() {
        while (!waiting.empty()) Remove(waiting.begin()->first);
    }

private:
    struct Entry {
        Ref<Data> data;
        Ref<JobTimer> timer; // null if no town was loaded when the entry was added
    };
    Action<Ref<Data>> onDue;
    std::map<InstanceID, Entry> waiting;
};
