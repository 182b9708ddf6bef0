// While the UI is at rest, QuestManager checks the silo and the barn, and requests what is due from the server.
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_news_widget.h"
#include "protocol/facility.h"
#include "protocol/list_search.h"
#include "protocol/order.h"
#include "requests/orders/time_order_requests.h"
#include "requests/quests/quest_requests.h"
#include "requests/town/facility_attraction_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/facility_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/items/t_item.h"
#include "ui/states/manager/ui_manager.h"

static const TimeSpan EventSyncRest = Seconds(2), RetryAfter = Minutes(1);

void QuestManager::Update() {
    if (!GameManager->IsTownActive()) return;
    // While a busy state lasts, this moves ahead with the clock. If a conversation's last update
    // is at 12:00:00, lastUpdateTime becomes 12:00:02, and SyncEventQuest waits until after
    // 12:00:04, because it adds EventSyncRest again.
    DateTime rested = ServerClock->Now() + EventSyncRest;
    switch (UIManager::Instance().GetCurrentState()) {
    case UIState::Idle:
    case UIState::Normal:
        UpdateQuestCondition();
        SyncEventQuest();
        SyncTimeOrder();
        SyncFacilityAttraction();
        break;
    case UIState::Cinematic:
    case UIState::GUIView:
    case UIState::Dialog: lastUpdateTime = rested; break;
    default: lastUpdateTime = std::max(lastUpdateTime, rested);
    }
}

// ---- the silo and the barn

static bool OwnsGoods(int32_t stuffRef, int32_t count) {
    return TItem{TItemType::Stuff, stuffRef, count}.PlayerHasEnough();
}

// Stores the value and returns whether it differs from the old one. Going from false to true
// returns true, and setting true again returns false.
static bool SetAndCheckChanged(bool& flag, bool value) { return std::exchange(flag, value) != value; }

bool QuestManager::CheckStuff(Ref<QuestData> data) {
    if (!data || !data->IsItemSupply(data->currentActionId)) return false;
    auto action = data->GetActionData(data->currentActionId);
    // Also returns true when goods run short and the flag falls back to false, so the panel is
    // refreshed then too.
    return SetAndCheckChanged(data->isAction, OwnsGoods(action.refId, action.count));
}

template<class Box> static bool CanFillAnyBox(List<Ref<Box>> boxes) {
    // One open box that the player can fill is enough. Each kind of box can have its own state
    // type, so Closed is looked up through the type of BoxState.
    return std::ranges::any_of(OrEmpty(boxes), [](auto& box) {
        return box->BoxState != decltype(Box::BoxState)::Closed && OwnsGoods(box->ItemRef, box->ItemCount);
    });
}

bool QuestManager::CheckTimeOrderStuff(Ref<::TimeOrderData> data) {
    return SetAndCheckChanged(data->isAction, CanFillAnyBox(data->TimeOrder->BoxList));
}

bool QuestManager::CheckWillowOrderStuff(Ref<::WillowOrderData> data) {
    return SetAndCheckChanged(data->isAction, CanFillAnyBox(data->WillowOrder->BoxList));
}

void QuestManager::UpdateQuestCondition() {
    auto me = DataManager::Instance().MyAvatar;
    DateTime changedAt = std::max(me->Stuff->ChangedAt.Get(), me->Seed->ChangedAt.Get());
    // With Stuff changed at 10:00 and Seed at 10:05, changedAt is 10:05. After that check, later
    // calls return here until one of them changes again, so the goods aren't compared on every
    // update.
    if (lastStuffChanged >= changedAt) return;
    lastStuffChanged = changedAt;
    const bool isNews = std::exchange(hasCheckedStorages, true); // false at the first check, when the goods may be old

    bool changed = false;
    for (auto& quest : Quests()) {
        if (!CheckStuff(quest)) continue;
        changed = true;
        // There is no news for a step whose goods have just run short, or for a quest that isn't
        // open.
        if (isNews && quest->isAction && quest->IsOpened())
            QuestNewsWidget::ShowProgress(quest, quest->currentActionId);
    }
    auto order = TimeOrderData ? TimeOrderData->TimeOrder : nullptr;
    if (order && order->TimeOrderState == Orvo::TimeOrderState::Accepted && order->ExpireAt > ServerClock->Now())
        changed |= CheckTimeOrderStuff(TimeOrderData);
    if (changed) RefreshQuestPanel();
}

// ---- the server

void QuestManager::SyncEventQuest() {
    const TimeSpan clockMargin = Seconds(5), cycleMargin = Seconds(6);
    DateTime now = ServerClock->Now();
    // Nothing is asked while lastUpdateTime is unset. Update sets it in the states other than Idle
    // and Normal.
    if (lastUpdateTime == DateTime() || now <= lastUpdateTime + EventSyncRest) return;
    if (!BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::EventQuest)) return;

    bool mayAsk = DataManager::Instance().IsInMyTown() && UIManager::Instance().GetCurrentState() == UIState::Normal;
    // Where asking isn't allowed, for example in the Idle state, the next try comes after more
    // than four seconds, not two.
    lastUpdateTime = mayAsk ? now : now + EventSyncRest;
    if (!mayAsk || canEventQuestSyncAt >= now - clockMargin) return;
    NetworkHelper::SendEventQuestSync();
    // Both margins delay the next request. With a cycle of 10 minutes, a request at 12:00:00 sets
    // canEventQuestSyncAt to 12:10:06, and the next one can go out only after 12:10:11.
    int cycle = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::EventQuestOccurCheckCycle);
    canEventQuestSyncAt = now + Minutes(cycle) + cycleMargin;
}

void QuestManager::SyncTimeOrder() {
    DateTime now = ServerClock->Now();
    bool isOffered = TimeOrderData && TimeOrderData->GetStatus().step == OrderStep::Offered;
    if (isOffered && TimeOrderData->TimeOrder->ExpireAt <= now) // otherwise, the NPC's mark would outlast the offer
        UpdateQuestCueOf(TimeOrderData->TimeOrderRef->NpcID);
    if (lastTimeOrderTime >= now - RetryAfter) return;
    if (!DataManager::Instance().IsInMyTown() ||
        !BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::TimeOrder))
        return;
    // A new order is requested only when the current one has run out and IsShowQuest no longer
    // holds it.
    if (TimeOrderData && (TimeOrderData->IsShowQuest() || TimeOrderData->TimeOrder->ExpireAt >= now)) return;
    NetworkHelper::SendTimeOrderAdd(nullptr);
    lastTimeOrderTime = now;
}

void QuestManager::SyncFacilityAttraction() {
    DateTime now = ServerClock->Now();
    if (lastFacilityAttractionTime >= now - RetryAfter) return;
    // Set before the conditions are checked, so this method checks them at most once a minute even
    // if no request is sent. SyncTimeOrder sets its time only when it sends one.
    lastFacilityAttractionTime = now;
    AddFacilityAttraction();
}

void QuestManager::AddFacilityAttraction() {
    auto& data = DataManager::Instance();
    if (!data.IsInMyTown() || data.MyAvatar->Level < BlueprintStorage::GetFacilityAttraction()->Level) return;
    if (FacilityAttractionData && FacilityAttractionData->FacilityAttraction->ExpireAt > ServerClock->Now()) return;
    auto isBuilt = [](auto& entry) { return entry.second->FacilityState == Orvo::FacilityState::Normal; };
    if (std::any_of(data.Facilities.begin(), data.Facilities.end(), isBuilt))
        NetworkHelper::SendFacilityAttractionAdd();
}
