#include "requests/production/mixer_requests.h"
#include "platform/eventlog/production_events.h"
#include "protocol/artifact.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

template<class Req> static Ref<Req> NewMixerRequest(int64_t artifactMixerNo) {
    auto req = New<Req>();
    req->ArtifactMixerNo = int32_t(artifactMixerNo);
    return req;
}

template<class Ack, class F>
static Ref<NetMessageContext> SendToMixer(Ref<Record> req, F onSuccess, Ref<GOAction<>> ackHandler) {
    auto sent = Send<Ack>(req, onSuccess);
    sent.Finally(ackHandler);
    return sent.Context();
}

Ref<NetMessageContext> SendArtifactMixerItemAdd(
    int eventRef, int artifactMixerNo, List<int32_t> itemRefList, Ref<GOAction<>> ackHandler) {
    auto req = NewMixerRequest<ArtifactMixerItemAddReq>(artifactMixerNo);
    req->ArtifactMixerEventRef = eventRef;
    req->ItemRefList = itemRefList;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->ArtifactChangeList);
        jobs.ApplyChanges(ack->ArtifactMixerChangeList);
        jobs.Log(Analytics::OnArtifactMixerItemAdd);
    };
    return SendToMixer<ArtifactMixerItemAddAck>(req, onSuccess, ackHandler);
}

Ref<NetMessageContext> SendArtifactMixerItemRewardCollect(int artifactMixerNo, Ref<GOAction<>> successFun) {
    auto req = NewMixerRequest<ArtifactMixerItemRewardCollectReq>(artifactMixerNo);
    return SendForCaller<ArtifactMixerItemRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->ArtifactChangeList, ack->TicketChangeList);
        jobs.ApplyChanges(ack->ArtifactMixerChangeList);
        if (successFun) Push(successFun->ToAction());
        jobs.Log(Analytics::OnArtifactMixerItemRewardCollect);
    });
}

template<class Ack>
static Ref<NetMessageContext> SendForCrystals(
    Ref<Record> req, void (*event)(Ref<AssetArgs>), Ref<GOAction<>> ackHandler) {
    auto onSuccess = [event](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList, ack->ArtifactMixerChangeList);
        jobs.Log(event);
    };
    return SendToMixer<Ack>(req, onSuccess, ackHandler);
}

Ref<NetMessageContext> SendArtifactMixerItemFinishNow(
    int artifactMixerNo, int costCrystal, Ref<GOAction<>> ackHandler) {
    auto req = NewMixerRequest<ArtifactMixerItemFinishNowReq>(artifactMixerNo);
    req->CostCrystal = costCrystal;
    return SendForCrystals<ArtifactMixerItemFinishNowAck>(req, Analytics::OnArtifactMixerFinishNow, ackHandler);
}

Ref<NetMessageContext> SendArtifactMixerSlotAdd(int artifactMixerNo, Ref<GOAction<>> ackHandler) {
    auto req = NewMixerRequest<ArtifactMixerSlotAddReq>(artifactMixerNo);
    return SendForCrystals<ArtifactMixerSlotAddAck>(req, Analytics::OnArtifactMixerSlotAdd, ackHandler);
}

Ref<NetMessageContext> SendArtifactMixerHelp(int64_t artifactMixerNo, Ref<GOAction<>> ackHandler) {
    auto req = NewMixerRequest<ArtifactMixerHelpReq>(artifactMixerNo);
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->TicketChangeList, ack->FameChangeList);
        jobs.ApplyChanges(ack->TokenChangeList, ack->ArtifactMixerChangeList);
    };
    return SendToMixer<ArtifactMixerHelpAck>(req, onSuccess, ackHandler);
}
}
