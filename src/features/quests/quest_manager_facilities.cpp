// What QuestManager has to do with facilities and their attractions.
#include "core/game/server_clock.h"
#include "features/quests/quest_manager.h"
#include "protocol/facility.h"
#include "requests/town/facility_attraction_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "state/tables/blueprint_storage.h"

// Asks the server for an attraction only in the player's own town, from the blueprint's level on,
// and if at least one facility is in the Normal state.
void QuestManager::AddFacilityAttraction() {
    auto& data = DataManager::Instance();
    if (!data.IsInMyTown() || data.MyAvatar->Level < BlueprintStorage::GetFacilityAttraction()->Level) return;
    // An attraction that hasn't expired blocks a new one. One whose ExpireAt equals the current
    // time counts as expired, because the comparison is strict.
    if (FacilityAttractionData && FacilityAttractionData->FacilityAttraction->ExpireAt > ServerClock->Now()) return;
    auto isBuilt = [](auto& entry) { return entry.second->FacilityState == Orvo::FacilityState::Normal; };
    if (std::any_of(data.Facilities.begin(), data.Facilities.end(), isBuilt))
        NetworkHelper::SendFacilityAttractionAdd(nullptr);
}

// Without an attraction there is nothing to lock, and the call isn't remembered for a later one.
void QuestManager::LockFacilityAttraction() {
    if (FacilityAttractionData) FacilityAttractionData->isLock = true;
}

void QuestManager::UnlockFacilityAttraction() {
    if (FacilityAttractionData) FacilityAttractionData->isLock = false;
}

void QuestManager::UpdateFacilityAttraction() { isUpdated = true; } // TODO quests: refresh the open quest panel

void QuestManager::OnFacilityBuilt() {
    if (!MainQuestData) return;
    // The action's type is compared as text, so the two names must match strAction letter for
    // letter.
    auto action = MainQuestData->GetActionData(MainQuestData->currentActionId).strAction;
    if (action != "FacilityMove" && action != "FacilityAction") return;
    MainQuestData->isAction = true; // TODO quests: UpdateQuestNotification(MainQuestData)
}

// TODO quests: SendFacilityMainQuestAction and SendFacilityTermQuestAction, each with its type FacilityAction
void QuestManager::OnFacilityUsed(int64_t /*facilityNo*/, int32_t /*facilityRef*/) {}
