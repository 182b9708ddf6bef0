#pragma once
#include "characters/dialogs/dialog_base.h"
#include "scripting/dialog/dialog_executor.h"

class DialogTriggerStatus;
class PhysicalObject;
class Talk;

// A dialog that runs a piece of a talk's scripts. Whatever goes wrong there ends it, with file and line in the log.
class ScriptDialog : public DialogBase {
public:
    // A script counts as endless when it continues so often without a choice of the player, or runs for so many
    // seconds without a line.
    static constexpr int MostContinues = 100;
    static constexpr double LongestSilence = 30;

    struct Origin { // what a dialog hands on to the one that follows it
        Ptr<Talk> talk;
        Ref<DialogTriggerStatus> triggerStatus;
        Ref<BehaviorTree::Blackboard> blackboard;
    };
    ScriptDialog(Origin origin, Ref<BehaviorTree::Node> startNode);
    ~ScriptDialog() override;

    static std::string Localized(const std::string& key); // the text of the table Dialog, or else the key itself
    void OnStart() override;
    void OnUpdate() override; // one run of the script, unless it waits for the player

protected:
    // What a run has stopped at. Unless the kind says otherwise, that is a fault of the script.
    virtual void OnSuspended(Ref<BehaviorTree::Node> node);
    virtual void OnFinished(Ref<BehaviorTree::Node> pendingNode);
    virtual void OnYielded();
    virtual void SetNodeHandler(Zavivuvev::DialogContext& started); // for its waits
    static bool IsPlayerInState(Zavivuvev::DialogContext&, Zavivuvev::WaitForCharacterStateNode& node);

    // A line of the script as it is said. References may stand in its text, and in the key.
    std::string Worded(const std::string& line) const;

    void StartAt(Ref<BehaviorTree::Node> node);
    bool ContinueToRefID(const std::string& refID); // false: it is empty, or there is no such node
    void Resume();
    void Fail(Ref<BehaviorTree::Node> node, const std::string& message);
    int32_t SpeakerNumber(const std::string& expression) const; // 0: whose talk it is
    Ptr<PhysicalObject> SpeakerOf(int32_t speakerRefID) const;  // null: that NPC is not there

    const Origin origin;
    Ref<Zavivuvev::DialogContext> context;
    bool isRunning = false;
    int continues = 0;

private:
    double resumedAt = 0;
};
