#pragma once
#include "characters/dialogs/event_storage.h"
#include "engine/object/component.h"

namespace BehaviorTree {
class Blackboard;
class Node;
}
namespace Zavivuvev {
class DialogResource;
}
class DialogTriggerStatus;
class PhysicalObject;
struct Identity;

// On all that can take part in a dialog, while it is enabled: their scripts, variables and triggers. Which scripts those
// are follows from the object's Identity. Enabled again in a town, it begins anew.
class Talk : public Component {
public:
    Talk();
    ~Talk() override;
    void Start() override { Load(); }
    void OnEnable() override;
    void OnDisable() override;

    const Ref<BehaviorTree::Blackboard> Blackboard;
    Ptr<Identity> identity;
    Ptr<PhysicalObject> actor; // none for the system talker
    double LastTalkTime = 0;   // for a while after it, it makes no remarks on the player's passing by

    EventBits EventBitMask() const { return eventBitMask; } // all that its triggers wait for
    // Those that may fire for these events, the highest priority first.
    std::vector<Ref<DialogTriggerStatus>> TriggersWithChance(const DialogEventStorage& events, bool onlyForcedTrigger);
    void Refresh(); // its triggers' counts and periods begin again

    // That trigger rests until the player has gone out of range, which is then an event.
    void TrackPlayerInRange(Ref<DialogTriggerStatus> triggerStatus);
    void DiscardInRange();

    // "#ID" is looked for in the Trigger, Dialog or BubbleTalk around `from`, any other in all its scripts. Null, and an
    // error in the log, when there is none.
    Ref<BehaviorTree::Node> FindNode(Ref<BehaviorTree::Node> from, const std::string& refID) const;
    void LogFault(const std::string& what, const BehaviorTree::Node& node) const;

private:
    void Load();
    void AddDialogResource(const std::string& name);
    void MakeTriggerStatusList();
    void RunInitializers();
    Routine WatchPlayerLeave();

    std::vector<Ref<Zavivuvev::DialogResource>> resources;
    std::vector<Ref<DialogTriggerStatus>> dialogTriggers;
    EventBits eventBitMask = EventBits::None;
    Ref<DialogTriggerStatus> lastInRangeBubbleTalk;
    Ptr<Running> tracking;
    bool loaded = false;
    bool resourceExpired = true; // it has left the dialog manager
};
