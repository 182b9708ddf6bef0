#pragma once
#include "core/game/manager_base.h"
#include "state/orders/order_data.h"
#include "state/quests/event_quest_data.h"

class NPC;
struct Identity;

// The quests and orders that the player has now; of most kinds there is one at a time, or none. Only the server moves a
// quest on. While a request about one is in flight it is locked, and takes no further step. docs/quests.md is the guide.
// The operations stand in one .cpp for each subject, which the headings below name.
class QuestManager final : public ManagerBase<QuestManager>, public IUpdatable {
public:
    Ref<::MainQuestData> MainQuestData;
    Ref<::SideQuestData> SideQuestData;
    Ref<::TermQuestData> TermQuestData;
    Ref<::TimeOrderData> TimeOrderData;
    Ref<::WillowOrderData> WillowOrderData;
    Ref<::FacilityAttractionData> FacilityAttractionData;
    std::vector<Ref<EventQuestData>> EventQuestDataList; // those that are not closed, newest first
    DateTime canEventQuestSyncAt;                        // when the server may next be asked for event quests
    bool isUpdated = true;                               // the quest panel is to lay its slots out anew

    // ---- keeping them: quest_manager.cpp
    void UnloadGame() override { ClearQuests(); }
    void ClearQuests();
    void SetQuestData(const Orvo::AvatarBag& bag); // a kind that the bag lacks stays as it is

    // Each makes a quest and keeps it. Null, and an error in the log, when the tables lack its row.
    Ref<::MainQuestData> FillMainQuestData(
        int32_t refId, Orvo::MainQuestState state, int32_t action, int32_t value1, int32_t value2, int32_t value3);
    Ref<::SideQuestData> FillSideQuestData(int32_t refId, Orvo::SideQuestState state, int32_t action, int32_t value1);
    Ref<EventQuestData> FillEventQuestData(int32_t refId, Orvo::EventQuestState state, Ref<Orvo::NpcOrder> npcOrder,
        int32_t action, int32_t value1, int32_t value2);

    // The number of the first action that is not done; one beyond the last when all are.
    static int32_t CurrentAction(std::initializer_list<bool> done);

    int32_t MainQuestRef() const { return MainQuestData ? MainQuestData->refId : 0; }
    Ref<EventQuestData> FindQuestById(int32_t refId) const; // null when there is none
    std::vector<Ref<QuestData>> Quests() const;             // main, side and event quests, in this order

    // ---- watching the stores and the clock, while the UI is at rest: quest_manager_syncs.cpp
    void Update() override;
    // Each sets isAction to whether the player holds the goods (of an order: for one of its boxes). True: it has changed.
    static bool CheckStuff(Ref<QuestData> data);
    static bool CheckTimeOrderStuff(Ref<::TimeOrderData> data);
    static bool CheckWillowOrderStuff(Ref<::WillowOrderData> data);
    void AddFacilityAttraction(); // asks the server for one, when one is due

    // ---- the player's steps, and what follows the server's answers: quest_manager_steps.cpp
    void AcceptQuest(Ref<QuestData> quest);
    void NpcTalk(int32_t npcId, Ref<QuestData> data); // only the main quest has such actions
    // Asks first when they are the last seeds. `onHandedOver` runs only when the goods are on their way to the server.
    void NpcOrderSupply(int32_t npcId, Ref<QuestData> quest, Action<> onHandedOver = nullptr);
    bool CloseQuest(Ref<QuestData> questData); // shows its reward. False: it is unfinished, or locked
    void EventQuestRemove(int32_t questRef) { EventQuestRemove(FindQuestById(questRef)); }
    void EventQuestRemove(Ref<EventQuestData> data); // gives it up at once, unless it is finished
    void DropEventQuest(int32_t questRef);           // also a finished one, which the server takes no more

    void OnFacilityBuilt(); // a main quest that waited for one to move or to use can go on
    void OnFacilityUsed(int64_t facilityNo, int32_t facilityRef); // of the player's own, for the quests that ask for it

    void OnMainQuestAction(Ref<::MainQuestData> quest, bool callByDialog) { OnNewState(quest, callByDialog); }
    void OnSideQuestAction(Ref<::SideQuestData> quest, bool callByDialog) { OnNewState(quest, callByDialog); }
    void OnEventQuestAction(Ref<EventQuestData> data);
    void OnEventQuestAccepted(Ref<EventQuestData> data);
    // These do nothing when the player has no such quest.
    void OnMainQuestClosed(int32_t questRef) { MarkClosed(MainQuestData, questRef); }
    void OnSideQuestClosed(int32_t questRef) { MarkClosed(SideQuestData, questRef); }
    void OnEventQuestClosed(int32_t eventRefId) { OnEventQuestClosed(FindQuestById(eventRefId)); }
    void OnEventQuestClosed(Ref<EventQuestData> data);
    void OnTermQuestClosed(int32_t termQuestRef);

    // ---- the panel, the marks above the NPCs, and their talks: quest_manager_cues.cpp
    void UpdateQuestNotification(); // any quest may have changed
    void UpdateQuestNotification(Ref<QuestData> data);
    void UpdateTimeOrder();
    void UpdateWillowOrder() { RefreshPanel(); }
    void UpdateFacilityAttraction() { RefreshPanel(); }
    void ClearQuestNotification();
    void UpdateQuestCue(Ptr<NPC> npc); // null: nobody. At home, whoever has something to offer bears a mark
    void UpdateQuestNpcs();            // when a town has been set up
    void CallEventQuestNpc(const EventQuestData& quest);
    void MainQuestNpcSetting(); // plays the movie that puts the main quest's people in their places

    Ref<QuestData> GetQuestTalk(int32_t npcId) const; // the first that has business with the NPC; null away from home
    static bool HasQuestTalk(Ref<QuestData> data, int32_t npcId);
    bool HasTalk(int32_t npcId) const; // of any quest or order
    void DoQuestTalk(Ptr<Identity> identity, Ref<QuestData> data);

private:
    void UpdateQuestCondition();
    void SyncEventQuest();
    void SyncTimeOrder();
    void SyncFacilityAttraction();

    void SendFacilityMainQuestAction(int32_t facilityNo, int32_t facilityRef);
    void SendFacilityTermQuestAction(int32_t facilityNo, int32_t facilityRef);
    void OnNewState(Ref<QuestData> quest, bool callByDialog);
    void MarkClosed(Ref<QuestData> quest, int32_t questRef);

    void RefreshPanel();
    void UpdateQuestCueOf(int32_t npcId);
    void SpawnEventQuestNpcs();
    bool HasOffer(int32_t npcId) const;

    DateTime lastUpdateTime; // the event quests' sync rests for a while after it; the first of all times: for good
    DateTime lastTimeOrderTime, lastFacilityAttractionTime; // when one was last asked for
    DateTime lastStuffChanged;                              // the stores' newest stamp that has been looked at
    bool hasLookedIntoStores = false;                       // since the server has told the quests
};
