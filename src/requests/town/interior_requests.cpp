#include "requests/town/interior_requests.h"
#include "features/placement/place_indoor_widget.h"
#include "jobs/town/house_jobs.h"
#include "platform/eventlog/reward_events.h"
#include "platform/eventlog/town_events.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "requests/request_helper.h"
#include "ui/framework/widget_manager.h"

namespace NetworkHelper {
using namespace Orvo;

static void RefreshIndoorCatalogue() {
    WidgetManager::Instance().TryWith<PlaceIndoorWidget>([](auto catalogue) { catalogue->ApplyFurnitureChanged(); });
}

// ---- furniture

static void WarnAndRestoreFurniture(Ref<Record> ack, AnswerJobs&) {
    Push(Jobs::ShowFurnitureAsKept);
    PushWarning(ack);
}

void SendDecoItemAdd(int itemRefId, Ref<GrPos3> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun) {
    auto req = New<DecoItemAddReq>();
    req->FurnitureRef = itemRefId;
    req->Pos = pos;
    req->Direction = dir;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->FurnitureChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->DecoItemChangeList, ack->HouseChangeList);
        jobs.Log(Analytics::OnDecoItemAdd);
        Push(RefreshIndoorCatalogue); // the player may have gone back to it long ago
    };
    Send<DecoItemAddAck>(req, onSuccess).Finally(nextFun);
}

void SendDecoItemMove(int64_t decoId, Ref<GrPos3> pos, Blueprint::Direction dir) {
    auto req = New<DecoItemMoveReq>();
    req->DecoItemNo = int32_t(decoId);
    req->Pos = pos;
    req->Direction = dir;
    SendForChanges(req, &DecoItemMoveAck::DecoItemChangeList).Otherwise(WarnAndRestoreFurniture);
}

void SendDecoItemRemove(int64_t decoId, Action<> nextFun) {
    auto req = New<DecoItemRemoveReq>();
    req->DecoItemNo = int32_t(decoId);
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->FurnitureChangeList);
        jobs.ApplyChanges(ack->DecoItemChangeList, ack->HouseChangeList);
        jobs.Log(Analytics::OnDecoItemRemove);
    };
    Send<DecoItemRemoveAck>(req, onSuccess).Otherwise(WarnAndRestoreFurniture).Finally(nextFun);
}

void SendFurnitureCollectionReward(int collectionRefID, Ref<GOAction<>> equipHandler) {
    auto req = New<FurnitureCollectionRewardCollectReq>();
    req->CollectionRef = collectionRefID;
    Send<FurnitureCollectionRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->FurnitureCollectionChangeList);
        jobs.Log(Analytics::OnFurnitureCollectionReward, collectionRefID);
        Push(equipHandler);
    });
}

// ---- coverings

template<class Ack, class Changes, class Callback>
static void SendCoverings(Ref<Record> req, Changes Ack::*changes, Callback ackHandler) {
    auto onSuccess = [=](Ref<Ack> ack, AnswerJobs& jobs) {
        if constexpr (requires { ack->FurnitureChangeList; }) jobs.ApplyAssets(ack->FurnitureChangeList);
        jobs.ApplyChanges((*ack).*changes);
        Push(ackHandler);
        Push(RefreshIndoorCatalogue);
    };
    Send<Ack>(req, onSuccess).Otherwise([=](auto ack, auto&) {
        Push(Jobs::ShowCoveringsAsKept);
        Push(ackHandler);
        PushWarning(ack);
    });
}

template<class Req> static Ref<Req> NewCoveringRequest(int furnitureRef) {
    auto req = New<Req>();
    req->FurnitureRef = furnitureRef;
    return req;
}

void SendLinoleumReplace(List<Ref<Linoleum>> linoleumList, Ref<GOAction<>> ackHandler) {
    auto req = New<LinoleumReplaceReq>();
    req->LinoleumList = linoleumList;
    SendCoverings(req, &LinoleumReplaceAck::LinoleumChangeList, ackHandler);
}

void SendWallpaperReplace(List<Ref<WallPaper>> wallPaperList, Ref<GOAction<>> ackHandler) {
    auto req = New<WallPaperReplaceReq>();
    req->WallPaperList = wallPaperList;
    SendCoverings(req, &WallPaperReplaceAck::WallPaperChangeList, ackHandler);
}

void SendPartitionReplace(List<Ref<Partition>> partitionList, Ref<GOAction<>> ackHandler) {
    auto req = New<PartitionReplaceReq>();
    req->PartitionList = partitionList;
    SendCoverings(req, &PartitionReplaceAck::PartitionChangeList, ackHandler);
}

void SendLinoleumAddAll(int linoleumRef, Action<> ackHandler) {
    auto req = NewCoveringRequest<LinoleumAddAllReq>(linoleumRef);
    SendCoverings(req, &LinoleumAddAllAck::LinoleumChangeList, ackHandler);
}

void SendWallPaperAddAll(int wallpaperRef, Action<> ackHandler) {
    auto req = NewCoveringRequest<WallPaperAddAllReq>(wallpaperRef);
    SendCoverings(req, &WallPaperAddAllAck::WallPaperChangeList, ackHandler);
}

void SendLinoleumRemoveByRef(int linoleumRef, Action<> ackHandler) {
    auto req = NewCoveringRequest<LinoleumRemoveByRefReq>(linoleumRef);
    SendCoverings(req, &LinoleumRemoveByRefAck::LinoleumChangeList, ackHandler);
}

void SendWallPaperRemoveByRef(int wallpaperRef, Action<> ackHandler) {
    auto req = NewCoveringRequest<WallPaperRemoveByRefReq>(wallpaperRef);
    SendCoverings(req, &WallPaperRemoveByRefAck::WallPaperChangeList, ackHandler);
}

void SendPartitionRemoveByRef(int partitionRef, Action<> ackHandler) {
    auto req = NewCoveringRequest<PartitionRemoveByRefReq>(partitionRef);
    SendCoverings(req, &PartitionRemoveByRefAck::PartitionChangeList, ackHandler);
}

void SendHouseInteriorRemoveAll(Action<> ackHandler) {
    SendCoverings(New<HouseInteriorRemoveAllReq>(), &HouseInteriorRemoveAllAck::HouseChangeList, ackHandler);
}
}
