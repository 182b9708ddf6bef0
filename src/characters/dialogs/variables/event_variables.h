// Script variables that describe what has started a dialog.   $Trigger.TriggeredCount   $Event.MessageID
#pragma once
#include "characters/dialogs/dialog_trigger_status.h"
#include "scripting/variables/blackboard_variable_base.h"

// Declared with its underlying type, so that a button's ID can be stored by value below without
// the header that lists the buttons.
enum class ActionButtonID : int32_t;

class TriggerVariable final : public BlackboardVariableBase {
public:
    explicit TriggerVariable(Ref<DialogTriggerStatus> status)
        : BlackboardVariableBase(BComplexType::Trigger), triggerStatus(std::move(status)) {}
    Result GetProperty(std::string property) override;

private:
    // Shared rather than copied: the count is read from the status at each query, so it isn't
    // frozen when the variable is made.
    const Ref<DialogTriggerStatus> triggerStatus;
};

class SpeakMessageEventVariable final : public BlackboardVariableBase {
public:
    explicit SpeakMessageEventVariable(std::string messageID)
        : BlackboardVariableBase(BComplexType::SpeakMessageEvent), messageID(std::move(messageID)) {}
    Result GetProperty(std::string property) override;

private:
    const std::string messageID;
};

class ActionButtonVariable final : public BlackboardVariableBase {
public:
    explicit ActionButtonVariable(ActionButtonID buttonID)
        : BlackboardVariableBase(BComplexType::ActionButton), buttonID(buttonID) {}
    Result GetProperty(std::string property) override;

private:
    // Kept as the enum value; GetProperty turns it into its name only when a script asks.
    const ActionButtonID buttonID;
};
