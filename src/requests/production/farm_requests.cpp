/*
 * Sends the requests that place, move and remove farm plots and that plant, water, finish and
 * collect crops. A function fills a request record and hands it to Send with a callback, which
 * turns the change lists of the ack into jobs; SendFarmMove has one list to apply and uses
 * SendForChanges instead. The functions themselves change no local state: plots, stock and money
 * follow from the ack. Events are logged after the changes, so that the assets gathered by then
 * can go with them.
 */
#include "requests/production/farm_requests.h"
#include "jobs/production/farm_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/production_events.h"
#include "protocol/farm.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendFarmAdd(int farmRefId, Ref<GrPos> pos) {
    auto req = New<FarmAddReq>();
    req->FarmRef = farmRefId;
    req->Pos = pos;
    // Town must be loaded by now, as it is read without a null check when the request is built.
    req->TownRef = DataManager::Instance().Town->TownRefID;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->FarmChangeList, ack->AchievementChangeList);
        jobs.Log(Analytics::OnFarmAdd);
    };
    return Send<FarmAddAck>(req, onSuccess);
}

Ref<NetMessageContext> SendFarmMove(int farmNo, Ref<GrPos> pos) {
    auto req = New<FarmMoveReq>();
    req->FarmNo = farmNo;
    req->Pos = pos;
    // The member pointer gives SendForChanges both the ack's type and the list to apply, so no
    // callback is needed.
    return SendForChanges(req, &FarmMoveAck::FarmChangeList);
}

void SendFarmRemove(int farmNo) {
    auto req = New<FarmRemoveReq>();
    req->FarmNo = farmNo;
    Send<FarmRemoveAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FarmChangeList);
        jobs.Log(Analytics::OnFarmRemove);
    });
}

// Plants one crop in several plots with a single request: crop 7 with plots 3 and 4 sends CropRef
// 7 and FarmNoList {3, 4}.
Ref<NetMessageContext> SendFarmCropAdd(Ref<AssetBasketData> assetBasket, int cropRefID, List<int32_t> targetList) {
    auto req = New<FarmCropAddReq>();
    req->CropRef = cropRefID;
    req->FarmNoList = targetList;
    return Send<FarmCropAddAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FarmChangeList);
        jobs.AcquireAssets(FromCentre(), assetBasket, ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.Log(Analytics::OnFarmCropAdd);
    });
}

// Takes one plot and no basket, and its ack has a MoneyChangeList in place of the silo and barn
// lists of SendFarmCropAdd.
Ref<NetMessageContext> SendFarmCropAddByDia(int cropRefID, int farmNo) {
    auto req = New<FarmCropAddNowReq>();
    req->CropRef = cropRefID;
    req->FarmNo = farmNo;
    return Send<FarmCropAddNowAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FarmChangeList);
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnFarmCropAddNow);
    });
}

Ref<NetMessageContext> SendFarmCropFinishNow(int farmNo, int cropRef, int crystalCost) {
    auto req = New<FarmCropFinishNowReq>();
    req->FarmNo = farmNo;
    req->CropRef = cropRef;
    // The price is only stated here; the balance changes through the ack's MoneyChangeList.
    req->CostCrystalSum = crystalCost;
    return Send<FarmCropFinishNowAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FarmChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        // Queued behind the changes instead of called at once. The inner lambda copies ack and
        // cropRef, because it can run after the callback has returned.
        Push([=] {
            Analytics::OnMoneyChanged(
                EventSources::FarmCropFinishNow, EventLog::WithData(EventKeys::CropRef, cropRef), ack->MoneyChangeList);
        });
    });
}

Ref<NetMessageContext> SendFarmCropCollect(Ref<AssetBasketData> assetBasket, List<int32_t> targetList, Vec3 position) {
    auto req = New<FarmCropCollectReq>();
    req->FarmNoList = targetList;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->BingoChangeList, ack->FarmChangeList, ack->AchievementChangeList,
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->GuildRaceOrderChangeList,
            ack->WorldActionEventChangeList);
        jobs.AcquireAssets(FromField(position).Rare(), assetBasket, ack->LevelChangeList, ack->SiloChangeList,
            ack->BarnChangeList, ack->SkillChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList, ack->TermQuestChangeList);
        jobs.Log(Analytics::OnFarmCropCollect);
    };
    // OverflowStorage has its own handler, set up for the silo, where flowers and shellfish use
    // the barn.
    return Send<FarmCropCollectAck>(req, onSuccess)
        .OnResult(FarmResult::OverflowStorage, StorageFullHandler(Blueprint::StuffType::Silo));
}

Ref<NetMessageContext> SendFarmCropWater(int farmNo, Vec3 position) {
    auto req = New<FarmCropWaterReq>();
    req->FarmNo = farmNo;
    // The resident's ID is taken now and not in the callback, so the event names the resident from
    // the time of the request, even if DataManager has another one when the ack arrives.
    auto onSuccess = [position, residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->BingoChangeList);
        PushIf(ack->FarmWaterBucketInfo, Jobs::ApplyFarmWaterChange);
        jobs.ApplyChanges(ack->FarmChangeList, ack->PenaltyChangeList);
        jobs.AcquireAssets(FromField(position), ack->MoneyChangeList, ack->BarnChangeList, ack->TicketChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnFarmCropWater, residentID);
    };
    // The crop can finish growing before the request is handled; BadGrowAt then leads to an info
    // alert.
    return Send<FarmCropWaterAck>(req, onSuccess).AlertInfo(FarmResult::BadGrowAt, "Alert_CropAlreadyGrown");
}

// Collects without a basket or a position, so the rewards start from the centre. It logs the same
// event as SendFarmCropCollect.
Ref<NetMessageContext> SendFarmCropCollectMulti(List<int32_t> targetList) {
    auto req = New<FarmCropCollectMultiReq>();
    req->FarmNoList = targetList;
    return Send<FarmCropCollectMultiAck>(req, [](auto ack, auto& jobs) {
        jobs.AcquireAssets(
            FromCentre(), ack->LevelChangeList, ack->SiloChangeList, ack->BarnChangeList, ack->SkillChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->BingoChangeList, ack->FarmChangeList, ack->AchievementChangeList,
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->GuildRaceOrderChangeList,
            ack->WorldActionEventChangeList);
        jobs.Log(Analytics::OnFarmCropCollect);
    });
}
}
