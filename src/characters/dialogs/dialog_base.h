#pragma once
#include "core/events/event_manager.h"

class WidgetBase;

// A conversation under way, or one that waits for its turn. DialogManager starts it, updates it in every frame, and
// stops it once it has quit.
class DialogBase : public Obj {
public:
    static constexpr int PriorityMandatory = 300, PriorityForced = 150;
    int Priority = 0; // of its trigger; dialogs are not ordered by it

    void Quit() { quit = true; }
    bool CanQuit() const { return quit; }
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnStop() {}
    virtual bool OnMessage(Ref<EventBase>) { return false; } // true: the event was meant for it
    virtual Ptr<WidgetBase> GetWidget() const { return nullptr; }

private:
    bool quit = false;
};
