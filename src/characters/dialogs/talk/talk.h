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

// Lets an object take part in dialogs while it is enabled. It has the object's scripts, variables and triggers. The
// object's Identity determines the scripts. When the Talk is enabled again in a town, it starts from scratch.
class Talk : public Component {
public:
    Talk();
    ~Talk() override;
    void Start() override { Load(); }
    void OnEnable() override;
    void OnDisable() override;

    const Ref<BehaviorTree::Blackboard> Blackboard;
    Ptr<Identity> identity;
    Ptr<PhysicalObject> actor; // null: the speaker has no body, like the system talker
    double LastTalkTime = 0;   // for a while after this, the character doesn't comment on the player walking by
    bool isSilent = false;     // true: no trigger fires, but the variables and the triggers' counts are kept

    EventBits EventBitMask() const { return eventBitMask; } // all kinds of events that its triggers wait for
    // Returns the triggers that can fire for these events, the highest priority first.
    std::vector<Ref<DialogTriggerStatus>> MatchingTriggers(const DialogEventStorage& events, bool onlyForcedTrigger);
    void Refresh(); // resets its triggers' counts and periods

    // Disables the trigger until the player is out of range, and then sends CHARACTER_PLAYER_OUT_OF_RANGE.
    void TrackPlayerInRange(Ref<DialogTriggerStatus> triggerStatus);
    void DiscardInRange();

    // Returns the node with this ID in any of the scripts. Searches for "#ID" only in the Trigger, Dialog or BubbleTalk
    // that contains `from`. If there is no such node, returns null and logs an error.
    Ref<BehaviorTree::Node> FindNode(Ref<BehaviorTree::Node> from, const std::string& refID) const;
    void LogFault(const std::string& what, const BehaviorTree::Node& node) const;

private:
    void Load();
    void AddDialogResource(const std::string& name);
    void MakeTriggerStatusList();
    void RunInitializers();
    Routine WaitUntilPlayerLeaves();

    std::vector<Ref<Zavivuvev::DialogResource>> resources;
    std::vector<Ref<DialogTriggerStatus>> dialogTriggers;
    EventBits eventBitMask = EventBits::None;
    Ref<DialogTriggerStatus> lastInRangeBubbleTalk;
    Ptr<Running> tracking;
    bool loaded = false;
    bool resourceExpired = true; // true: the scripts must be loaded, or loaded again
};
