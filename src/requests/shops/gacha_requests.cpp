/*
 * Sends the requests of the capsule machine and the mystery boxes and applies their answers.
 * Change lists go to `jobs`; values that arrive outside such a list, like the pick count, the
 * state of the drawn box and the number of slots, are written to MyAvatar by a queued job. Events
 * about money are logged from the lists in the ack.
 */
#include "requests/shops/gacha_requests.h"
#include "features/random_box/random_box_reward_widget.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// ---- the capsule machine

Ref<NetMessageContext> SendGachaRenew() {
    // The member pointer names the list in the ack that has to be applied, so no success handler
    // is needed.
    return SendForChanges(New<GachaRenewReq>(), &GachaRenewAck::GachaChangeList);
}

static void UpdateDrawnBox(const GachaPickAck& response) {
    auto gacha = DataManager::Instance().MyAvatar->Gacha;
    // The avatar may have no machine data when the job runs; the answer is then dropped.
    if (!gacha) return;
    gacha->PickCount = response.PickCount;
    // The box is found by its number, not by its place in the list. An answer with PickCount 3 and
    // BoxNo 5 sets the count to 3 and changes the box numbered 5. If there is no such box, just
    // the count changes.
    if (auto box = FindBy(gacha->BoxList, &GachaBox::BoxNo, response.BoxNo)) box->BoxState = response.BoxState;
}

Ref<NetMessageContext> SendGachaStart() {
    auto onSuccess = [](auto ack, auto& jobs) {
        Push([ack] { UpdateDrawnBox(*ack); });
        jobs.ApplyNonAssets(ack->DailyMissionChangeList, ack->MailChangeList);
        jobs.ApplyChanges(ack->AchievementChangeList, ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList);
    };
    return Send<GachaPickAck>(New<GachaPickReq>(), onSuccess);
}

Ref<NetMessageContext> CollectGachaFreeTicket() {
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->GachaChangeList);
        // The ticket list is used for the log alone. Applying it here too would repeat what the
        // caller does.
        Push([ack] { Analytics::OnGachaFreeTicketCollect(AssetArgs::New(ack->TicketChangeList)); });
    };
    return Send<GachaFreeTicketCollectAck>(New<GachaFreeTicketCollectReq>(), onSuccess)
        .Ignore(GachaResult::BadFreeTicketAt); // the ticket has just been collected
}

// ---- mystery boxes

Ref<NetMessageContext> SendRandomBoxOpen(int slotNo, int randomBoxRef) {
    auto req = New<RandomBoxOpenReq>();
    req->RandomBoxRef = randomBoxRef;
    // The field has 16 bits, so a slot number above 32767 would not arrive intact.
    req->SlotNo = int16_t(slotNo);
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->TicketChangeList);
        jobs.ApplyChanges(ack->RandomBoxChangeList);
        jobs.Log(Analytics::OnRandomBoxOpen, randomBoxRef);
    };
    return Send<RandomBoxOpenAck>(req, onSuccess);
}

Ref<NetMessageContext> SendRandomBoxCoolTimeSkip(int slotNo, int costCrystal) {
    auto req = New<RandomBoxCoolTimeSkipReq>();
    // This is the price the caller knows. What is applied and logged on success is the
    // MoneyChangeList of the ack, not this number.
    req->CostCrystal = costCrystal;
    req->SlotNo = int16_t(slotNo);
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->RandomBoxChangeList, ack->MoneyAchieveEventChangeList);
        Push([ack] { Analytics::OnMoneyChanged(EventSources::RandomBoxCoolTimeSkip, ack->MoneyChangeList); });
    };
    return Send<RandomBoxCoolTimeSkipAck>(req, onSuccess);
}

Ref<NetMessageContext> SendRandomBoxSlotAdd() {
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        // The ack holds the new total, not the increase: with 3 slots and an answer of 4, the
        // count becomes 4. The event below reads the ack as well, so it doesn't depend on this
        // job.
        Push([ack] { DataManager::Instance().MyAvatar->RandomBoxSlotCount = ack->NewSlotCount; });
        Push([ack] {
            auto count = EventLog::WithData(EventKeys::Count, ack->NewSlotCount);
            Analytics::OnMoneyChanged(EventSources::RandomBoxSlotAdd, count, ack->MoneyChangeList);
        });
    };
    return Send<RandomBoxSlotAddAck>(New<RandomBoxSlotAddReq>(), onSuccess);
}

Ref<NetMessageContext> SendRandomBoxRewardCollect(Ref<RandomBox> box) {
    auto req = New<RandomBoxRewardCollectReq>();
    req->SlotNo = box->SlotNo;
    auto onSuccess = [box](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RandomBoxChangeList, ack->AchievementChangeList);
        jobs.ApplyNonAssets(ack->MailChangeList);
        // The widget gets the caller's box, captured before sending, because the changes applied
        // above can alter what the slot holds.
        Push([=] { RandomBoxRewardWidget::Open(box, ack); });
    };
    return Send<RandomBoxRewardCollectAck>(req, onSuccess);
}
}
