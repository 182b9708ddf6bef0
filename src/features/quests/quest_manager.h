#pragma once
#include "core/game/manager_base.h"
#include "state/orders/order_data.h"
#include "state/quests/event_quest_data.h"

class NPC;
struct Identity;

// The player's current quests and orders. There is at most one of each kind at a time, except for event quests. Only
// the server advances a quest. While a request about a quest is pending, the quest is locked, and the player can't
// continue it. See docs/quests.md. The headings below name the .cpp files that define the functions.
class QuestManager final : public ManagerBase<QuestManager>, public IUpdatable {
public:
    Ref<::MainQuestData> MainQuestData;
    Ref<::SideQuestData> SideQuestData;
    Ref<::TermQuestData> TermQuestData;
    Ref<::TimeOrderData> TimeOrderData;
    Ref<::WillowOrderData> WillowOrderData;
    Ref<::FacilityAttractionData> FacilityAttractionData;
    std::vector<Ref<EventQuestData>> EventQuestDataList; // the event quests that aren't closed, newest first
    DateTime canEventQuestSyncAt;                        // when event quests can be requested again
    bool isUpdated = true;                               // the quest panel must lay out its slots again

    // ---- storing the quests: quest_manager.cpp
    void UnloadGame() override { ClearQuests(); }
    void ClearQuests();
    void SetQuestData(const Orvo::AvatarBag& bag); // kinds of quests that aren't in the bag stay unchanged

    // These functions create a quest, and store it unless it is a closed event quest. They return null, and log an
    // error, if the quest has no table row.
    Ref<::MainQuestData> FillMainQuestData(
        int32_t refId, Orvo::MainQuestState state, int32_t action, int32_t value1, int32_t value2, int32_t value3);
    Ref<::SideQuestData> FillSideQuestData(int32_t refId, Orvo::SideQuestState state, int32_t action, int32_t value1);
    Ref<EventQuestData> FillEventQuestData(int32_t refId, Orvo::EventQuestState state, Ref<Orvo::NpcOrder> npcOrder,
        int32_t action, int32_t value1, int32_t value2);

    // Returns the number of the first action that isn't done. If all are done, returns the last action's number plus 1.
    static int32_t FirstUndoneAction(std::initializer_list<bool> done);

    int32_t MainQuestRef() const { return MainQuestData ? MainQuestData->refId : 0; }
    Ref<EventQuestData> FindQuestById(int32_t refId) const; // null: there is none
    std::vector<Ref<QuestData>> Quests() const;             // main, side and event quests, in this order

    // ---- checking the silo, the barn and the time, while the UI is at rest: quest_manager_syncs.cpp
    void Update() override;
    // These functions set isAction to whether the player has the goods for the quest or, for an order, the goods for
    // one of its boxes. They return true if isAction has changed.
    static bool CheckStuff(Ref<QuestData> data);
    static bool CheckTimeOrderStuff(Ref<::TimeOrderData> data);
    static bool CheckWillowOrderStuff(Ref<::WillowOrderData> data);
    void AddFacilityAttraction(); // requests an attraction from the server if one is due

    // ---- the player's steps, and the server's responses: quest_manager_steps.cpp
    void AcceptQuest(Ref<QuestData> quest);
    void NpcTalk(int32_t npcId, Ref<QuestData> data); // does nothing unless `data` is the main quest
    // Hands over the goods that the quest asks for. If these are the player's last seeds of a crop, asks for
    // confirmation first. Calls `onHandedOver` once the goods have been sent.
    void NpcOrderSupply(int32_t npcId, Ref<QuestData> quest, Action<> onHandedOver = nullptr);
    bool CloseQuest(Ref<QuestData> questData); // shows the quest's reward; false: the quest is unfinished or locked
    void EventQuestRemove(int32_t questRef) { EventQuestRemove(FindQuestById(questRef)); }
    void EventQuestRemove(Ref<EventQuestData> data); // gives up the quest immediately, unless it is finished
    void ForceRemoveEventQuest(int32_t questRef);    // gives up the quest, even if it is finished

    void OnFacilityBuilt(); // call this after a facility is built, because a main quest may be waiting for it
    // Call this when the player uses one of their own facilities, for the quests that ask for that.
    void OnFacilityUsed(int64_t facilityNo, int32_t facilityRef);

    void OnMainQuestAction(Ref<::MainQuestData> quest, bool callByDialog) { OnQuestAdvanced(quest, callByDialog); }
    void OnSideQuestAction(Ref<::SideQuestData> quest, bool callByDialog) { OnQuestAdvanced(quest, callByDialog); }
    void OnEventQuestAction(Ref<EventQuestData> data);
    void OnEventQuestAccepted(Ref<EventQuestData> data);
    // These functions do nothing if the player has no such quest.
    void OnMainQuestClosed(int32_t questRef) { MarkClosed(MainQuestData, questRef); }
    void OnSideQuestClosed(int32_t questRef) { MarkClosed(SideQuestData, questRef); }
    void OnEventQuestClosed(int32_t eventRefId) { OnEventQuestClosed(FindQuestById(eventRefId)); }
    void OnEventQuestClosed(Ref<EventQuestData> data);
    void OnTermQuestClosed(int32_t termQuestRef);

    // ---- the panel, the marks above the NPCs, and what they say: quest_manager_cues.cpp
    void UpdateQuestNotification(); // call this when any quest may have changed
    void UpdateQuestNotification(Ref<QuestData> data);
    void UpdateTimeOrder();
    void UpdateWillowOrder() { RefreshQuestPanel(); }
    void UpdateFacilityAttraction() { RefreshQuestPanel(); }
    void ClearQuestNotification();
    void UpdateQuestCue(Ptr<NPC> npc); // at home, shows or hides the mark above the NPC; null: does nothing
    void UpdateQuestNpcs();            // call this after a town is set up
    void PlaceEventQuestNpc(const EventQuestData& quest);
    void MainQuestNpcSetting(); // plays the movie that places the main quest's NPCs

    // Returns the first quest that the NPC can talk about. Returns null if there is none, or away from home.
    Ref<QuestData> GetQuestTalk(int32_t npcId) const;
    static bool HasQuestTalk(Ref<QuestData> data, int32_t npcId);
    bool HasTalk(int32_t npcId) const; // whether the NPC has something to say about any quest, or about the time order
    void DoQuestTalk(Ptr<Identity> identity, Ref<QuestData> data);

private:
    void UpdateQuestCondition();
    void SyncEventQuest();
    void SyncTimeOrder();
    void SyncFacilityAttraction();

    void SendFacilityMainQuestAction(int32_t facilityNo, int32_t facilityRef);
    void SendFacilityTermQuestAction(int32_t facilityNo, int32_t facilityRef);
    void OnQuestAdvanced(Ref<QuestData> quest, bool callByDialog);
    void MarkClosed(Ref<QuestData> quest, int32_t questRef);

    void RefreshQuestPanel();
    void UpdateQuestCueOf(int32_t npcId);
    void SpawnEventQuestNpcs();
    bool HasOffer(int32_t npcId) const;

    DateTime lastUpdateTime; // event quests aren't requested until a few seconds after this time; DateTime(): never
    // When a time order was last requested, and when it was last checked whether an attraction is due.
    DateTime lastTimeOrderTime, lastFacilityAttractionTime;
    DateTime lastStuffChanged;       // the latest change to the silo or the barn that has been checked
    bool hasCheckedStorages = false; // the silo and the barn have been checked since the server last sent the quests
};
