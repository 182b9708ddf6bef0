/*
 * Sends the requests about ranches, their livestock and wild animals, and queues the resulting
 * changes when the ack arrives. Two helpers look at the scene at that time and not when the
 * request is sent: PlaceOfLivestock finds where rewards should appear, and SelectRanch brings the
 * player back to a ranch. Where money goes through ApplyChanges instead of an asset call, the
 * event is given the money list explicitly.
 */
#include "requests/production/ranch_requests.h"
#include "platform/eventlog/production_events.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/ranch.h"
#include "requests/place_request.h"
#include "requests/request_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/production/ranches/ranch_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// ---- ranches

Ref<NetMessageContext> SendRanchAdd(int ranchRefId, Ref<GrPos> pos, Blueprint::Direction dir) {
    // NewPlaceRequest takes the position and direction, which leaves the ref of the ranch to be
    // set.
    auto req = NewPlaceRequest<RanchAddReq>(pos, dir);
    req->RanchRef = ranchRefId;
    auto onSuccess = [ranchRefId](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RanchChangeList, ack->MoneyChangeList);
        // The money went through ApplyChanges above, so its list is passed to the event by hand.
        // SendLivestockBuy uses ApplyAssets and needs no such argument.
        jobs.Log(Analytics::OnRanchAdd, ranchRefId, ack->MoneyChangeList);
    };
    return Send<RanchAddAck>(req, onSuccess);
}

Ref<NetMessageContext> SendRanchMove(int ranchNo, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<RanchMoveReq>(pos, dir);
    req->RanchNo = ranchNo;
    return SendForChanges(req, &RanchMoveAck::RanchChangeList);
}

// The request carries only ranchNo; ranchRefID is for the event.
void SendRanchRemove(int ranchNo, int ranchRefID) {
    auto req = New<RanchRemoveReq>();
    req->RanchNo = ranchNo;
    Send<RanchRemoveAck>(req, [ranchRefID](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RanchChangeList);
        jobs.Log(Analytics::OnRanchRemove, ranchRefID);
    });
}

Ref<NetMessageContext> SendRanchComplete(int ranchNo) {
    auto req = New<RanchCompleteReq>();
    req->RanchNo = ranchNo;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RanchChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->SideQuestChangeList, ack->TermQuestChangeList);
        jobs.Log(Analytics::OnRanchComplete);
    };
    return Send<RanchCompleteAck>(req, onSuccess);
}

// Differs from SendRanchComplete in stating a price and in applying the money spent. As with
// removal, ranchRefID is not sent and serves the event alone.
Ref<NetMessageContext> SendRanchCompleteNow(int ranchNo, int ranchRefID, int costCrystalSum) {
    auto req = New<RanchCompleteNowReq>();
    req->RanchNo = ranchNo;
    req->CostCrystalSum = costCrystalSum;
    return Send<RanchCompleteNowAck>(req, [ranchRefID](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->SideQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->RanchChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnRanchCompleteNow, ranchRefID);
    });
}

// ---- livestock

Ref<NetMessageContext> SendLivestockBuy(int livestockRef, int ranchNo) {
    auto req = New<LivestockBuyReq>();
    req->LivestockRef = livestockRef;
    req->RanchNo = ranchNo;
    auto onSuccess = [livestockRef](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->SideQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->LivestockChangeList);
        jobs.Log(Analytics::OnLivestockBuy, livestockRef);
    };
    return Send<LivestockBuyAck>(req, onSuccess);
}

Ref<NetMessageContext> SendLivestockFeedPut(Ref<AssetBasketData> assetBasket, List<Ref<RanchLiveStock>> targetList) {
    auto req = New<LivestockFeedPutReq>();
    req->RanchLiveStockList = targetList;
    return Send<LivestockFeedPutAck>(req, [assetBasket](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->LivestockChangeList);
        // The ack may come without a BarnChangeList; then there is nothing to acquire and the
        // basket is left out.
        if (ack->BarnChangeList) jobs.AcquireAssets(FromCentre(), assetBasket, ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.Log(Analytics::OnLivestockFeed);
    });
}

// Returns the world's origin if the animal isn't in the scene.
static Vec3 PlaceOfLivestock(const RanchLiveStock& animal) {
    // An animal is found by its ranch and its own number together. Its controller can exist while
    // Object is null, so both are checked before the position is read.
    auto ctrl = LivestockManager::Instance().Find(animal.RanchNo, animal.LivestockNo);
    return ctrl && ctrl->Object ? ctrl->GetSceneObject()->WorldPosition() : Vec3();
}

// `targetList` must not be empty, because its first entry is read while the callback is being
// made. All the rewards start from that animal: with targets A, B and C they appear at A.
// `livestockQtys` is not sent; it is kept for the event.
Ref<NetMessageContext> SendLivestockProductCollect(
    Ref<AssetBasketData> assetBasket, List<Ref<RanchLiveStock>> targetList, std::map<int32_t, int32_t> livestockQtys) {
    auto req = New<LivestockProductCollectReq>();
    req->RanchLiveStockList = targetList;
    return Send<LivestockProductCollectAck>(
        req, [assetBasket, first = targetList[0], livestockQtys](auto ack, auto& jobs) {
            jobs.ApplyChanges(ack->BingoChangeList, ack->LivestockChangeList, ack->AchievementChangeList,
                ack->GuildRaceOrderChangeList);
            // The place is looked up now, when the ack is handled, so it follows an animal that
            // has walked on since the request.
            jobs.AcquireAssets(FromField(PlaceOfLivestock(*first)).Rare(), assetBasket, ack->LevelChangeList,
                ack->SiloChangeList, ack->BarnChangeList, ack->SkillChangeList);
            jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList, ack->TermQuestChangeList);
            jobs.ApplyChanges(
                ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->WorldActionEventChangeList);
            jobs.Log(Analytics::OnLivestockProductCollect, livestockQtys);
        });
}

// Does nothing if the player has moved on to something else since the request.
static void SelectRanch(int64_t ranchNo) {
    auto ranch = RanchManager::Instance().Ctrls.GetOrNull(ranchNo);
    auto& ui = UIManager::Instance();
    // The ranch may have been removed or unloaded while the request was under way, and
    // GetSceneObject is called only once both are ruled out. In tutorial mode the selection is
    // left as it is.
    if (!ranch || !ranch->Loaded || ui.IsTutorialMode()) return;
    if (!ui.HasLeftRequestState() && !ui.GetSelectedTarget()) ui.SelectTarget(ranch->GetSceneObject());
}

// The callback keeps its own Ref to the animal: the numbers are read from it now for the request,
// and the ranch number and table row again after the answer.
Ref<NetMessageContext> SendLivestockProductFinishNow(Ref<LivestockData> animal, int crystalCost) {
    auto req = New<LivestockProductFinishNowReq>();
    req->LivestockNo = animal->AnimalNo;
    req->RanchNo = animal->RanchNo;
    req->CostCrystalSum = crystalCost;
    return Send<LivestockProductFinishNowAck>(req, [animal](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->LivestockChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        // Pushed as a job so that the ranch is selected after the livestock and money changes
        // queued above.
        Push([animal] { SelectRanch(animal->RanchNo); });
        jobs.Log(
            Analytics::OnLivestockProductFinishNow, animal->LivestockRef->ID, AssetArgs::New(ack->MoneyChangeList));
    });
}

// ---- wild animals

Ref<NetMessageContext> SendAnimalKick(int64_t animalId, Vec3 position) {
    auto req = New<AnimalCollectReq>();
    // The number is narrowed to 32 bits for the request, so animalId must fit in an int32_t.
    req->AnimalNo = int32_t(animalId);
    return Send<AnimalCollectAck>(req, [position](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->BingoChangeList);
        // The place comes from the caller and is not looked up as for livestock, so it holds even
        // if the animal is gone by now.
        jobs.AcquireAssets(FromField(position).Rare(), ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->WorldActionEventChangeList, ack->AchievementChangeList, ack->AnimalChangeList,
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->GuildRaceOrderChangeList);
        jobs.Log(Analytics::OnAnimalCollect);
    });
}
}
