/*
 * Gives scripts the one property that each variable about a dialog's start has, as a number or
 * text; names are compared exactly, and other names give null.
 */
#include "characters/dialogs/variables/event_variables.h"
#include "ui/states/target_actions/action_button_id.h"

TriggerVariable::Result TriggerVariable::GetProperty(std::string property) {
    return property == "TriggeredCount" ? Int(triggerStatus->TriggeredCount()) : Null();
}

SpeakMessageEventVariable::Result SpeakMessageEventVariable::GetProperty(std::string property) {
    return property == "MessageID" ? Text(messageID) : Null();
}

ActionButtonVariable::Result ActionButtonVariable::GetProperty(std::string property) {
    return property == "ButtonID" ? Text(::Name(buttonID)) : Null();
}
