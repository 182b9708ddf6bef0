#pragma once
#include "engine/object/obj.h"
#include "scripting/dialog/event_bits.h"

namespace Zavivuvev {
class TriggerNode;
}

// The status of one trigger of a Talk: how often it has fired, and when.
class DialogTriggerStatus final : public Obj {
public:
    explicit DialogTriggerStatus(Ref<Zavivuvev::TriggerNode> node);
    ~DialogTriggerStatus() override;

    const Ref<Zavivuvev::TriggerNode> triggerNode;
    const EventBits EventBitMask;
    int dialogPriority = 0; // the priority of the dialogs that the trigger started last
    // If several triggers match, the one with the highest priority runs first. QuestPriority is compared before
    // Priority(), and EventPriority after it. Nothing sets these two, so Priority() decides.
    int QuestPriority = 0, EventPriority = 0;

    int Priority() const;
    int TriggeredCount() const { return triggeredCount; }
    bool IsPeripheral() const; // whether the trigger waits for something near the player
    // Returns true if the trigger may fire now: its Count isn't used up, its Period has passed, and a random draw with
    // its Ratio succeeds. The first Period starts when the status is created.
    bool CanTrigger() const;
    void SetTriggered();
    void Reset();

private:
    int triggeredCount = 0;
    double lastTriggerTime;
};
