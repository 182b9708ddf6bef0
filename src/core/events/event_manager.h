#pragma once
#include "core/events/event_types.h"
#include "engine/object/obj.h"
#include <any>
#include <deque>
#include <string>
#include <vector>

// A parameter of an event. A value has to be read with its exact type, an object with its class or a base class.
class EventArgument {
public:
    EventArgument() = default;
    template<class T> EventArgument(T v) : value(std::move(v)) {}
    template<class T> EventArgument(Ref<T> o) : value(Ref<Obj>(std::move(o))) {}
    template<class T> EventArgument(Ptr<T> o) : value(Ptr<Obj>(o)) {}
    EventArgument(const char* text) : value(std::string(text)) {}

    // Throws if the value is missing or has a different type. For a Ref or Ptr, returns null instead.
    template<class T> T Get() const { return Wanted<T>::From(value); }

private:
    template<class T> struct Wanted {
        static T From(const std::any& v) { return std::any_cast<T>(v); }
    };
    template<class T> struct Wanted<Ref<T>> {
        static Ref<T> From(const std::any& v) {
            auto* o = std::any_cast<Ref<Obj>>(&v);
            return o ? As<T>(*o) : nullptr;
        }
    };
    template<class T> struct Wanted<Ptr<T>> {
        static Ptr<T> From(const std::any& v) {
            auto* o = std::any_cast<Ptr<Obj>>(&v);
            return o ? As<T>(*o) : nullptr;
        }
    };
    std::any value;
};

// An event with up to five parameters. Its listeners have to know the parameters' types.
class EventBase : public Obj {
public:
    static constexpr size_t MaxParams = 5;

    EventBase(int32_t type, std::vector<EventArgument> params);
    int32_t MsgType() const { return mType; }
    size_t ParamCount() const { return params.size(); }
    template<class T> T GetParam(size_t index) const {
        return (index < params.size() ? params[index] : EventArgument()).Get<T>();
    }

private:
    const int32_t mType;
    std::vector<EventArgument> params;
};

// Events of the game's world and of its widgets. Their types are numbered separately, so they have their own classes.
class WorldEvent final : public EventBase {
public:
    WorldEvent(E_WORLD_EVENT type, std::vector<EventArgument> params) : EventBase(int32_t(type), std::move(params)) {}
    E_WORLD_EVENT Type() const { return E_WORLD_EVENT(MsgType()); }
};

class WidgetEvent final : public EventBase {
public:
    WidgetEvent(E_WIDGET_EVENT type, std::vector<EventArgument> params) : EventBase(int32_t(type), std::move(params)) {}
    E_WIDGET_EVENT Type() const { return E_WIDGET_EVENT(MsgType()); }
};

struct EventListener {
    virtual ~EventListener() = default;
    virtual bool OnMessage(Ref<EventBase> msg) = 0;
};

// A queue of events, and the listeners that it notifies. An event that a listener sends is delivered in the next
// Update, and any other event in the Update after that.
class EventManager {
public:
    template<class T> void AddEventListener(T* listener) { Add(Ptr<EventListener>::Of(listener, listener)); }
    void RemoveEventListener(EventListener* listener);
    void SendEvent(Ref<EventBase> msg) { written.push_back(std::move(msg)); }
    void Update();
    void Flush(); // delivers everything that has been sent
    void ClearEvents();
    void Release();
    size_t GetListenerCount() const;
    size_t GetQueuedEventCount() const { return written.size() + due.size(); }

private:
    void Add(Ptr<EventListener> listener);
    std::deque<Ref<EventBase>> written, due;
    std::vector<Ptr<EventListener>> listeners;
    int passes = 0; // how many Updates are running: several if a listener calls Flush
};
