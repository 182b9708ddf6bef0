#include "requests/production/farm_requests.h"
#include "jobs/changes/progress_jobs.h"
#include "jobs/production/farm_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/production_events.h"
#include "protocol/farm.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "world/production/farms/farm_controller.h"
#include "world/production/farms/farm_manager.h"

namespace NetworkHelper {
using namespace Orvo;

void SendFarmAdd(int farmRefId, Ref<GrPos> pos, Ref<GOAction<>> nextFun) {
    auto req = New<FarmAddReq>();
    req->FarmRef = farmRefId;
    req->Pos = pos;
    req->TownRef = DataManager::Instance().Town->TownRefID;
    SendToTS(req)->Ack<FarmAddAck>([nextFun](auto ack, auto) {
        if (ack->Result == FarmResult::Success) {
            auto assets = AssetArgs::New(ack->MoneyChangeList);
            auto others = NonAssetArgs::New(ack->MainQuestChangeList, ack->TermQuestChangeList);
            Push(Jobs::ApplyAssets(assets));
            Push(Jobs::ApplyNonAssets(others));
            PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange);
            PushIf(ack->AchievementChangeList, Jobs::ApplyAchievementChange);
            Push([=] { Analytics::OnFarmAdd(EventLogArgs::New(assets, others)); });
        } else
            PushWarning(ack);
        Push(nextFun);
    });
}

void SendFarmMove(int farmNo, Ref<GrPos> pos) {
    auto req = New<FarmMoveReq>();
    req->FarmNo = farmNo;
    req->Pos = pos;
    SendToTS(req)->Ack<FarmMoveAck>([](auto ack, auto) {
        if (ack->Result != FarmResult::Success) return PushWarning(ack);
        PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange);
    });
}

void SendFarmRemove(int farmNo) {
    auto req = New<FarmRemoveReq>();
    req->FarmNo = farmNo;
    SendToTS(req)->Ack<FarmRemoveAck>([](auto ack, auto) {
        if (ack->Result != FarmResult::Success) return PushWarning(ack);
        PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange);
        Push([] { Analytics::OnFarmRemove(); });
    });
}

Ref<NetMessageContext> SendFarmCropAdd(Ref<AssetBasketData> assetBasket, int cropRefID, List<int32_t> targetList) {
    auto req = New<FarmCropAddReq>();
    req->CropRef = cropRefID;
    req->FarmNoList = targetList;
    return SendToTS(req)->Ack<FarmCropAddAck>(ResultName, [assetBasket](auto ack, auto) {
        if (ack->Result != FarmResult::Success) return;
        auto assets = AssetArgs::New(assetBasket, ack->SiloChangeList, ack->BarnChangeList);
        auto others = NonAssetArgs::New(ack->MainQuestChangeList, ack->TermQuestChangeList);
        PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange);
        if (!assets->IsEmpty()) Push(Jobs::AcquireAssets(ScreenCentre, assets, false));
        Push(Jobs::ApplyNonAssets(others));
        Push([=] { Analytics::OnFarmCropAdd(EventLogArgs::New(assets, others)); });
    });
}

Ref<NetMessageContext> SendFarmCropAddByDia(int cropRefID, int farmNo) {
    auto req = New<FarmCropAddNowReq>();
    req->CropRef = cropRefID;
    req->FarmNo = farmNo;
    return SendToTS(req)->Ack<FarmCropAddNowAck>(ResultName, [](auto ack, auto) {
        if (ack->Result != FarmResult::Success) return;
        auto assets = AssetArgs::New(ack->MoneyChangeList);
        auto others = NonAssetArgs::New(ack->MainQuestChangeList, ack->TermQuestChangeList);
        PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange);
        if (!assets->IsEmpty()) Push(Jobs::AcquireAssets(ScreenCentre, assets, false));
        Push(Jobs::ApplyNonAssets(others));
        PushIf(ack->MoneyAchieveEventChangeList, Jobs::ApplyMoneyAchieveEventChanges);
        Push([=] { Analytics::OnFarmCropAddNow(EventLogArgs::New(assets, others)); });
    });
}

Ref<NetMessageContext> SendFarmCropFinishNow(int farmNo, int cropRef, int crystalCost) {
    auto req = New<FarmCropFinishNowReq>();
    req->FarmNo = farmNo;
    req->CropRef = cropRef;
    req->CostCrystalSum = crystalCost;
    return SendToTS(req)->Ack<FarmCropFinishNowAck>(ResultName, [cropRef](auto ack, auto) {
        if (ack->Result != FarmResult::Success) return;
        PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange);
        PushIf(ack->MoneyChangeList, Jobs::ApplyAvatarMoneyChange);
        PushIf(ack->MoneyAchieveEventChangeList, Jobs::ApplyMoneyAchieveEventChanges);
        Push([=] {
            Analytics::OnMoneyChanged(
                EventSources::FarmCropFinishNow, EventLog::WithData(EventKeys::CropRef, cropRef), ack->MoneyChangeList);
        });
    });
}

void SendFarmCropCollect(
    Ref<AssetBasketData> assetBasket, List<int32_t> targetList, Vec3 position, FarmResultAction ackHandler) {
    auto req = New<FarmCropCollectReq>();
    req->FarmNoList = targetList;
    SendToTS(req)->Ack<FarmCropCollectAck>([=](auto ack, auto) {
        if (ack->Result == FarmResult::Success) {
            auto assets = AssetArgs::New(
                assetBasket, ack->LevelChangeList, ack->SiloChangeList, ack->BarnChangeList, ack->SkillChangeList);
            auto others =
                NonAssetArgs::New(ack->MainQuestChangeList, ack->DailyMissionChangeList, ack->TermQuestChangeList);
            PushIf(ack->BingoChangeList, Jobs::ApplyBingoChange);
            PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange);
            PushIf(ack->AchievementChangeList, Jobs::ApplyAchievementChange);
            PushIf(ack->GoalItemEventChangeList, Jobs::ApplyGoalItemEventChange);
            PushIf(ack->GoalAchieveEventChangeList, Jobs::ApplyGoalAchieveEventChange);
            PushIf(ack->GuildRaceOrderChangeList, Jobs::ApplyGuildRaceOrderChanges, false);
            PushIf(ack->WorldActionEventChangeList, Jobs::ApplyWorldActionEventChanges);
            if (!assets->IsEmpty()) Push(Jobs::AcquireAssetsInField(position, 1, assets, true));
            Push(Jobs::ApplyNonAssets(others));
            Push([=] { Analytics::OnFarmCropCollect(EventLogArgs::New(assets, others)); });
        } else if (ack->Result != FarmResult::OverflowStorage)
            PushWarning(ack);
        if (ackHandler) Push([=] { ackHandler(ack->Result); });
    });
}

void SendFarmCropWater(int farmNo, Vec3 position, FarmResultAction ackHandler) {
    auto residentID = DataManager::Instance().Resident->ID;
    FarmManager::Instance().Ctrls.GetOrNull(farmNo)->TryLock();

    auto req = New<FarmCropWaterReq>();
    req->FarmNo = farmNo;
    SendToTS(req)->Ack<FarmCropWaterAck>([=](auto ack, auto) {
        if (ack->Result == FarmResult::Success) {
            auto assets = AssetArgs::New(ack->MoneyChangeList, ack->BarnChangeList, ack->TicketChangeList);
            auto others = NonAssetArgs::New(ack->MainQuestChangeList, ack->DailyMissionChangeList);
            PushIf(ack->BingoChangeList, Jobs::ApplyBingoChange);
            PushIf(ack->FarmWaterBucketInfo, Jobs::ApplyFarmWaterChange);
            PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange);
            PushIf(ack->PenaltyChangeList, Jobs::ApplyPenaltyChange);
            if (!assets->IsEmpty()) Push(Jobs::AcquireAssetsInField(position, 1, assets, false));
            Push(Jobs::ApplyNonAssets(others));
            Push([=] { Analytics::OnFarmCropWater(residentID, EventLogArgs::New(assets, others)); });
        } else if (ack->Result == FarmResult::BadGrowAt)
            WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_CropAlreadyGrown");
        else
            PushWarning(ack);
        Push([=] { ackHandler(ack->Result); });
    });
}

Ref<NetMessageContext> SendFarmCropCollectMulti(List<int32_t> targetList) {
    auto req = New<FarmCropCollectMultiReq>();
    req->FarmNoList = targetList;
    return SendToTS(req)->Ack<FarmCropCollectMultiAck>(ResultName, [](auto ack, auto) {
        if (ack->Result != FarmResult::Success) return;
        auto assets =
            AssetArgs::New(ack->LevelChangeList, ack->SiloChangeList, ack->BarnChangeList, ack->SkillChangeList);
        auto others = NonAssetArgs::New(ack->MainQuestChangeList, ack->DailyMissionChangeList);
        if (!assets->IsEmpty()) Push(Jobs::AcquireAssets(ScreenCentre, assets, false));
        Push(Jobs::ApplyNonAssets(others));
        PushIf(ack->BingoChangeList, Jobs::ApplyBingoChange);
        PushIf(ack->FarmChangeList, Jobs::ApplyFarmChange);
        PushIf(ack->AchievementChangeList, Jobs::ApplyAchievementChange);
        PushIf(ack->GoalItemEventChangeList, Jobs::ApplyGoalItemEventChange);
        PushIf(ack->GoalAchieveEventChangeList, Jobs::ApplyGoalAchieveEventChange);
        PushIf(ack->GuildRaceOrderChangeList, Jobs::ApplyGuildRaceOrderChanges, false);
        Push([=] { Analytics::OnFarmCropCollect(EventLogArgs::New(assets, others)); });
    });
}
}
