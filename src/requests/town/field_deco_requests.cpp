/*
 * Buys artifacts, and places, moves and removes decorations and name plates. An object is in
 * storage or in the field, so adding and removing apply two sides of one move: ArtifactChangeList
 * for the storage, and a field list for the town. The town's field points may change with it.
 * Decorations and name plates follow the same steps with separate request types, numbers and
 * lists, and the removals share ApplyArtifactRemoval.
 */
#include "requests/town/field_deco_requests.h"
#include "jobs/town/town_change_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/production_events.h"
#include "platform/eventlog/town_events.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "requests/place_request.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"

namespace NetworkHelper {
using namespace Orvo;

// Applies the response after an object has been put back into storage.
template<class Ack, class Changes, class Event>
static void ApplyArtifactRemoval(Ref<Ack> ack, ResponseJobs& jobs, const Changes& changes, Event event) {
    // Passed where adding passes the artifact's table row.
    constexpr int NoFlight = 0;
    jobs.ApplyAssets(ack->ArtifactChangeList);
    PushIf(ack->FieldPointChangeList, Jobs::ApplyTownFieldPointChanges, NoFlight);
    // The list comes as a parameter because its name differs between responses:
    // FieldDecoChangeList for decorations, NamePlateChangeList for name plates.
    jobs.ApplyChanges(changes);
    jobs.Log(event);
}

Ref<NetMessageContext> SendArtifactItemBuy(int artifactRefId) {
    auto req = New<ArtifactItemBuyReq>();
    // No price is sent. The response may charge money or tickets, so both lists are applied along
    // with the new artifact.
    req->ArtifactRef = artifactRefId;
    return Send<ArtifactItemBuyAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList, ack->TicketChangeList, ack->ArtifactChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnArtifactItemBuy);
    });
}

// ---- decorations and tiles

Ref<NetMessageContext> SendFieldDecoAdd(int artifactRefId, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<FieldDecoAddReq>(pos, dir);
    req->ArtifactRef = artifactRefId;
    auto onSuccess = [artifactRefId](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->ArtifactChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        // Skipped when the response has no field points. The table row tells the job which
        // artifact they came from.
        PushIf(ack->FieldPointChangeList, Jobs::ApplyTownFieldPointChanges, artifactRefId);
        jobs.ApplyChanges(ack->FieldDecoChangeList);
        jobs.Log(Analytics::OnFieldDecoAdd);
    };
    return Send<FieldDecoAddAck>(req, onSuccess);
}

Ref<NetMessageContext> SendFieldDecoMove(int64_t fieldDecoId, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<FieldDecoMoveReq>(pos, dir);
    // Numbers are 32 bits wide in the protocol, so a larger fieldDecoId would lose its upper half
    // here.
    req->FieldDecoNo = int32_t(fieldDecoId);
    // A move changes neither storage nor points and logs no event, so applying the one list is
    // enough.
    return SendForChanges(req, &FieldDecoMoveAck::FieldDecoChangeList);
}

void SendFieldDecoRemove(int64_t fieldDecoId) {
    auto req = New<FieldDecoRemoveReq>();
    req->FieldDecoNo = int32_t(fieldDecoId);
    Send<FieldDecoRemoveAck>(req, [](auto ack, auto& jobs) {
        ApplyArtifactRemoval(ack, jobs, ack->FieldDecoChangeList, Analytics::OnFieldDecoRemove);
    });
}

void SendFieldDecoRemoveByRef(int artifactRef) {
    // Names a kind of artifact and a town instead of the number of one decoration.
    auto req = New<FieldDecoRemoveByRefReq>();
    req->ArtifactRef = artifactRef;
    // Read when the request is built, so a change of town before the response doesn't alter what
    // is removed. Town data must be loaded by then.
    req->TownRef = DataManager::Instance().Town->TownRefID;
    Send<FieldDecoRemoveByRefAck>(req, [](auto ack, auto& jobs) {
        ApplyArtifactRemoval(ack, jobs, ack->FieldDecoChangeList, Analytics::OnFieldDecoRemoveByRef);
    });
}

// ---- name plates

Ref<NetMessageContext> SendNamePlateAdd(int artifactRefId, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<NamePlateAddReq>(pos, dir);
    req->ArtifactRef = artifactRefId;
    auto onSuccess = [artifactRefId](auto ack, auto& jobs) {
        // The same steps as for a decoration, except that no quest lists are applied.
        jobs.ApplyAssets(ack->ArtifactChangeList);
        PushIf(ack->FieldPointChangeList, Jobs::ApplyTownFieldPointChanges, artifactRefId);
        jobs.ApplyChanges(ack->NamePlateChangeList);
        // Name plates are logged with the decoration events, here and on removal, so those events
        // cover both.
        jobs.Log(Analytics::OnFieldDecoAdd);
    };
    return Send<NamePlateAddAck>(req, onSuccess);
}

Ref<NetMessageContext> SendNamePlateMove(int64_t fieldDecoNo, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<NamePlateMoveReq>(pos, dir);
    // Despite its name, fieldDecoNo must be a name plate's number; it is not interchangeable with
    // the number of a decoration.
    req->NamePlateNo = int32_t(fieldDecoNo);
    return SendForChanges(req, &NamePlateMoveAck::NamePlateChangeList);
}

void SendNamePlateRemove(int fieldDecoNo) {
    auto req = New<NamePlateRemoveReq>();
    req->NamePlateNo = fieldDecoNo;
    Send<NamePlateRemoveAck>(req, [](auto ack, auto& jobs) {
        ApplyArtifactRemoval(ack, jobs, ack->NamePlateChangeList, Analytics::OnFieldDecoRemove);
    });
}

void SendNamePlateTextChange(int fieldDecoNo, std::string text) {
    auto req = New<NamePlateTextChangeReq>();
    req->NamePlateNo = fieldDecoNo;
    req->Text = text;
    // The plate's list is applied on success. If the server refuses the words, the player gets the
    // alert and the plate's data keeps the old text.
    SendForChanges(req, &NamePlateTextChangeAck::NamePlateChangeList)
        .AlertProhibition(NamePlateResult::BadText, "Alert_Filter_Words");
}
}
