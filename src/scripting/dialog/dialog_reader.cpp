/*
 * Turns the XML of a script into the tree of nodes that DialogExecutor runs. An element directly
 * under the document's root selects a section, which decides the tags accepted inside it; groups
 * are read recursively through ReadChild, AddGroup and ReadChildren. Unknown or misplaced elements
 * are logged and left out with everything inside them, and reading goes on. An attribute that
 * can't be parsed, or nesting that is too deep, throws std::invalid_argument instead and abandons
 * the whole script.
 */
#include "scripting/dialog/dialog_reader.h"
#include "engine/object/parse.h"
#include "foundation/log/debug.h"
#include "scripting/behaviortree/xml_reader.h"
#include "scripting/dialog/variable_nodes.h"
#include <algorithm>
#include <optional>
#include <stdexcept>

namespace Zavivuvev {
namespace {
using Element = XMLReader::XMLNode;

// The part of a script being read. It decides which elements are allowed. A Quest counts as a Trigger.
enum class Section { Initializer, Trigger, Dialog, BubbleTalk };
// Bounds the recursion of ReadChildren. The root has depth 0 and a Trigger depth 1, so a group at
// depth 32 can still be read, while one at 33 throws, even if it is empty.
constexpr int MaxDepth = 32;

// ---- attributes

template<class E> E MemberInAnyCase(const std::string& text) { // returns the first member if none has this name
    auto& type = TypeOf(E());
    for (uint32_t i = 0; i < type.count; ++i)
        if (LowerCase(type.values[i].name) == LowerCase(text)) return E(type.values[i].number);
    return E();
}

// Accepts a number, which becomes the mask as it is, or a list of event names separated by commas.
// One unreadable name rejects the whole list. No value is different from EventBits::None, which
// the text 0 gives.
std::optional<EventBits> ParseEventMask(std::string_view text) {
    if (int32_t number = 0; Parse(text, number)) return EventBits(number);
    auto mask = EventBits::None;
    // In `PlayerInRange,PlayerNearItem`, the first comma is at 13, so the second name starts at 14
    // and ends at 28, the size of the text. `from` then becomes 29 and ends the loop. Because of
    // `<=`, an empty text or the empty name after a last comma is still passed to Parse rather
    // than ignored.
    for (size_t from = 0; from <= text.size();) {
        size_t comma = std::min(text.find(',', from), text.size());
        EventBits bit;
        if (!Parse(Trimmed(text.substr(from, comma - from)), bit)) return std::nullopt;
        mask |= bit;
        from = comma + 1;
    }
    return mask;
}

// The words are case-sensitive. A missing or unknown one silently gives `otherwise`, which is Any
// for a Trigger and MyTown for a Quest.
TriggerScope ScopeOf(const Element& element, TriggerScope otherwise) {
    auto text = element.GetAttribute("Scope");
    if (text == "Mine") return TriggerScope::MyTown;
    if (text == "Friend") return TriggerScope::FriendTown;
    if (text == "Other") return TriggerScope::OtherTown;
    if (text == "Npc") return TriggerScope::NpcTown;
    if (text == "Resident") return TriggerScope::ResidentTown;
    return otherwise;
}

int EventPriorityOf(EventBits mask) {
    // Compares the whole mask instead of testing its bits, so a combination that equals none of
    // these values gets the normal priority.
    switch (mask) {
    case EventBits::PlayerInRange:
    case EventBits::PlayerOutOfRange: return TriggerNode::EVENT_PRIORITY_LOW;
    case EventBits::PlayerNearItem:
    case EventBits::PlayerNearPlant:
    case EventBits::PlayerNearBuilding: return TriggerNode::EVENT_PRIORITY_BELOW_NORMAL;
    default: return TriggerNode::EVENT_PRIORITY_NORMAL;
    }
}

// Serves both a Wait with its own property attributes and each Cond inside it. A missing Operation
// becomes Equal and an unknown property Undefined, because MemberInAnyCase falls back to the first
// member without logging anything.
void AddConditionOf(const Element& element, WaitNode& wait) {
    wait.AddCondition(MemberInAnyCase<WaitNode::PropertyType>(element.GetAttribute("P", "Property")),
        element.GetAttribute("V", "Value"),
        MemberInAnyCase<WaitNode::OperationType>(element.GetAttribute("Operation")));
}

std::string DescribeEnclosing(const Element& element) {
    // Walks outwards to the nearest section, passing groups such as If or Seq. The walk ends at
    // the parent of the document's root, which has no parent itself.
    for (auto* outer = element.parentNode; outer; outer = outer->parentNode) {
        auto& tag = outer->tagName;
        auto id = outer->GetAttribute("ID");
        if (tag == "Quest") return " of QuestNode (ID=" + id + ", Phase=" + outer->GetAttribute("Phase") + ")";
        if (tag == "Trigger") return " of TriggerNode (EventID=" + outer->GetAttribute("EventID") + ")";
        if (tag == "Dialog") return " of DialogNode (ID=" + id + ")";
        if (tag == "BubbleTalk" || tag == "Bubble") return " of BubbleTalkNode (ID=" + id + ")";
    }
    return "";
}

// ---- nodes without children

template<class N> Ref<N> LineOf(const Element& element) {
    auto node = New<N>();
    node->Text = element.textValue;
    return node;
}

// Creates the leaves that are allowed in every section. Null means that the tag is not one of
// them, and ReadChild then tries the other kinds.
Ref<Node> CreateVariableLeaf(const Element& element) {
    auto& tag = element.tagName;
    auto name = element.GetAttribute("N", "Name"), value = element.GetAttribute("V", "Value");
    if (tag == "Unset") return New<UnsetNode>(name);
    if (tag == "Eval") return New<EvalNode>(element.GetAttribute("Expr"));
    if (tag == "Log") return New<LogNode>(element.textValue);
    if (tag == "IsNull" || tag == "IsNotNull") return New<NullTestNode>(tag == "IsNull", value);
    if (tag == "IsTrue" || tag == "IsFalse") return New<TruthTestNode>(tag == "IsTrue", value);
    // The tag itself is parsed as a member of Kind, so the names of the members are the names of
    // the elements. Renaming a member changes the script language.
    if (ComparisonNode::Kind kind; Parse(tag, kind))
        return New<ComparisonNode>(kind, element.GetAttribute("V1", "Value1"), element.GetAttribute("V2", "Value2"));
    if (ArithmeticNode::Kind kind; Parse(tag, kind)) return New<ArithmeticNode>(kind, name, value);
    return nullptr;
}

Ref<Node> CreateEventNode(const Element& element) {
    auto node = New<EventNode>();
    node->ID = element.GetAttribute("ID");
    node->Actor = element.GetAttribute("Actor");
    node->Param = element.GetAttribute("Param");
    return node;
}

Ref<Node> CreateContinueNode(const Element& element) {
    auto node = New<ContinueNode>();
    node->RefID = element.GetAttribute("RefID");
    return node;
}

Ref<Node> CreateSpeakAndWaitNode(const Element& element) {
    auto node = LineOf<SpeakAndWaitNode>(element);
    node->value = element.GetAttribute("V", "Value");
    node->RefID = element.GetAttribute("RefID");
    return node;
}

Ref<Node> CreateWaitForSecondsNode(const Element& element) {
    // GetAttributeAsFloat takes only one name, so the short or long form is chosen first. V wins
    // if both are present, and without either the wait lasts 1 second.
    auto* attribute = element.attributes.contains("V") ? "V" : "Value";
    return New<WaitForSecondsNode>(element.GetAttributeAsFloat(attribute, 1));
}

// Creates the leaves that depend on the section, or returns null if the tag isn't allowed there. S
// has two meanings: in a Dialog it is a Say, which suspends the run, and in a BubbleTalk it is a
// Speak, which finishes it.
Ref<Node> CreateSectionLeaf(const Element& element, Section section) {
    auto& tag = element.tagName;
    bool inDialog = section == Section::Dialog, inBubble = section == Section::BubbleTalk;
    if (tag == "Event" && section != Section::Initializer) return CreateEventNode(element);
    if (tag == "Continue" && (inDialog || section == Section::Trigger)) return CreateContinueNode(element);
    if (inDialog && (tag == "Say" || tag == "S")) return LineOf<SayNode>(element);
    if (inBubble && (tag == "Speak" || tag == "S")) return LineOf<SpeakNode>(element);
    if (inBubble && tag == "SpeakAndWait") return CreateSpeakAndWaitNode(element);
    // The waits below belong to conversations only. In a Trigger or Initializer they end up as
    // unknown nodes.
    if (!inDialog && !inBubble) return nullptr;
    if (tag == "WaitForSeconds") return CreateWaitForSecondsNode(element);
    if (tag == "WaitForSignal") return New<WaitForSignalNode>();
    if (tag == "WaitForCharacterState") return New<WaitForCharacterStateNode>(element.GetAttribute("V", "Value"));
    return nullptr;
}

// ---- reading a file

class ScriptFile {
public:
    explicit ScriptFile(std::string filename) : filename(std::move(filename)) {}

    // The tag of the document's root isn't checked, only its children are read. A text without
    // elements gives a RootNode without children.
    Ref<RootNode> Read(const Element& document) {
        auto root = New<RootNode>();
        try {
            for (auto* element : document.children) ReadTopLevel(*root, *element);
        } catch (const std::invalid_argument& failure) {
            // The code that parses attributes knows neither the file nor the line, so the place is
            // added here, as in ` (intro.xml:12)`. `reading` can't be null, because ReadTopLevel
            // sets it before anything can throw.
            throw std::invalid_argument(failure.what() + At(*reading));
        }
        return root;
    }

private:
    std::string PlaceOf(const Element& element) const { return filename + ":" + std::to_string(element.line); }
    std::string At(const Element& element) const { return " (" + PlaceOf(element) + ")"; }
    void Error(const Element& element, const std::string& what) const {
        Debug::LogError(Debug::Quests, what + At(element));
    }
    void Warn(const Element& element, const std::string& what) const {
        Debug::LogWarning(Debug::Quests, what + At(element));
    }
    void PrintUnknownNode(const Element& element, const std::string& operation) const {
        Error(element, "Unknown node (@" + operation + "): " + element.tagName + DescribeEnclosing(element));
    }

    void Add(Node& parent, Ref<Node> node, const Element& element) const {
        if (!node) return; // the element was rejected
        // Nodes keep their place in the script as `filename:line`.
        node->Place = PlaceOf(element);
        parent.AddChild(node);
    }

    // Adds the group to its parent before reading its children, because ReadChildren checks the
    // group's depth. `group` must not be null: Add would ignore it, but the next line dereferences
    // it.
    void AddGroup(Node& parent, Ref<Node> group, const Element& element, Section section) {
        Add(parent, group, element);
        ReadChildren(*group, element, section);
    }

    void ReadTopLevel(Node& root, const Element& element) {
        // Must be set before any attribute is read, or an exception would name the place of an
        // earlier element.
        reading = &element;
        auto& tag = element.tagName;
        if (tag == "Initializer") return AddGroup(root, New<InitializerNode>(), element, Section::Initializer);
        if (tag == "Trigger") return AddTrigger(root, CreateTriggerNode(element), element);
        if (tag == "Quest") return AddTrigger(root, CreateQuestNode(element), element);
        if (tag == "Dialog") return AddGroup(root, CreateDialogNode(element), element, Section::Dialog);
        if (tag == "BubbleTalk" || tag == "Bubble")
            return AddGroup(root, CreateBubbleTalkNode(element), element, Section::BubbleTalk);
        PrintUnknownNode(element, "Read");
    }

    void ReadChildren(Node& parent, const Element& container, Section section) {
        if (parent.Depth() > MaxDepth) throw std::invalid_argument("groups are nested too deeply");
        for (auto* element : container.children) ReadChild(parent, *element, section);
    }

    void ReadChild(Node& parent, const Element& element, Section section) {
        reading = &element;
        auto& tag = element.tagName;
        bool inDialog = section == Section::Dialog;
        // Set and Wait are handled before the leaves below, because their creators report their
        // own errors and return null, which Add ignores. In the chain below, null means that the
        // tag is still unrecognized, so a rejected Set would be reported a second time as an
        // unknown node.
        if (tag == "Set") return Add(parent, CreateSetNode(element), element);
        if (tag == "Wait" && (inDialog || section == Section::Trigger))
            return Add(parent, CreateWaitNode(parent, element), element);
        if (tag == "Choose" && inDialog) return Add(parent, CreateChooseNode(element), element);
        if (auto leaf = CreateVariableLeaf(element)) return Add(parent, leaf, element);
        if (auto leaf = CreateSectionLeaf(element, section)) return Add(parent, leaf, element);
        if (auto group = CreateGroup(element, section)) return AddGroup(parent, group, element, section);
        // An unknown Foo in a Dialog with the ID 7 is logged as `Unknown node (@CreateDialogNode):
        // Foo of DialogNode (ID=7)`, followed by its place. Its children aren't read.
        PrintUnknownNode(element, "Create" + parent.Name() + "Node");
    }

    // ---- triggers

    static Ref<TriggerNode> CreateTriggerNode(const Element& element) {
        auto trigger = New<TriggerNode>();
        trigger->scope = ScopeOf(element, TriggerScope::Any);
        trigger->Inheritable = element.GetAttributeAsBool("Inherit");
        trigger->Priority = element.GetAttributeAsInt("Priority");
        return trigger;
    }

    static Ref<TriggerNode> CreateQuestNode(const Element& element) {
        auto quest = New<QuestNode>();
        quest->scope = ScopeOf(element, TriggerScope::MyTown);
        // The Inherit attribute isn't read for a Quest.
        quest->Inheritable = true;
        quest->ID = element.GetAttributeAsInt("ID");
        quest->Phase = element.GetAttributeAsInt("Phase");
        quest->cond = element.GetAttributeAsInt("Cond");
        // Phase 0, which is also the value of a missing Phase, gets 90 and any other phase 100. A
        // Priority attribute has no effect on a Quest.
        quest->Priority = quest->Phase == 0 ? QuestNode::PRE_QUEST_TRIGGER_PRIORITY : QuestNode::QUEST_TRIGGER_PRIORITY;
        return quest;
    }

    // Completes a Trigger or Quest and adds it to the root only if it has a Wait. Its children
    // must be read first, because TriggerNode::AddChild finds the Wait among them. These
    // attributes are read before the children, while `reading` still points to the trigger's own
    // element.
    void AddTrigger(Node& root, Ref<TriggerNode> trigger, const Element& element) {
        trigger->Period = element.GetAttributeAsInt("Period", TriggerNode::NO_PERIOD);
        trigger->Ratio = element.GetAttributeAsInt("Ratio", TriggerNode::ALWAYS_RATIO);
        trigger->Count = element.GetAttributeAsInt("Count", TriggerNode::INFINITE_COUNT);
        trigger->SetDepth(root.Depth() + 1); // set here, because the trigger is added to the root only later
        ReadChildren(*trigger, element, Section::Trigger);
        // Only a direct child counts. A trigger whose only Wait is inside an If is skipped as
        // well, together with all its children.
        if (!trigger->WaitNode) {
            auto quest = As<QuestNode>(trigger);
            return Warn(element, quest ? Format("Skipped a Quest has no Wait! Q={0} P={1}", quest->ID, quest->Phase)
                                       : "Skipped a Trigger has no Wait!");
        }
        auto mask = trigger->WaitNode->EventBitMask;
        trigger->EventPriority = EventPriorityOf(mask);
        // An event of normal priority makes the trigger inheritable, even if its Inherit attribute
        // says otherwise. PlayerNearItem has priority 30, which is below 50, so such a trigger
        // keeps its own setting. So does one whose mask is exactly PlayerApproached.
        if (trigger->IsForced() && mask != EventBits::PlayerApproached) trigger->Inheritable = true;
        Add(root, trigger, element);
    }

    Ref<Node> CreateWaitNode(const Node& parent, const Element& element) const {
        auto eventID = element.GetAttribute("EventID");
        // Counts the nodes added so far, not the elements, so a Wait after a rejected element is
        // still the first child. The rule also holds in a Dialog and in nested groups.
        if (parent.GetChildCount() > 0) {
            Warn(element, "Skipped a Wait is not the first child in Trigger. EventID=" + eventID);
            return nullptr;
        }
        auto mask = ParseEventMask(eventID);
        if (!mask) {
            Error(
                element, eventID.empty() ? "WaitNode is required EventID attribute." : "No matched EventID=" + eventID);
            return nullptr;
        }
        auto wait = New<WaitNode>(*mask);
        // A Wait can state one condition in its own attributes. It comes before those of the Cond
        // elements.
        if (!element.GetAttribute("P", "Property").empty()) AddConditionOf(element, *wait);
        // Unknown children are logged, but the Wait is kept with its other conditions.
        for (auto* child : element.children) {
            if (child->tagName == "Cond")
                AddConditionOf(*child, *wait);
            else
                Error(*child, "Unknown node (@CreateWaitNode): " + child->tagName);
        }
        return wait;
    }

    // ---- conversations

    static Ref<Node> CreateDialogNode(const Element& element) {
        auto dialog = New<DialogNode>();
        dialog->ID = element.GetAttribute("ID");
        dialog->priority = element.GetAttributeAsInt("Priority");
        dialog->Speaker = element.GetAttribute("Speaker");
        dialog->AutoHide = element.GetAttributeAsFloat("AutoHide");
        dialog->TouchHide = element.GetAttributeAsBool("TouchHide", true);
        return dialog;
    }

    static Ref<Node> CreateBubbleTalkNode(const Element& element) {
        auto bubble = New<BubbleTalkNode>();
        bubble->ID = element.GetAttribute("ID");
        bubble->priority = element.GetAttributeAsInt("Priority");
        bubble->Speaker = element.GetAttribute("Speaker");
        bubble->Timeout = element.GetAttributeAsFloat("Timeout", BubbleTalkNode::DefaultTimeout);
        return bubble;
    }

    Ref<Node> CreateChooseNode(const Element& element) const {
        auto choose = New<ChooseNode>();
        choose->Shuffle = element.GetAttributeAsBool("Shuffle");
        // The children become fields of the node, not nodes of the tree, so they don't pass
        // through ReadChild. If there are several S or Say elements, the last one gives the
        // question.
        for (auto* child : element.children) {
            if (child->tagName == "S" || child->tagName == "Say")
                choose->SetText(child->textValue);
            else if (child->tagName == "Option")
                choose->AddOption({child->textValue, child->GetAttribute("RefID"), child->GetAttribute("EventID"),
                    child->GetAttribute("Param"), child->GetAttribute("DisableIf")});
            else
                PrintUnknownNode(*child, "CreateChooseNode");
        }
        return choose;
    }

    // ---- elements of several sections

    Ref<Node> CreateSetNode(const Element& element) const {
        using namespace BehaviorTree;
        static const std::map<std::string, int> types{{"Bool", BType::Bool}, {"Int", BType::Int}, {"Long", BType::Long},
            {"Float", BType::Float}, {"String", BType::String}, {"Reference", BType::Reference}};
        std::string type;
        // A missing Type means NoType, but an empty one is present and therefore rejected. The
        // names are case-sensitive.
        bool isTyped = element.TryGetAttribute("Type", type);
        if (isTyped && !types.contains(type)) {
            Error(element, "Unsupported type. (@CreateSetNode): Type=" + type);
            return nullptr;
        }
        return New<SetNode>(element.GetAttribute("N", "Name"), element.GetAttribute("V", "Value"),
            isTyped ? types.at(type) : SetNode::NoType, /*isStaticVar=*/true);
    }

    // Creates an empty group, whose children AddGroup reads later in the same section. If, Until
    // and Rand are allowed everywhere, Seq only in a Dialog; null makes ReadChild report an
    // unknown node.
    Ref<Node> CreateGroup(const Element& element, Section section) const {
        auto& tag = element.tagName;
        if (tag == "If") return WithOutModifier(New<IfNode>(), element);
        if (tag == "Until") return WithOutModifier(New<UntilNode>(), element);
        if (tag == "Rand") {
            auto rand = New<RandNode>();
            rand->ID = element.GetAttribute("ID");
            rand->value = element.GetAttribute("Value");
            return rand;
        }
        if (tag != "Seq" || section != Section::Dialog) return nullptr;
        auto seq = New<SeqNode>();
        seq->ID = element.GetAttribute("ID");
        return seq;
    }

    Ref<Node> WithOutModifier(Ref<Node> group, const Element& element) const {
        using BehaviorTree::NodeModifier;
        static const std::map<std::string, NodeModifier> modifiers{{"None", NodeModifier::None},
            {"True", NodeModifier::True}, {"False", NodeModifier::False}, {"Not", NodeModifier::Not}};
        // Out is passed twice because the default can only be given after a secondary name.
        auto out = element.GetAttribute("Out", "Out", "None");
        // An unknown value is logged, but the group stays in the tree and keeps the modifier it
        // was created with.
        if (modifiers.contains(out))
            group->OutModifier = modifiers.at(out);
        else
            Error(element, Format("Unknown attribute value (@Create{0}Node): Out={1} of {0}", element.tagName, out));
        return group;
    }

    const std::string filename;
    const Element* reading = nullptr; // the element whose attributes are being read
};
}

// The elements belong to `xml`, so it must exist until the tree is built. Exceptions from reading
// go on to the caller, who then gets no partial tree.
Ref<RootNode> DialogReader::Read(std::string_view xmlData, const std::string& filename) {
    XMLReader xml;
    xml.Parse(xmlData);
    return ScriptFile(filename).Read(xml.GetRootNode());
}
}
