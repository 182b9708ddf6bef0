#pragma once
#include "characters/dialogs/dialog_base.h"
#include "scripting/dialog/dialog_executor.h"

class DialogTriggerStatus;
class PhysicalObject;
class Talk;

// A dialog that runs a part of a Talk's scripts. An error in the script ends it, and is logged with file and line.
class ScriptDialog : public DialogBase {
public:
    // A script is considered endless if it continues this many times without a choice by the player, or runs for this
    // many seconds without a line of text.
    static constexpr int MaxContinues = 100;
    static constexpr double MaxSecondsWithoutText = 30;

    struct Origin { // what a dialog passes on to the next dialog
        Ptr<Talk> talk;
        Ref<DialogTriggerStatus> triggerStatus;
        Ref<BehaviorTree::Blackboard> blackboard;
    };
    ScriptDialog(Origin origin, Ref<BehaviorTree::Node> startNode);
    ~ScriptDialog() override;

    // Returns the key's text in the Dialog table, or the key itself if there is none.
    static std::string TextOfKey(const std::string& key);
    void OnStart() override;
    void OnUpdate() override; // runs the script once, unless it is waiting for the player

protected:
    // Called when the script stops at a node, finishes with one, or yields. By default, stopping and finishing are
    // errors in the script, and yielding becomes one after MaxSecondsWithoutText.
    virtual void OnSuspended(Ref<BehaviorTree::Node> node);
    virtual void OnFinished(Ref<BehaviorTree::Node> pendingNode);
    virtual void OnYielded();
    virtual void SetNodeHandler(Zavivuvev::DialogContext& started); // defines what the script's waiting nodes do
    static bool IsPlayerInState(Zavivuvev::DialogContext&, Zavivuvev::WaitForCharacterStateNode& node);

    // Returns the text of a line in the script. The line and its text can contain references.
    std::string TextOfLine(const std::string& line) const;

    void StartAt(Ref<BehaviorTree::Node> node);
    bool ContinueToRefID(const std::string& refID); // false: the ID is empty or unknown, or the script never ends
    void Resume();
    void Fail(Ref<BehaviorTree::Node> node, const std::string& message);
    int32_t SpeakerRefID(const std::string& expression) const; // 0: the Talk's own character
    Ptr<PhysicalObject> SpeakerOf(int32_t speakerRefID) const; // null: there is no such character

    const Origin origin;
    Ref<Zavivuvev::DialogContext> context;
    bool isRunning = false;
    int continues = 0;

private:
    double resumedAt = 0;
};
