/*
 * Sends the requests about specialty makers: placing, moving, removing, collecting, improving, and
 * the offers of helpers. NewMakerRequest fills in the maker's number, ApplyMakerAndPoints queues
 * the changes that several acks share, and LogMaker queues an event that reads the maker after
 * those changes. For that, a function looks up the maker before it sends and lets the callback
 * hold the Ref. Assets must be applied before LogMaker is called, as it takes the assets gathered
 * up to that point.
 */
#include "requests/production/specialty_requests.h"
#include "jobs/production/specialty_jobs.h"
#include "jobs/town/town_change_jobs.h"
#include "platform/eventlog/production_events.h"
#include "protocol/factory.h"
#include "protocol/specialty.h"
#include "requests/place_request.h"
#include "requests/request_helper.h"
#include "state/production/specialty_maker_data.h"
#include "state/town/resident_data.h"

namespace NetworkHelper {
using namespace Orvo;

// For requests whose SpecialtyMakerNo is a single number. SendSpecialtyMakerMove sets it by hand,
// since its request has to start from NewPlaceRequest.
template<class Req> static Ref<Req> NewMakerRequest(int specialtyNo) {
    auto req = New<Req>();
    req->SpecialtyMakerNo = specialtyNo;
    return req;
}

// `flyingRefID`: the table row of the specialty maker whose points fly to the HUD; 0: nothing flies.
template<class Ack> static void ApplyMakerAndPoints(Ack ack, ResponseJobs& jobs, int flyingRefID = 0) {
    jobs.ApplyChanges(ack->SpecialtyMakerChangeList);
    // Queued only if the ack has a FieldPointChangeList, and after the makers' own changes.
    PushIf(ack->FieldPointChangeList, Jobs::ApplyTownFieldPointChanges(ack->FieldPointChangeList, flyingRefID));
}

// Logs the event with the table row that the maker has after the previous jobs. Does nothing if the maker is unknown.
static void LogMaker(ResponseJobs& jobs, void (*event)(int32_t, Ref<AssetArgs>), Ref<SpecialtyMakerData> maker) {
    // The two values are read at different times: the assets now, while the job is queued, and the
    // table row when the job runs. If the earlier jobs take a maker from row 10 to row 11, the
    // event gets 11.
    if (maker) Push([=, assets = jobs.Applied()->Asset] { event(maker->SpecialtyMakerRef->ID, assets); });
}

// Looks in the player's own data as it is at the time of the call. LogMaker checks the result for
// null, so callers may pass it on unchecked.
static Ref<SpecialtyMakerData> MakerNumbered(int no) { return At(DataManager::Instance().SpecialtyMakers, no); }

Ref<NetMessageContext> SendSpecialtyMakerAdd(int specialtyMakerRefID, Ref<GrPos> pos, Blueprint::Direction direction) {
    auto req = NewPlaceRequest<SpecialtyMakerAddReq>(pos, direction);
    req->SpecialtyRef = specialtyMakerRefID;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->SpecialtyChangeList);
        // Passing the table row makes the points fly to the HUD when a maker is placed. Removal,
        // level-up and upgrade leave the default of 0.
        ApplyMakerAndPoints(ack, jobs, specialtyMakerRefID);
        jobs.Log(Analytics::OnSpecialtyMakerAdd, specialtyMakerRefID);
    };
    return Send<SpecialtyMakerAddAck>(req, onSuccess);
}

void SendSpecialtyMakerRemove(int specialtyNo) {
    // Looked up before sending, because the ack's changes can take the removed maker out of
    // DataManager; the captured Ref still leads to its table row for the event.
    auto onSuccess = [maker = MakerNumbered(specialtyNo)](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->SpecialtyChangeList);
        ApplyMakerAndPoints(ack, jobs);
        LogMaker(jobs, Analytics::OnSpecialtyMakerRemove, maker);
    };
    Send<SpecialtyMakerRemoveAck>(NewMakerRequest<SpecialtyMakerRemoveReq>(specialtyNo), onSuccess);
}

Ref<NetMessageContext> SendSpecialtyMakerMove(int specialtyNo, Ref<GrPos> pos, Blueprint::Direction direction) {
    auto req = NewPlaceRequest<SpecialtyMakerMoveReq>(pos, direction);
    req->SpecialtyMakerNo = specialtyNo;
    return SendForChanges(req, &SpecialtyMakerMoveAck::SpecialtyMakerChangeList);
}

Ref<NetMessageContext> SendSpecialtyMakerCollect(int specialtyNo, int specialtyMakerRefID, Vec3 position) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        // Other uses of FromField here leave the height out; this one sets it to 0.
        jobs.AcquireAssets(FromField(position, /*height=*/0), ack->LevelChangeList, ack->SiloChangeList,
            ack->BarnChangeList, ack->TicketChangeList);
        jobs.ApplyChanges(ack->SpecialtyMakerChangeList);
        jobs.Log(Analytics::OnSpecialtyMakerCollect, specialtyMakerRefID);
    };
    // OverflowStorage is handled as a full barn, though the ack can change the silo too.
    return Send<SpecialtyMakerCollectAck>(NewMakerRequest<SpecialtyMakerCollectReq>(specialtyNo), onSuccess)
        .OnResult(SpecialtyResult::OverflowStorage, StorageFullHandler(Blueprint::StuffType::Barn));
}

Ref<NetMessageContext> SendSpecialtyMakerLevelUp(int specialtyNo) {
    // The maker is found now, but its row is read after the level-up has been applied, so the
    // event names the row it has reached.
    auto onSuccess = [=, maker = MakerNumbered(specialtyNo)](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->BarnChangeList);
        ApplyMakerAndPoints(ack, jobs);
        LogMaker(jobs, Analytics::OnSpecialtyMakerLevelUp, maker);
    };
    return Send<SpecialtyMakerLevelUpAck>(NewMakerRequest<SpecialtyMakerLevelUpReq>(specialtyNo), onSuccess);
}

Ref<NetMessageContext> SendSpecialtyMakerUpgrade(int specialtyNo, int materialSpecialtyRef) {
    auto req = NewMakerRequest<SpecialtyMakerUpgradeReq>(specialtyNo);
    req->MaterialSpecialtyRef = materialSpecialtyRef;
    auto onSuccess = [=, maker = MakerNumbered(specialtyNo)](auto ack, auto& jobs) {
        // The materials are spread over three lists, and all go into one ApplyAssets call before
        // the event takes the gathered assets. A level-up uses the barn alone.
        jobs.ApplyAssets(ack->BarnChangeList, ack->TicketChangeList, ack->SpecialtyChangeList);
        ApplyMakerAndPoints(ack, jobs);
        LogMaker(jobs, Analytics::OnSpecialtyMakerUpgrade, maker);
    };
    return Send<SpecialtyMakerUpgradeAck>(req, onSuccess);
}

// ---- helping hands

Ref<NetMessageContext> SendSpecialtyMakerHand(int specialtyNo, int specialtyRefID) {
    // Both values for the event are fixed at sending: specialtyRefID comes from the caller, and
    // the resident's ID is read now in case another resident is loaded before the ack arrives.
    // Resident must not be null.
    auto onSuccess = [=, residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList);
        jobs.ApplyChanges(ack->SpecialtyMakerChangeList);
        // Uses Push and not PushIf, so the hand info is applied on each success.
        Push(Jobs::ApplySpecialtyHandInfo(ack->HandInfo));
        jobs.Log(Analytics::OnSpecialtyMakerHand, specialtyRefID, residentID);
    };
    return Send<SpecialtyMakerHandAck>(NewMakerRequest<SpecialtyMakerHandReq>(specialtyNo), onSuccess)
        .AlertInfo(SpecialtyResult::BadSpecialtyMakerNo, "Specialty_Cannot_Hand") // its owner has just removed it
        .AlertInfo(SpecialtyResult::AlreadyHand, "Alert_AlreadySoldOut");
}

void SendSpecialtyMakerHanderTarget(int specialtyNo, SpecialtyMakerHanderTargetType handerTarget) {
    auto req = NewMakerRequest<SpecialtyMakerHanderTargetReq>(specialtyNo);
    req->HanderTarget = handerTarget;
    SendForChanges(req, &SpecialtyMakerHanderTargetAck::SpecialtyMakerChangeList);
}

// The request names the maker and the decision, but not the helper: handerID and
// specialtyMakerRefID go to the event only.
Ref<NetMessageContext> SendSpecialtyMakerHanderConfirm(
    int specialtyNo, int specialtyMakerRefID, int64_t handerID, bool handerAccept) {
    auto req = NewMakerRequest<SpecialtyMakerHanderConfirmReq>(specialtyNo);
    req->HanderAccept = handerAccept;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->SpecialtyMakerChangeList);
        jobs.Log(Analytics::OnSpecialtyMakerHanderConfirm, specialtyMakerRefID, handerID, handerAccept);
    };
    return Send<SpecialtyMakerHanderConfirmAck>(req, onSuccess)
        .Ignore(SpecialtyResult::AlreadyHanderAccepted) // the offer has just been accepted
        .Ignore(SpecialtyResult::BadAccept);            // the offer has just been declined
}

// Answers the offers of several makers with one request and one decision. Makers 4 and 9 in rows
// 21 and 22 give the list {4, 9} and, on success, two events, one for row 21 and one for row 22.
// The entries must not be null; an empty list is still sent and logs nothing.
void SendSpecialtyMakerHanderConfirmAll(List<Ref<SpecialtyMakerData>> specialtyDatas, bool handerAccept) {
    auto req = New<SpecialtyMakerHanderConfirmAllReq>();
    // SpecialtyMakerNo is a list in this request, so NewMakerRequest doesn't fit; the list is
    // created before the loop appends to it.
    req->SpecialtyMakerNo = New<List<int32_t>>();
    req->HanderAccept = handerAccept;
    std::vector<std::pair<int32_t, int64_t>> handers; // saved here, because the response removes declined helpers
    for (auto& maker : specialtyDatas) {
        req->SpecialtyMakerNo.push_back(int32_t(maker->SpecialtyMakerID));
        handers.emplace_back(maker->SpecialtyMakerRef->ID, maker->HanderId());
    }
    // The callback copies `handers`, since the local vector is gone by the time the ack arrives.
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->SpecialtyMakerChangeList);
        // One event per maker, with the helper saved before sending and the same decision for all.
        for (auto [refID, handerID] : handers)
            jobs.Log(Analytics::OnSpecialtyMakerHanderConfirm, refID, handerID, handerAccept);
    };
    Send<SpecialtyMakerHanderConfirmAllAck>(req, onSuccess);
}
}
