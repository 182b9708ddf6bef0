// The interface of an agent's state. Only AgentManager enters, updates and leaves states.
#pragma once
#include "engine/object/obj.h"
#include "scripting/dialog/event_bits.h"
#include <string>

class EventBase;

struct INTAgentState : Obj {
    virtual std::string GroupID() const { return ""; }
    virtual std::string ID() const = 0;
    virtual int32_t Level() const { return 0; }                         // the state's depth in the stack
    virtual EventBits WaitEventMask() const { return EventBits::None; } // the kinds of events that OnCatch receives
    virtual void OnCatch(Ref<EventBase> /*eventData*/) {}
    virtual void OnEnter() {}
    virtual void OnLeave() {}
    virtual void OnUpdate() {}
};
