#pragma once
#include "core/game/manager_base.h"
#include "state/orders/order_data.h"
#include "state/quests/event_quest_data.h"

class NPC;

// The quests and orders that the player has now; of most kinds there is one at a time, or none.
class QuestManager final : public ManagerBase<QuestManager> { // TODO their progress, locks, syncs and talks
public:
    Ref<::MainQuestData> MainQuestData;
    Ref<::SideQuestData> SideQuestData;
    Ref<::TermQuestData> TermQuestData;
    Ref<::TimeOrderData> TimeOrderData;
    Ref<::WillowOrderData> WillowOrderData;
    Ref<::FacilityAttractionData> FacilityAttractionData;
    std::vector<Ref<EventQuestData>> EventQuestDataList; // those that are not closed, newest first
    DateTime canEventQuestSyncAt;                        // when the server may next be asked for event quests

    void UnloadGame() override { ClearQuests(); }
    void ClearQuests();
    void SetQuestData(const Orvo::AvatarBag& bag); // a kind that the bag lacks stays as it is

    // Each makes a quest and keeps it. Null, and an error in the log, when the tables lack its row.
    Ref<::MainQuestData> FillMainQuestData(
        int32_t refId, Orvo::MainQuestState state, int32_t action, int32_t value1, int32_t value2, int32_t value3);
    Ref<::SideQuestData> FillSideQuestData(int32_t refId, Orvo::SideQuestState state, int32_t action, int32_t value1);
    Ref<EventQuestData> FillEventQuestData(int32_t refId, Orvo::EventQuestState state, Ref<Orvo::NpcOrder> npcOrder,
        int32_t action, int32_t value1, int32_t value2);

    bool isUpdated = false; // the quest panel lays its slots out anew when it next opens

    // ---- facilities: quest_manager_facilities.cpp
    void AddFacilityAttraction(); // asks the server for one, when one is due
    void LockFacilityAttraction();
    void UnlockFacilityAttraction();
    void UpdateFacilityAttraction(); // it has changed
    void OnFacilityBuilt();          // a main quest that waited for one to move or to use can go on
    void OnFacilityUsed(int64_t facilityNo, int32_t facilityRef); // of the player's own, for the quests that ask for it

    void UpdateQuestCue(Ptr<NPC>) {} // TODO the mark above an NPC who has a quest

    // The number of the first action that is not done; one beyond the last when all are.
    static int32_t CurrentAction(std::initializer_list<bool> done);

    int32_t MainQuestRef() const { return MainQuestData ? MainQuestData->refId : 0; }
    Ref<EventQuestData> FindQuestById(int32_t refId) const; // null when there is none
};
