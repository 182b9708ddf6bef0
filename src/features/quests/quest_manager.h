#pragma once
#include "core/game/manager_base.h"
#include "state/orders/order_data.h"
#include "state/quests/event_quest_data.h"
#include "state/quests/quest_data.h"

// The quests and orders that the player has now; of most kinds there is one at a time, or none.
class QuestManager final : public ManagerBase<QuestManager> { // TODO filling them, their progress and their talks
public:
    Ref<::MainQuestData> MainQuestData;
    Ref<::SideQuestData> SideQuestData;
    Ref<::TermQuestData> TermQuestData;
    Ref<::TimeOrderData> TimeOrderData;
    Ref<::WillowOrderData> WillowOrderData;
    Ref<::FacilityAttractionData> FacilityAttractionData;
    std::vector<Ref<EventQuestData>> EventQuestDataList; // newest first

    Ref<EventQuestData> FindQuestById(int32_t refId) const { // null when there is none
        for (auto& quest : EventQuestDataList)
            if (quest->refId == refId) return quest;
        return nullptr;
    }
};
