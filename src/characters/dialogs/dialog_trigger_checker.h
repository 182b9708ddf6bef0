// Whether an event is what a trigger waits for. A condition that makes no sense is false, with a line in the log.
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
    Ref<BehaviorTree::IBVariable> eventVar, targetVar; // for the script; most kinds of events have none
};

// The first of the events of `eventMask` that meets the conditions of the status's trigger.
std::optional<Match> TestWaitCondition(
    const DialogEventStorage& events, EventBits eventMask, const DialogTriggerStatus& status, Talk& speaker);
}
