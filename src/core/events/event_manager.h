#pragma once
#include "core/events/event_types.h"
#include "engine/object/obj.h"
#include <any>
#include <deque>
#include <vector>

// One event with up to five values of any type. Those who listen know the types; asking for another one throws.
class EventBase : public Obj {
public:
    static constexpr size_t MaxParams = 5;

    EventBase(int32_t type, std::vector<std::any> params);
    int32_t MsgType() const { return mType; }
    size_t ParamCount() const { return params.size(); }
    const std::any& GetParam(size_t index) const; // empty when there is none
    template<class T> T Get(size_t index) const { return std::any_cast<T>(GetParam(index)); }

private:
    const int32_t mType;
    std::vector<std::any> params;
};

// World and widget events count their types apart: the class tells which it is.
class WorldEvent final : public EventBase {
public:
    WorldEvent(E_WORLD_EVENT type, std::vector<std::any> params) : EventBase(int32_t(type), std::move(params)) {}
    E_WORLD_EVENT Type() const { return E_WORLD_EVENT(MsgType()); }
};

class WidgetEvent final : public EventBase {
public:
    WidgetEvent(E_WIDGET_EVENT type, std::vector<std::any> params) : EventBase(int32_t(type), std::move(params)) {}
    E_WIDGET_EVENT Type() const { return E_WIDGET_EVENT(MsgType()); }
};

struct EventListener {
    virtual ~EventListener() = default;
    virtual bool OnMessage(Ref<EventBase> msg) = 0;
};

// A queue of events with its listeners. What is sent in one pass arrives in the next but one, or with a Flush.
class EventManager {
public:
    template<class T> void AddEventListener(T* listener) { Add(Ptr<EventListener>::Of(listener, listener)); }
    void RemoveEventListener(EventListener* listener);
    void SendEvent(Ref<EventBase> msg) { written.push_back(std::move(msg)); }
    void Update();
    void Flush();
    void ClearEvents();
    void Release();
    size_t GetListenerCount() const { return listeners.size(); }
    size_t GetQueuedEventCount() const { return written.size() + due.size(); }

private:
    void Add(Ptr<EventListener> listener);
    std::deque<Ref<EventBase>> written, due;
    std::vector<Ptr<EventListener>> listeners;
};
