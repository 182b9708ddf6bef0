// Checks whether an event is the one that a trigger waits for. An invalid condition counts as false, and is logged.
#pragma once
#include "characters/dialogs/event_storage.h"
#include "scripting/behaviortree/blackboard.h"
#include <optional>

class DialogTriggerStatus;
class Talk;

namespace DialogTriggerChecker {
NAMED_ENUM(PlayerActionType, Speak, LevelUp, PhoneAnswered)
NAMED_ENUM(CharacterActionType, Received, Gave, Speak, Talk)

struct Match {
    Ref<EventBase> event;
    Ref<BehaviorTree::IBVariable> eventVar, targetVar; // passed to the script; null for most kinds of events
};

// Returns the first event of the kinds in `eventMask` that meets the conditions of the status's trigger.
std::optional<Match> TestWaitCondition(
    const DialogEventStorage& events, EventBits eventMask, const DialogTriggerStatus& status, Talk& speaker);
}
