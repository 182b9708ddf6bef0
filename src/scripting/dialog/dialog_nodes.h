// The nodes that control the flow of a dialogue script: groups, lines, choices and waits. Their fields are the
// attributes of their XML elements; docs/dialogues.md describes the language. They run only in a DialogContext.
#pragma once
#include "scripting/behaviortree/node.h"
#include "scripting/dialog/event_bits.h"

namespace Zavivuvev {
using BehaviorTree::Context;
using BehaviorTree::FlowControl;
using BehaviorTree::Node;
using BehaviorTree::SelectorNode;
using BehaviorTree::SequenceNode;

enum class TriggerScope {
    None = 0,
    MyTown = 1,
    FriendTown = 2,
    OtherTown = 4,
    NpcTown = 8,
    ResidentTown = 7,
    Any = 15
};

// ---- waits

// Succeeds if its event has occurred. Otherwise, fails at once instead of waiting for the event.
class WaitNode final : public Node {
public:
    NESTED_ENUM(PropertyType, Undefined, Range, ID, RefID, InstanceID, Type, Health, GrowthLevel, MessageID, ActionType,
        Actor, ActorType, ActorID, Position, InteriorRefID, WidgetID, Level, GroupID, Weather, HourTime, Tag, MyTown,
        FriendTown, OtherTown, NpcTown, Indoor, Outdoor, Unsettled)
    NESTED_ENUM(OperationType, Equal, NotEqual, StartsWith, NotStartsWith, Greater, GreaterOrEqual, Less, LessOrEqual,
        IsNotNull, IsTrue, IsFalse, InRange)
    struct Condition {
        PropertyType property;
        std::string value;
        OperationType operation;
    };

    explicit WaitNode(EventBits eventMask) : Node("Wait"), EventBitMask(eventMask) {}
    const EventBits EventBitMask;
    std::vector<Condition> Conditions;

    void AddCondition(PropertyType property, std::string value, OperationType operation);
    FlowControl Execute(Context& context) override;
    std::string ToString() const override;
};

// Succeeds after `seconds`. If a run of the tree is stopped during the wait, the next one continues it.
class WaitForSecondsNode final : public Node {
public:
    explicit WaitForSecondsNode(float seconds) : Node("WaitForSeconds"), seconds(seconds) {}
    const float seconds;
    FlowControl Execute(Context& context) override;

private:
    bool waiting = false;
    double startTime = 0;
};

class WaitForSignalNode final : public Node {
public:
    WaitForSignalNode() : Node("WaitForSignal") {}
    FlowControl Execute(Context& context) override;
};

class WaitForCharacterStateNode final : public Node {
public:
    explicit WaitForCharacterStateNode(std::string state) : Node("WaitForCharacterState"), State(std::move(state)) {}
    const std::string State;
    FlowControl Execute(Context& context) override;
};

// ---- groups

struct Labelled { // a group with an ID, which a script can jump to
    virtual ~Labelled() = default;
    std::string ID;
};

struct RootNode final : SequenceNode {
    RootNode() : SequenceNode("RootNode") { SetDepth(0); }
};

struct InitializerNode final : SequenceNode {
    InitializerNode() : SequenceNode("Initializer") {}
};

class TriggerNode : public SequenceNode {
public:
    static constexpr int EVENT_PRIORITY_LOW = 0, EVENT_PRIORITY_BELOW_NORMAL = 30, EVENT_PRIORITY_NORMAL = 50,
                         EVENT_PRIORITY_ABOVE_NORMAL = 80, EVENT_PRIORITY_HIGH = 100;
    static constexpr int NO_PERIOD = 0, ALWAYS_RATIO = 100, INFINITE_COUNT = -1;

    explicit TriggerNode(std::string name = "Trigger") : SequenceNode(std::move(name)) {}
    TriggerScope scope = TriggerScope::Any; // unused, like Inheritable
    bool Inheritable = false;
    int Priority = 0;                          // if several triggers match at once, the highest priority runs first
    int Period = NO_PERIOD;                    // seconds between two firings
    int Ratio = ALWAYS_RATIO;                  // the chance that it fires, in per cent
    int Count = INFINITE_COUNT;                // how many times it can fire
    int EventPriority = EVENT_PRIORITY_NORMAL; // lower for events about who or what is near the player
    Ref<Zavivuvev::WaitNode> WaitNode;         // the first WaitNode among its children

    bool IsForced() const { return EventPriority >= EVENT_PRIORITY_NORMAL; }
    void AddChild(Ref<Node> node) override;
};

class QuestNode final : public TriggerNode {
public:
    static constexpr int QUEST_TRIGGER_PRIORITY = 100, PRE_QUEST_TRIGGER_PRIORITY = 90;

    QuestNode() : TriggerNode("Quest") {}
    int ID = 0, Phase = 0, cond = 0;
    std::string ToString() const override;
};

struct DialogNode final : SequenceNode, Labelled {
    DialogNode() : SequenceNode("Dialog") {}
    int priority = 0;
    std::string Speaker; // an expression for an NPC's table row; empty: the script's owner
    float AutoHide = 0;  // seconds; 0: never
    bool TouchHide = true;
};

struct BubbleTalkNode final : SelectorNode, Labelled {
    static constexpr float DefaultTimeout = 3;

    BubbleTalkNode() : SelectorNode("BubbleTalk") {}
    int priority = 0;
    std::string Speaker;
    float Timeout = DefaultTimeout;
};

struct SeqNode final : SequenceNode, Labelled {
    SeqNode() : SequenceNode("Seq") {}
};

class RandNode final : public SelectorNode, public Labelled { // runs one of its children, chosen at random each time
public:
    RandNode() : SelectorNode("Rand") {}
    std::string value;

protected:
    int GetNextChildIndex(Context& context, bool isFirstTime) override;
};

struct IfNode final : SequenceNode {
    IfNode() : SequenceNode("If") {}
};

struct UntilNode final : SelectorNode {
    UntilNode() : SelectorNode("Until") {}
};

// ---- nodes that the game handles

struct SuspendingNode : Node { // the next run continues after it
    using Node::Node;
    FlowControl Execute(Context& context) override;
};

struct FinishingNode : Node { // ends the run and becomes its PendingNode
    using Node::Node;
    FlowControl Execute(Context& context) override;
};

struct SayNode final : SuspendingNode {
    SayNode() : SuspendingNode("Say") {}
    std::string Text;
};

struct EventNode final : SuspendingNode {
    EventNode() : SuspendingNode("Event") {}
    std::string ID, Actor, Param;
};

struct SpeakNode : FinishingNode {
    explicit SpeakNode(std::string name = "Speak") : FinishingNode(std::move(name)) {}
    std::string Text;
};

struct SpeakAndWaitNode final : SpeakNode {
    SpeakAndWaitNode() : SpeakNode("SpeakAndWait") {}
    std::string value, RefID;
};

struct ContinueNode final : FinishingNode {
    ContinueNode() : FinishingNode("Continue") {}
    std::string RefID;
};

class ChooseNode final : public FinishingNode {
public:
    struct Option {
        std::string label, refID, eventID, param, disableIf;
    };

    ChooseNode() : FinishingNode("Choose") {}
    bool Shuffle = false;
    std::vector<Option> Options;

    const std::string& Text() const { return text; } // the question, as expanded by the last run
    void SetText(std::string written) { originText = std::move(written); }
    void AddOption(Option option) { Options.push_back(std::move(option)); }
    FlowControl Execute(Context& context) override;

private:
    std::string text, originText;
};
}
