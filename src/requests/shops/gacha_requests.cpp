#include "requests/shops/gacha_requests.h"
#include "features/random_box/random_box_reward_widget.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// ---- the capsule machine

void SendGachaRenew(Action<> next) {
    SendForChanges(New<GachaRenewReq>(), &GachaRenewAck::GachaChangeList).Finally(next);
}

static auto LeaveMachine(Action<> onRefused) {
    return [onRefused](auto ack, auto&) {
        Push([] { UIManager::Instance().ChangeToBasicState(); });
        PushWarning(ack);
        Push(onRefused);
    };
}

static void OpenCapsule(const GachaPickAck& answer) {
    auto gacha = DataManager::Instance().MyAvatar->Gacha;
    if (!gacha) return;
    gacha->PickCount = answer.PickCount;
    if (auto box = FindBy(gacha->BoxList, &GachaBox::BoxNo, answer.BoxNo)) box->BoxState = answer.BoxState;
}

void SendGachaStart(Action<Ref<GachaPickAck>> onPicked, Action<> onRefused) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        Push([ack] { OpenCapsule(*ack); });
        jobs.ApplyNonAssets(ack->DailyMissionChangeList, ack->MailChangeList);
        jobs.ApplyChanges(ack->AchievementChangeList, ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList);
        Push([=] { onPicked(ack); });
    };
    Send<GachaPickAck>(New<GachaPickReq>(), onSuccess).Otherwise(LeaveMachine(onRefused));
}

void CollectGachaFreeTicket(Action<Ref<GachaFreeTicketCollectAck>> onCollected, Action<> onRefused) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->GachaChangeList);
        Push([=] { onCollected(ack); });
        Push([ack] { Analytics::OnGachaFreeTicketCollect(AssetArgs::New(ack->TicketChangeList)); });
    };
    Send<GachaFreeTicketCollectAck>(New<GachaFreeTicketCollectReq>(), onSuccess).Otherwise(LeaveMachine(onRefused));
}

// ---- mystery boxes

void SendRandomBoxOpen(int slotNo, int randomBoxRef, Action<> next) {
    auto req = New<RandomBoxOpenReq>();
    req->RandomBoxRef = randomBoxRef;
    req->SlotNo = int16_t(slotNo);
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->TicketChangeList);
        jobs.ApplyChanges(ack->RandomBoxChangeList);
        jobs.Log(Analytics::OnRandomBoxOpen, randomBoxRef);
    };
    Send<RandomBoxOpenAck>(req, onSuccess).Finally(next);
}

void SendRandomBoxCoolTimeSkip(int slotNo, int costCrystal, Action<> next) {
    auto req = New<RandomBoxCoolTimeSkipReq>();
    req->CostCrystal = costCrystal;
    req->SlotNo = int16_t(slotNo);
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->RandomBoxChangeList, ack->MoneyAchieveEventChangeList);
        Push([ack] { Analytics::OnMoneyChanged(EventSources::RandomBoxCoolTimeSkip, ack->MoneyChangeList); });
    };
    Send<RandomBoxCoolTimeSkipAck>(req, onSuccess).Finally(next);
}

void SendRandomBoxSlotAdd(Action<> next) {
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        Push([ack] { DataManager::Instance().MyAvatar->RandomBoxSlotCount = ack->NewSlotCount; });
        Push([ack] {
            auto count = EventLog::WithData(EventKeys::Count, ack->NewSlotCount);
            Analytics::OnMoneyChanged(EventSources::RandomBoxSlotAdd, count, ack->MoneyChangeList);
        });
    };
    Send<RandomBoxSlotAddAck>(New<RandomBoxSlotAddReq>(), onSuccess).Finally(next);
}

void SendRandomBoxRewardCollect(Ref<RandomBox> box, Action<> next) {
    auto req = New<RandomBoxRewardCollectReq>();
    req->SlotNo = box->SlotNo;
    auto onSuccess = [box](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RandomBoxChangeList, ack->AchievementChangeList);
        jobs.ApplyNonAssets(ack->MailChangeList);
        Push([=] { RandomBoxRewardWidget::Open(box, ack); });
    };
    Send<RandomBoxRewardCollectAck>(req, onSuccess).Finally(next);
}
}
