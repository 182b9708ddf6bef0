/*
 * Decides whether a trigger's wait node is met by one of the stored events. TestWaitCondition goes
 * through the events, HasMatchingEvent picks the test for the node's kind of event, and that test
 * passes each condition to AllHold with a function that turns a property into a verdict. Property
 * tests fall back from the specific to the general, ending at TestPlace. Conditions hold their
 * values as text that is read anew for each test, so a mistake in a script shows up as a logged
 * error and a trigger that doesn't fire.
 */
#include "characters/dialogs/dialog_trigger_checker.h"
#include "characters/base/character_base.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/dialogs/variables/character_variables.h"
#include "characters/dialogs/variables/event_variables.h"
#include "characters/dialogs/variables/helper_variables.h"
#include "engine/object/parse.h"
#include "foundation/log/log_channels.h"
#include "scripting/dialog/dialog_nodes.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/identity.h"
#include <sstream>

namespace DialogTriggerChecker {
namespace {
using Zavivuvev::WaitNode;
using Condition = WaitNode::Condition;
using Operation = WaitNode::OperationType;
using Property = WaitNode::PropertyType;

// Thrown while a condition's value is being read and caught in AllHold, which knows the node and
// the property to report.
struct UnreadableValue {};

template<class T> T ReadValue(std::string_view text) {
    T value{};
    if (!Parse(text, value)) throw UnreadableValue();
    return value;
}

// The number of pieces must be exact: for a count of 2, "9,17" gives 9 and 17, while "9" and
// "9,17,20" throw. A comma at the very end adds no piece.
template<class T> std::vector<T> ReadValues(const std::string& text, size_t count) { // separated by commas
    std::vector<T> values;
    std::istringstream pieces(text);
    for (std::string piece; std::getline(pieces, piece, ',');) values.push_back(ReadValue<T>(piece));
    if (values.size() != count) throw UnreadableValue();
    return values;
}

// ---- operators

bool NotImplemented(Operation operation, const std::string& type) {
    // An operator that the type doesn't support makes the condition false, which is an ordinary
    // verdict, so AllHold doesn't report it a second time.
    QCon::LogWarning("Not implemented operation for " + type + ": " + Name(operation));
    return false;
}

bool TestText(Operation operation, const std::string& value1, const std::string& value2) {
    switch (operation) {
    case Operation::Equal: return value1 == value2;
    case Operation::NotEqual: return value1 != value2;
    case Operation::StartsWith: return value1.starts_with(value2);
    case Operation::NotStartsWith: return !value1.starts_with(value2);
    default: return NotImplemented(operation, "string type");
    }
}

bool TestNumber(Operation operation, int64_t value1, int64_t value2) {
    switch (operation) {
    case Operation::Equal: return value1 == value2;
    case Operation::NotEqual: return value1 != value2;
    case Operation::Greater: return value1 > value2;
    case Operation::GreaterOrEqual: return value1 >= value2;
    case Operation::Less: return value1 < value2;
    case Operation::LessOrEqual: return value1 <= value2;
    default: return NotImplemented(operation, "long type");
    }
}

// The condition's own value isn't consulted: Equal means the same as IsTrue.
bool TestTruth(Operation operation, bool value) {
    if (operation == Operation::Equal || operation == Operation::IsTrue) return value;
    return operation == Operation::IsFalse ? !value : NotImplemented(operation, "bool type");
}

// InRange includes the edge of the circle. Equal ignores the range and compares whole units, cut
// off toward zero: 3.2 equals 3.9, and -0.5 equals 0.5, but 3.9 differs from 4.0.
bool TestPosition(Operation operation, Vec2 position, Vec2 target, float range) {
    if (operation == Operation::InRange) return Length(target - position) <= range;
    if (operation != Operation::Equal) return NotImplemented(operation, "position type");
    return std::trunc(position.x) == std::trunc(target.x) && std::trunc(position.y) == std::trunc(target.y);
}

bool TestIdentical(Operation operation, bool areSame) {
    if (operation == Operation::Equal) return areSame;
    return operation == Operation::NotEqual ? !areSame : NotImplemented(operation, "type");
}

// ---- conditions

using Verdict = std::optional<bool>; // nullopt: this kind of event doesn't have the property

// Stops at the first condition that doesn't hold, so later ones are neither tested nor logged. A
// node without conditions passes. The kind of event only changes the wording of the error.
template<class F> bool AllHold(const WaitNode& wait, F test) {
    auto kind = "EventBit=" + Name(wait.EventBitMask), place = " (" + wait.Place + ")";
    bool isAction = HasAny(wait.EventBitMask, EventBits::PlayerAction | EventBits::CharacterAction);
    for (auto& condition : wait.Conditions) try {
            Verdict holds = test(condition);
            if (!holds.has_value())
                QCon::LogError((isAction ? "[Dialog] Undefine property: " : "[Dialog] Invalid parameter: ") + kind +
                               " Property=" + Name(condition.property) + place);
            // An optional without a value is also unequal to true, so an unknown property rejects
            // the event after it has been logged.
            if (holds != true) return false;
        } catch (const UnreadableValue&) {
            QCon::LogError(
                "[Dialog] Invalid parameter: " + kind + " " + Name(condition.property) + "=" + condition.value + place);
            return false;
        }
    return true;
}

// The last resort of the other tests, so its nullopt means that nobody knows the property. Both
// town properties respect the operator: FriendTown with IsFalse holds in the player's own town.
// Indoor and Outdoor are decided by the property alone.
Verdict TestPlace(const Condition& condition) {
    auto& data = DataManager::Instance();
    switch (condition.property) {
    case Property::MyTown: return TestTruth(condition.operation, data.IsInMyTown());
    case Property::FriendTown: return TestTruth(condition.operation, !data.IsInMyTown());
    case Property::Indoor: return !data.IsOutdoor();
    case Property::Outdoor: return data.IsOutdoor();
    default: return std::nullopt;
    }
}

Verdict TestPlaceOrHour(const Condition& condition) {
    if (condition.property != Property::HourTime) return TestPlace(condition);
    // The value is a pair of hours such as "9,17"; anything else counts as unreadable.
    auto hours = ReadValues<int32_t>(condition.value, 2);
    return DateTimeVariable::IsBetweenHours(hours[0], hours[1]);
}

// ---- the kinds of events

// An NPC only reacts when the player passes that NPC. The player's own scripts can comment on anyone nearby.
bool TestPlayerInRangeEvent(const WaitNode& wait, const EventBase& event, const Talk& speaker) {
    constexpr float usualRange = 5;
    auto passed = event.GetParam<Ptr<CharacterBase>>(0);
    if (speaker.identity->ID().Type == IdentifierType::Npc && passed != speaker.actor) return false;
    auto distance = event.GetParam<float>(1);
    // The usual range applies only to a node without conditions. At distance 8 such a node fails,
    // and so does one with Range 6, but one that merely asks for Outdoor can pass, since its
    // conditions replace the default.
    if (wait.Conditions.empty()) return distance <= usualRange;
    return AllHold(wait, [&](const Condition& condition) -> Verdict {
        if (condition.property == Property::Range) return distance <= ReadValue<float>(condition.value);
        return TestPlaceOrHour(condition);
    });
}

// Compares the timer's ID exactly, whatever the operator. Without an ID condition, any timer will
// do.
bool TestTimedOutEvent(const WaitNode& wait, const EventBase& event) {
    return AllHold(wait, [&](const Condition& condition) -> Verdict {
        if (condition.property != Property::ID) return std::nullopt;
        return condition.value == event.GetParam<std::string>(0);
    });
}

bool TestSpeakMessageEvent(const WaitNode& wait, const EventBase& event) {
    return AllHold(wait, [&](const Condition& condition) -> Verdict {
        if (condition.property != Property::MessageID) return std::nullopt;
        // Parameter 0 is the message ID that DialogManager::SpeakMessage put there. For
        // "MPC_NoPath", StartsWith with "MPC_" holds and Equal with "MPC_" doesn't.
        return TestText(condition.operation, event.GetParam<std::string>(0), condition.value);
    });
}

struct PlayerAction { // if a value is missing, conditions on it are invalid
    PlayerActionType type;
    std::optional<std::string> tag = {};
    std::optional<int16_t> level = {};
    std::optional<int32_t> refID = {};
};

// Translates the event into the values that conditions can ask about. Events of other types yield
// nullopt, which makes TestPlayerActionEvent fail before it looks at a condition.
std::optional<PlayerAction> PlayerActionOf(const EventBase& event) {
    using enum PlayerActionType;
    switch (E_WORLD_EVENT(event.MsgType())) {
    case E_WORLD_EVENT::PLAYER_SPEAK: return PlayerAction{.type = Speak, .tag = event.GetParam<std::string>(0)};
    case E_WORLD_EVENT::PLAYER_LEVEL_UP: return PlayerAction{.type = LevelUp, .level = event.GetParam<int16_t>(0)};
    case E_WORLD_EVENT::PLAYER_PHONE_ANSWERED:
        // A call is identified either by a positive number or by a tag, never both. With number
        // 12, a Tag condition is invalid; with 0, a RefID condition is.
        if (auto refID = event.GetParam<int32_t>(0); refID > 0)
            return PlayerAction{.type = PhoneAnswered, .refID = refID};
        return PlayerAction{.type = PhoneAnswered, .tag = event.GetParam<std::string>(2)};
    default: return std::nullopt;
    }
}

bool TestPlayerActionEvent(const WaitNode& wait, const EventBase& event) {
    auto action = PlayerActionOf(event);
    return action && AllHold(wait, [&](const Condition& condition) -> Verdict {
        auto& [property, value, operation] = condition;
        if (property == Property::ActionType) return ReadValue<PlayerActionType>(value) == action->type;
        if (property == Property::Tag && action->tag) return TestText(operation, *action->tag, value);
        if (property == Property::Level && action->level) return ReadValue<int16_t>(value) == *action->level;
        if (property == Property::RefID && action->refID) return ReadValue<int32_t>(value) == *action->refID;
        // Also reached when the action lacks the value in question, such as Level for a Speak
        // action. TestPlace doesn't know that property either, so the condition is reported and
        // the trigger doesn't fire.
        return TestPlace(condition);
    });
}

// The actor may be null even though actorID is valid, because some events carry only an ID. Tests
// that need the character itself must check for that.
struct CharacterAction {
    CharacterActionType type;
    Ptr<CharacterBase> actor;
    InstanceID actorID;
    std::optional<std::string> tag;
};

std::optional<CharacterAction> CharacterActionOf(const EventBase& event) {
    auto byCharacter = [&](CharacterActionType type, std::optional<std::string> tag) {
        auto actor = event.GetParam<Ptr<CharacterBase>>(0);
        // A character without an identity still counts as the actor, but with InvalidID, so it can
        // be recognized only by comparing characters or objects.
        auto identity = actor ? actor->identity() : nullptr;
        return CharacterAction{type, actor, identity ? identity->ID() : InstanceID::InvalidID, tag};
    };
    switch (E_WORLD_EVENT(event.MsgType())) {
    case E_WORLD_EVENT::CHARACTER_GAVE: return byCharacter(CharacterActionType::Gave, {});
    case E_WORLD_EVENT::CHARACTER_RECEIVED: return byCharacter(CharacterActionType::Received, {});
    case E_WORLD_EVENT::CHARACTER_SPEAK: return byCharacter(CharacterActionType::Speak, event.GetParam<std::string>(1));
    case E_WORLD_EVENT::CHARACTER_TALK:
        // This event brings an ID instead of a character. Conditions on Position and InteriorRefID
        // therefore fail, and a trigger has to name the actor in a condition to match at all.
        return CharacterAction{
            CharacterActionType::Talk, nullptr, event.GetParam<InstanceID>(0), event.GetParam<std::string>(1)};
    default: return std::nullopt;
    }
}

// "Self" compares IDs, so it also works for an action without a character. Other values are
// expressions that must lead to a CharacterVariable; if one doesn't, the condition fails even with
// NotEqual.
bool TestActor(const Condition& condition, const CharacterAction& action, Talk& speaker) {
    if (condition.value == "Self") return speaker.identity->ID() == action.actorID;
    auto value = speaker.Blackboard->GetReferenceFromExpr(condition.value);
    auto meant = value ? As<CharacterVariable>(value->GetReference()) : nullptr;
    return meant && TestIdentical(condition.operation, meant->Character == action.actor);
}

Verdict TestCharacterCondition(const Condition& condition, const CharacterAction& action, Talk& speaker) {
    auto& [property, value, operation] = condition;
    auto& actor = action.actor;
    switch (property) {
    // Enum values are compared by name as text, so StartsWith and NotStartsWith can be used on
    // them as well.
    case Property::ActionType: return TestText(operation, Name(action.type), value);
    case Property::Actor: return TestActor(condition, action, speaker);
    case Property::ActorType: return TestText(operation, Name(action.actorID.Type), value);
    case Property::ActorID:
        // The value is evaluated as an expression on the speaker's blackboard. Without a resulting
        // number, it is treated like any other unreadable value.
        if (auto number = speaker.Blackboard->GetLongFromExpr(value))
            return TestNumber(operation, action.actorID.No, *number);
        throw UnreadableValue();
    case Property::Position: {
        // Three numbers are required even for Equal: x, y and the range. With "10,20,3" and a
        // character at (12, 20), the distance is 2, so InRange holds, but Equal doesn't.
        auto circle = ReadValues<float>(value, 3);
        return actor && TestPosition(operation, actor->currentPosition, {circle[0], circle[1]}, circle[2]);
    }
    case Property::InteriorRefID:
        // 0 asks for a character outdoors. Any other number asks for one that is indoors and whose
        // object is active.
        if (ReadValue<int32_t>(value) == 0) return actor && actor->isOutdoor;
        return actor && !actor->isOutdoor && actor->object->Active();
    case Property::Tag: return action.tag ? Verdict(TestText(operation, *action.tag, value)) : std::nullopt;
    default: return TestPlace(condition);
    }
}

// If a trigger doesn't say whose action it waits for, only an action of its own character counts.
bool TestCharacterActionEvent(const WaitNode& wait, const EventBase& event, Talk& speaker) {
    auto action = CharacterActionOf(event);
    if (!action) return false;
    if (!AllHold(wait, [&](auto& condition) { return TestCharacterCondition(condition, *action, speaker); }))
        return false;
    // Conditions on a tag or a place don't name an actor. A trigger that only asks for ActionType
    // Gave therefore ignores the gifts of others.
    bool namesActor = std::ranges::any_of(wait.Conditions, [](const Condition& condition) {
        return condition.property == Property::Actor || condition.property == Property::ActorType ||
               condition.property == Property::ActorID;
    });
    return namesActor || (action->actor && action->actor->object == speaker.object);
}

// Selects by the node's whole mask, so a node has to wait for a single kind of event; a
// combination of kinds ends in the default case.
bool HasMatchingEvent(const WaitNode& wait, const EventBase& event, Talk& speaker) {
    // Kept as a function because parameter 0 is a scene object only for some kinds. Reading it up
    // front would throw for a message, whose parameter 0 is text.
    auto concernsSpeaker = [&] { return event.GetParam<Ptr<SceneObject>>(0) == speaker.object; };
    // Clicks and walking in or out of range are ignored during the tutorial and cinematic scenes,
    // whereas messages, timers and actions still get through, so scripted sequences can go on.
    auto playsFreely = [] {
        auto& ui = UIManager::Instance();
        return ui.GetCurrentState() != UIState::Tutorial && !ui.IsCinematicMode();
    };
    try {
        switch (wait.EventBitMask) {
        case EventBits::Click:
        case EventBits::PlayerOutOfRange: return playsFreely() && concernsSpeaker();
        case EventBits::PlayerApproached: return concernsSpeaker() && AllHold(wait, TestPlaceOrHour);
        case EventBits::PlayerInRange: return playsFreely() && TestPlayerInRangeEvent(wait, event, speaker);
        case EventBits::TimedOut: return TestTimedOutEvent(wait, event);
        case EventBits::SpeakMessage: return TestSpeakMessageEvent(wait, event);
        case EventBits::PlayerAction: return TestPlayerActionEvent(wait, event);
        case EventBits::CharacterAction: return TestCharacterActionEvent(wait, event, speaker);
        default: return false;
        }
    } catch (const std::bad_any_cast&) { // the event's parameters don't have the expected types
        // Counts as no match, so the caller simply goes on to the next event.
        return false;
    }
}

// Prepares what the script can refer to. A message supplies its ID as the event variable and its
// target directly, while a timer supplies a value whose reference becomes the target. For other
// kinds both variables stay null.
Match MatchOf(EventBits kind, Ref<EventBase> event) {
    Match match{event, nullptr, nullptr};
    if (kind == EventBits::SpeakMessage) {
        match.eventVar = New<SpeakMessageEventVariable>(event->GetParam<std::string>(0));
        match.targetVar = As<BehaviorTree::IBVariable>(event->GetParam<Ref<Obj>>(1));
    } else if (kind == EventBits::TimedOut) {
        if (auto value = As<BehaviorTree::IBValue>(event->GetParam<Ref<Obj>>(1)))
            match.targetVar = value->GetReference();
    }
    return match;
}
}

std::optional<Match> TestWaitCondition(
    const DialogEventStorage& events, EventBits eventMask, const DialogTriggerStatus& status, Talk& speaker) {
    auto& wait = *status.triggerNode->WaitNode;
    // Visits the kinds from the lowest bit upward, skipping those that aren't both wanted and
    // present: with mask 6 and stored bits 12, only bit 4 is examined. The first event that passes
    // wins, so later ones are not tested. The same status can be tested again with other events,
    // as nothing is recorded in it here.
    for (int bit = 1; bit < int(EventBits::Max); bit <<= 1) {
        if (!HasAny(eventMask & events.Bits(), EventBits(bit))) continue;
        for (auto& event : events.GetEvents(EventBits(bit)))
            if (HasMatchingEvent(wait, *event, speaker)) return MatchOf(wait.EventBitMask, event);
    }
    return std::nullopt;
}
}
