#pragma once
#include "core/events/event_manager.h"

class WidgetBase;

// A conversation that is running or waiting for its turn. DialogManager starts it, updates it every frame, and stops it
// once it has quit.
class DialogBase : public Obj {
public:
    static constexpr int PriorityMandatory = 300, PriorityForced = 150;
    int Priority = 0; // its trigger's priority, which doesn't affect the order of dialogs

    void Quit() { quit = true; }
    bool CanQuit() const { return quit; }
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnStop() {}
    virtual bool OnMessage(Ref<EventBase>) { return false; } // true: the event was meant for this dialog
    virtual Ptr<WidgetBase> GetWidget() const { return nullptr; }

private:
    bool quit = false;
};
