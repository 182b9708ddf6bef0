#pragma once
#include "engine/object/obj.h"
#include "scripting/dialog/event_bits.h"

namespace Zavivuvev {
class TriggerNode;
}

// How one trigger of one talk stands: how often it has fired, and when.
class DialogTriggerStatus final : public Obj {
public:
    explicit DialogTriggerStatus(Ref<Zavivuvev::TriggerNode> node);
    ~DialogTriggerStatus() override;

    const Ref<Zavivuvev::TriggerNode> triggerNode;
    const EventBits EventBitMask;
    int dialogPriority = 0;                   // of the dialogs that its latest firing makes
    int QuestPriority = 0, EventPriority = 0; // of triggers that match at once, the higher runs first

    int Priority() const;
    int TriggeredCount() const { return triggeredCount; }
    bool IsPeripheral() const; // it waits for who or what is near the player
    bool CanTrigger() const;   // by its count, its period and a new draw of its chance; the first period begins with it
    void SetTriggered();
    void Reset();

private:
    int triggeredCount = 0;
    double lastTriggerTime;
};
