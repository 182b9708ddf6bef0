/*
 * Sends the requests that build, move, upgrade and finish the aquarium, and those that add, sell
 * and feed its fish. Responses that affect what the fish earn queue a job with their
 * FishRewardInfo, mostly through ApplyAquariumAndEarnings. The functions that return nothing take
 * a lock, on the keepnet or the aquarium, and release it through the request's context. Those that
 * return the context take no lock themselves.
 */
#include "requests/town/aquarium_requests.h"
#include "features/fishing/fishing_message_widget.h"
#include "jobs/town/aquarium_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/town_events.h"
#include "protocol/fish.h"
#include "requests/place_request.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/town/aquarium_data.h"
#include "state/town/resident_data.h"

namespace NetworkHelper {
using namespace Orvo;

// Applies what several responses contain: the aquarium's changes, and what its fish earn from now on.
template<class Ack> static void ApplyAquariumAndEarnings(Ref<Ack> ack, ResponseJobs& jobs) {
    // PushIf queues no job if the response has no FishRewardInfo; the earnings then stay as they
    // are.
    jobs.ApplyChanges(ack->AquariumChangeList);
    PushIf(ack->FishRewardInfo, Jobs::ApplyAquariumChangeFishReward);
}

// Returns null if there is no aquarium, or if another request about it is pending.
static Ref<AquariumData> LockAquarium() {
    // TryLock also takes the lock, so an aquarium returned from here is already locked. The caller
    // must pass it to Unlock on its request, or later requests about it would be refused.
    auto aquarium = DataManager::Instance().GetBuilding<AquariumData>();
    return aquarium && aquarium->TryLock() ? aquarium : nullptr;
}

// ---- the building

Ref<NetMessageContext> SendAquariumAdd(int aquariumRefID, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<AquariumAddReq>(pos, dir);
    req->AquariumRef = aquariumRefID;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->AquariumChangeList);
        // The event reads the building from the change list. SendAquariumUpgrade logs the same
        // event, so construction and upgrades are told apart only by that list.
        jobs.Log(Analytics::OnAquariumConstruct, ack->AquariumChangeList);
    };
    return Send<AquariumAddAck>(req, onSuccess);
}

Ref<NetMessageContext> SendAquariumMove(Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<AquariumMoveReq>(pos, dir);
    // A move has no price, so the aquarium's changes are all there is to apply.
    return SendForChanges(req, &AquariumMoveAck::AquariumChangeList);
}

Ref<NetMessageContext> SendAquariumUpgrade(int aquariumRefID) {
    auto req = New<AquariumUpgradeReq>();
    req->AquariumRef = aquariumRefID;
    return Send<AquariumUpgradeAck>(req, [](auto ack, auto& jobs) {
        // Unlike the first construction, an upgrade can also use up items from the barn.
        jobs.ApplyAssets(ack->MoneyChangeList, ack->BarnChangeList);
        jobs.ApplyChanges(ack->AquariumChangeList);
        jobs.Log(Analytics::OnAquariumConstruct, ack->AquariumChangeList);
    });
}

Ref<NetMessageContext> SendAquariumComplete() {
    // The helper serves directly as the handler. Its template argument must be written out,
    // because Send needs one definite function.
    return Send<AquariumCompleteAck>(New<AquariumCompleteReq>(), ApplyAquariumAndEarnings<AquariumCompleteAck>);
}

Ref<NetMessageContext> SendAquariumCompleteNow(int aquariumRefID, int costCrystalSum) {
    auto req = New<AquariumCompleteNowReq>();
    // Only the cost is sent. `aquariumRefID` is just for the event log below.
    req->CostCrystalSum = costCrystalSum;
    return Send<AquariumCompleteNowAck>(req, [=](auto ack, auto& jobs) {
        ApplyAquariumAndEarnings(ack, jobs);
        jobs.ApplyChanges(ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        // The copy of `ack` keeps the response alive until this job runs.
        Push([=] {
            auto aquarium = EventLog::WithData(EventKeys::AquariumRef, aquariumRefID);
            Analytics::OnMoneyChanged(EventSources::AquariumCompleteNow, aquarium, ack->MoneyChangeList);
        });
    });
}

// ---- the fish

void SendAquariumFishAdd(int fishRefID, int16_t fishGrade, int fishSize) {
    // The keepnet is locked, not the aquarium, because the fish leaves the keepnet. A second tap
    // during the request can't send the same fish again.
    auto keepnet = LockStorage->Keepnet;
    if (!keepnet->TryLock()) return;
    auto req = New<AquariumFishAddReq>();
    req->FishRef = fishRefID;
    req->FishGrade = fishGrade;
    req->FishSize = fishSize;
    auto onSuccess = [=](auto ack, auto& jobs) {
        ApplyAquariumAndEarnings(ack, jobs);
        jobs.ApplyChanges(ack->FishKeepnetChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList);
        jobs.Log(Analytics::OnAquariumFishAdd, fishRefID);
    };
    // River and sea fish have separate tanks, each with its own error, but the message is the
    // same, so one action serves both.
    Action<> tellOfFullTank = [] {
        JobHelper::PushUI(/*viaJob=*/false, [] { FishingMessageWidget::Open(FishingMessage::AquariumFull); });
    };
    // Without this Unlock, the TryLock above would fail from then on, and no more fish could be
    // added.
    Send<AquariumFishAddAck>(req, onSuccess)
        ->Unlock(keepnet)
        ->OnCatch("OverflowRiverFishTank", tellOfFullTank)
        ->OnCatch("OverflowSeaFishTank", tellOfFullTank);
}

Ref<NetMessageContext> SendAquariumFishSell(int fishNo, int fishRefID) {
    auto req = New<AquariumFishRemoveReq>();
    // `fishNo` tells the server which fish is meant; `fishRefID` is only logged.
    req->FishNo = fishNo;
    return Send<AquariumFishRemoveAck>(req, [=](auto ack, auto& jobs) {
        ApplyAquariumAndEarnings(ack, jobs);
        jobs.Log(Analytics::OnAquariumFishSell, fishRefID);
    });
}

void SendAquariumFishRewardCollect(int reward, Ptr<SceneObject> target) {
    auto aquarium = LockAquarium();
    if (!aquarium) return;
    auto req = New<AquariumFishRewardCollectReq>();
    req->Reward = reward;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // Called directly, since this handler has no AquariumChangeList to apply as the helper
        // would.
        PushIf(ack->FishRewardInfo, Jobs::ApplyAquariumChangeFishReward);
        // `target` is tested when the response arrives, not at the call, because the object may be
        // gone by then. The coins then start from the centre.
        jobs.AcquireAssets(target ? FromField(target->WorldPosition()) : FromCentre(), ack->MoneyChangeList);
        jobs.Log(Analytics::OnAquariumFishRewardCollect, ack->MoneyChangeList);
    };
    Send<AquariumFishRewardCollectAck>(req, onSuccess)->Unlock(aquarium);
}

void SendAquariumFishFeed(Blueprint::FishHabitat habitat) {
    auto aquarium = LockAquarium();
    if (!aquarium) return;
    auto req = New<AquariumFishFeedReq>();
    req->Habitat = habitat;
    // The resident's ID is read while sending. If it were read on the response, the player might
    // already be in another town, and the event would name the wrong resident.
    auto onSuccess = [=, residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        PushIf(ack->AquariumFishFeedInfo, Jobs::ApplyAquariumFishFeedChange);
        jobs.ApplyChanges(ack->AquariumChangeList, ack->PenaltyChangeList);
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList, ack->TicketChangeList);
        jobs.Log(Analytics::OnAquariumFishFeed, residentID, habitat);
    };
    Send<AquariumFishFeedAck>(req, onSuccess)->Unlock(aquarium);
}

void SendAquariumFishFeedRewardCollect(Blueprint::FishHabitat habitat) {
    auto aquarium = LockAquarium();
    if (!aquarium) return;
    auto req = New<AquariumFishFeedRewardCollectReq>();
    req->Habitat = habitat;
    // This response brings no assets, so only the aquarium's changes are applied.
    SendForChanges(req, &AquariumFishFeedRewardCollectAck::AquariumChangeList)->Unlock(aquarium);
}
}
