#pragma once
#include "characters/dialogs/dialog_base.h"
#include "core/game/instance_id.h"
#include "core/game/manager_base.h"
#include "engine/object/date_time.h"
#include "protocol/names.h"

class BlackboardVariableBase;
class EventStorage;
class Talk;
enum class ChatType : int32_t;

// Runs the dialogues between the player and the people in the town, one at a time. docs/dialogues.md explains how an
// event starts one. It also stores chat messages and shows them above their speakers.
//   DialogManager::Instance().SpeakMessage("MPC_NoPath");      the script that waits for this message provides the text
class DialogManager final : public ManagerBase<DialogManager>, public IUpdatable, public EventListener {
public:
    // ---- the dialogs: dialog_manager.cpp
    void Awake() override;
    void Start() override { talks.clear(); }
    void Update() override;
    void UnloadTown(bool switchTown) override; // drops all dialogs, without calling their OnStop
    bool OnMessage(Ref<EventBase> msg) override;

    Ref<DialogBase> Current; // null: nobody is talking
    bool DialogNow() const { return bool(Current); }
    InstanceID DialogTalkerID() const { return dialogTalkerID; } // the dialog window's speaker, or InvalidID
    void SetDialogTalkerID(InstanceID id) { dialogTalkerID = id; }
    bool IsCameraZoomIn() const { return dialogOpened; }

    // Starts the dialog now or, if another one is running, right after that one and before the queue. If several are
    // opened in the meantime, only the last one starts.
    void Open(Ref<DialogBase> dialog);
    // Puts the dialog first in the queue and removes any speech bubbles that were first. If nothing else is queued, and
    // the dialog isn't a bubble itself, also ends the current bubble.
    void Enqueue(Ref<DialogBase> dialog);
    bool CanExecuteDialog(Ref<DialogBase> dialog) const;
    void Stop();
    void StopBubbleTalk();
    void Close();            // ends the dialog, hides its window, and discards pending events
    void ResetRangeEvents(); // discards events about characters near the player and ends the current speech bubble
    bool TestForSignal() { return std::exchange(eventSignal, false); }
    // Receives the scripts' Event nodes and the events of chosen options. None of these events has any effect.
    static void RequestEvent(
        const std::string& /*eventID*/, const std::string& /*actor*/, const std::string& /*param*/) {}

    // ---- triggers: dialog_manager_triggers.cpp
    void AddTalk(Ptr<Talk> talk);
    void RemoveTalk(Ptr<Talk> talk) { std::erase(talks, talk); }
    void SpawnSystemTalk(); // creates the object that speaks the messages in System.xml
    void ExecuteSystemTriggers();
    void ExecuteNormalTriggers();
    struct TriggerPass {
        bool onlyForcedTrigger = false;
        bool mandatoryEvent = false;
        int64_t speakerID = 0; // the only avatar who may answer; 0: anybody
    };
    bool TriggerDialogEvents(EventStorage& events, TriggerPass pass); // false: no trigger has fired
    void SpeakMessage(std::string messageID);
    // `targetVar` is $Target in the script.
    void SpeakMessage(std::string messageID, Ref<BlackboardVariableBase> targetVar);
    void PlayerSpeak(std::string message);

    // ---- chat: dialog_manager_chat.cpp
    // Messages are shown literally, without evaluating references or markup in them.
    void ChattingNormal(int64_t speakerID, std::string nickname, int16_t level, std::string message, ChatType chatType,
        DateTime sendAt);
    void ChattingMeagaphone(int64_t speakerID, std::string nickname, int16_t level, std::string message,
        Ref<Orvo::AvatarHead> head, ChatType chatType);
    // Shows a bubble above the avatar, if its script waits for ChatMessage. A `timeout` of 0 means the default time.
    void BubbleTalk(int64_t speakerID, std::string message, float timeout);
    void OnChatBubbleShow() { ++chatBubbleCount; }
    void OnChatBubbleHide() { chatBubbleCount = std::max(chatBubbleCount - 1, 0); }

private:
    void Begin(Ref<DialogBase> dialog);
    void UpdateCurrent();
    bool BeginNext();

    Ref<DialogBase> delayedCurrent;
    std::vector<Ref<DialogBase>> pendingDialogs;
    std::vector<Ptr<Talk>> talks;
    Ptr<Talk> sysTalk;
    InstanceID dialogTalkerID;
    bool dialogOpened = false;
    bool eventSignal = false;
    int chatBubbleCount = 0;
};
