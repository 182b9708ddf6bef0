/*
 * Sends the requests about artifact mixers and turns a successful answer into jobs that update the
 * mixer and the player's assets. NewMixerRequest starts the requests with the mixer's number. The
 * two whose ack has a MoneyChangeList share SendForCrystals, since their acks carry the same three
 * lists.
 */
#include "requests/production/mixer_requests.h"
#include "platform/eventlog/production_events.h"
#include "protocol/artifact.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

// Req must have an ArtifactMixerNo of 32 bits. The parameter is wider because
// SendArtifactMixerHelp passes an int64_t, so the number must not exceed 2147483647 or the cast
// changes it.
template<class Req> static Ref<Req> NewMixerRequest(int64_t artifactMixerNo) {
    auto req = New<Req>();
    req->ArtifactMixerNo = int32_t(artifactMixerNo);
    return req;
}

Ref<NetMessageContext> SendArtifactMixerItemAdd(int eventRef, int artifactMixerNo, List<int32_t> itemRefList) {
    auto req = NewMixerRequest<ArtifactMixerItemAddReq>(artifactMixerNo);
    req->ArtifactMixerEventRef = eventRef;
    req->ItemRefList = itemRefList;
    return Send<ArtifactMixerItemAddAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->ArtifactChangeList);
        jobs.ApplyChanges(ack->ArtifactMixerChangeList);
        jobs.Log(Analytics::OnArtifactMixerItemAdd);
    });
}

Ref<NetMessageContext> SendArtifactMixerItemRewardCollect(int artifactMixerNo) {
    auto req = NewMixerRequest<ArtifactMixerItemRewardCollectReq>(artifactMixerNo);
    return Send<ArtifactMixerItemRewardCollectAck>(req, [](auto ack, auto& jobs) {
        // Rewards go through AcquireAssets with a starting place, here the centre, while the
        // artifacts of SendArtifactMixerItemAdd change through ApplyAssets, which takes none.
        jobs.AcquireAssets(FromCentre(), ack->ArtifactChangeList, ack->TicketChangeList);
        jobs.ApplyChanges(ack->ArtifactMixerChangeList);
        jobs.Log(Analytics::OnArtifactMixerItemRewardCollect);
    });
}

// The caller must name Ack, as it can't be deduced from the arguments. The money is applied before
// the event is logged, because Log hands the event the assets gathered so far.
template<class Ack> static Ref<NetMessageContext> SendForCrystals(Ref<Record> req, void (*event)(Ref<AssetArgs>)) {
    return Send<Ack>(req, [event](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList, ack->ArtifactMixerChangeList);
        jobs.Log(event);
    });
}

Ref<NetMessageContext> SendArtifactMixerItemFinishNow(int artifactMixerNo, int costCrystal) {
    auto req = NewMixerRequest<ArtifactMixerItemFinishNowReq>(artifactMixerNo);
    req->CostCrystal = costCrystal;
    return SendForCrystals<ArtifactMixerItemFinishNowAck>(req, Analytics::OnArtifactMixerFinishNow);
}

// Sends no price, unlike SendArtifactMixerItemFinishNow; the ack's MoneyChangeList tells what was
// spent.
Ref<NetMessageContext> SendArtifactMixerSlotAdd(int artifactMixerNo) {
    auto req = NewMixerRequest<ArtifactMixerSlotAddReq>(artifactMixerNo);
    return SendForCrystals<ArtifactMixerSlotAddAck>(req, Analytics::OnArtifactMixerSlotAdd);
}

Ref<NetMessageContext> SendArtifactMixerHelp(int64_t artifactMixerNo) {
    auto req = NewMixerRequest<ArtifactMixerHelpReq>(artifactMixerNo);
    return Send<ArtifactMixerHelpAck>(req, [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->TicketChangeList, ack->FameChangeList);
        jobs.ApplyChanges(ack->TokenChangeList, ack->ArtifactMixerChangeList);
    });
}
}
