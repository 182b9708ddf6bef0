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

// Runs the dialogues between the player and the people of the town, one at a time; docs/dialogues.md tells how an event
// becomes one. It also files the lines of chat, and shows them over their speakers.
//   DialogManager::Instance().SpeakMessage("MPC_NoPath");      whichever script waits for that message says its words
class DialogManager final : public ManagerBase<DialogManager>, public IUpdatable, public EventListener {
public:
    // ---- the dialogs: dialog_manager.cpp
    void Awake() override;
    void Start() override { talks.clear(); }
    void Update() override;
    void UnloadTown(bool switchTown) override; // forgets all dialogs, without stopping them
    bool OnMessage(Ref<EventBase> msg) override;

    Ref<DialogBase> Current; // none: nobody talks
    bool DialogNow() const { return bool(Current); }
    InstanceID DialogTalkerID() const { return dialogTalkerID; } // of whom the window shows; else the invalid one
    void SetDialogTalkerID(InstanceID id) { dialogTalkerID = id; }
    bool IsCameraZoomIn() const { return dialogOpened; }

    void Open(Ref<DialogBase> dialog);    // now, or else before all that are queued, in place of the one that was next
    void Enqueue(Ref<DialogBase> dialog); // the latest starts first; bubbles give way to it
    bool CanExecuteDialog(Ref<DialogBase> dialog) const;
    void Stop();
    void StopBubbleTalk();
    void Close();            // also hides the window, and drops the events that wait
    void ResetRangeEvents(); // nobody remarks on the player's passing by just now
    bool TestForSignal() { return std::exchange(eventSignal, false); }
    // Gets the scripts' Event nodes and the events of chosen options. The game has none that does anything.
    static void RequestEvent(
        const std::string& /*eventID*/, const std::string& /*actor*/, const std::string& /*param*/) {}

    // ---- what sets them off: dialog_manager_triggers.cpp
    void AddTalk(Ptr<Talk> talk);
    void RemoveTalk(Ptr<Talk> talk) { std::erase(talks, talk); }
    void SpawnSystemTalk(); // who talks by System.xml
    void ExecuteSystemTriggers();
    void ExecuteNormalTriggers();
    struct TriggerPass {
        bool onlyForcedTrigger = false;
        bool mandatoryEvent = false;
        int64_t speakerID = 0; // of the only avatar who may answer; 0: anybody
    };
    bool TriggerDialogEvents(EventStorage& events, TriggerPass pass); // false: no trigger has fired
    void SpeakMessage(std::string messageID);
    void SpeakMessage(std::string messageID, Ref<BlackboardVariableBase> targetVar); // the script's $Target
    void PlayerSpeak(std::string message);

    // ---- chat: dialog_manager_chat.cpp. A message is shown letter for letter: it is neither script nor markup.
    void ChattingNormal(int64_t speakerID, std::string nickname, int16_t level, std::string message, ChatType chatType,
        DateTime sendAt);
    void ChattingMeagaphone(int64_t speakerID, std::string nickname, int16_t level, std::string message,
        Ref<Orvo::AvatarHead> head, ChatType chatType);
    // Over an avatar of the town whose script waits for ChatMessage. A `timeout` of 0 is the usual time.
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
