/*
 * Sends the changes a player makes inside a house, which the screen may show before the server has
 * agreed. A success makes the change lasting by applying the returned lists; a failed move,
 * removal or covering change puts the screen back and warns the player. Furniture requests have
 * handlers of their own, while floors, wallpaper and partitions share SendCoverings. Both kinds
 * refresh the indoor catalogue where its contents may have changed.
 */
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
    // Does nothing when the catalogue isn't open, so it can be pushed without a check.
    WidgetManager::Instance().TryWith<PlaceIndoorWidget>([](auto catalogue) { catalogue->ApplyFurnitureChanged(); });
}

// ---- furniture

static void WarnAndRestoreFurniture(Ref<Record> ack, ResponseJobs&) {
    // The room is restored before the warning is queued, so the player reads it with the old
    // arrangement in view.
    Push(Jobs::RevertFurnitureOnScreen);
    PushWarning(ack);
}

Ref<NetMessageContext> SendDecoItemAdd(int itemRefId, Ref<GrPos3> pos, Blueprint::Direction dir) {
    auto req = New<DecoItemAddReq>();
    req->FurnitureRef = itemRefId;
    // Indoor positions have three coordinates, so the fields are filled in here and not by
    // NewPlaceRequest, which takes a GrPos.
    req->Pos = pos;
    req->Direction = dir;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->FurnitureChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->DecoItemChangeList, ack->HouseChangeList);
        jobs.Log(Analytics::OnDecoItemAdd);
        // Queued after the changes, so that the catalogue reads the new furniture counts.
        Push(RefreshIndoorCatalogue); // the player may already have opened the catalogue again
    };
    return Send<DecoItemAddAck>(req, onSuccess);
}

void SendDecoItemMove(int64_t decoId, Ref<GrPos3> pos, Blueprint::Direction dir) {
    auto req = New<DecoItemMoveReq>();
    req->DecoItemNo = int32_t(decoId);
    req->Pos = pos;
    req->Direction = dir;
    // A move leaves the storage and the house data alone, so one list is enough. The caller gets
    // no context back, which makes the handler below the one place that reacts to a failure.
    SendForChanges(req, &DecoItemMoveAck::DecoItemChangeList).Otherwise(WarnAndRestoreFurniture);
}

Ref<NetMessageContext> SendDecoItemRemove(int64_t decoId) {
    auto req = New<DecoItemRemoveReq>();
    req->DecoItemNo = int32_t(decoId);
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->FurnitureChangeList);
        // Removing an item changes the house as well as the list of items, just as adding does.
        jobs.ApplyChanges(ack->DecoItemChangeList, ack->HouseChangeList);
        jobs.Log(Analytics::OnDecoItemRemove);
    };
    return Send<DecoItemRemoveAck>(req, onSuccess).Otherwise(WarnAndRestoreFurniture);
}

Ref<NetMessageContext> SendFurnitureCollectionReward(int collectionRefID) {
    auto req = New<FurnitureCollectionRewardCollectReq>();
    req->CollectionRef = collectionRefID;
    return Send<FurnitureCollectionRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->FurnitureCollectionChangeList);
        jobs.Log(Analytics::OnFurnitureCollectionReward, collectionRefID);
    }).Ignore(FurnitureCollectionResult::AlreadyClosed); // the reward has just been collected
}

// ---- coverings

template<class Ack, class Changes>
static Ref<NetMessageContext> SendCoverings(Ref<Record> req, Changes Ack::* changes) {
    // Runs for every covering request: the storage first if the response has it, then the list
    // chosen by the caller, and the catalogue last so that it shows the result.
    auto onSuccess = [=](Ref<Ack> ack, ResponseJobs& jobs) {
        // Decided at compile time for each response type: one without a FurnitureChangeList skips
        // the call. This works because Ack is a template parameter; with a fixed type, the missing
        // member would be an error.
        if constexpr (requires { ack->FurnitureChangeList; }) jobs.ApplyAssets(ack->FurnitureChangeList);
        // `changes` points to a member, so this picks that list out of the response that has
        // arrived.
        jobs.ApplyChanges((*ack).*changes);
        Push(RefreshIndoorCatalogue);
    };
    return Send<Ack>(req, onSuccess).Otherwise([](auto ack, auto&) {
        // Coverings have their own way back, separate from the furniture's, but the same order:
        // restore, then warn.
        Push(Jobs::RevertCoveringsOnScreen);
        PushWarning(ack);
    });
}

// For requests that name one covering by its table row. The field is called FurnitureRef for
// floors, wallpaper and partitions alike.
template<class Req> static Ref<Req> NewCoveringRequest(int furnitureRef) {
    auto req = New<Req>();
    req->FurnitureRef = furnitureRef;
    return req;
}

Ref<NetMessageContext> SendLinoleumReplace(List<Ref<Linoleum>> linoleumList) {
    auto req = New<LinoleumReplaceReq>();
    // Replacing sends a list of single pieces, while the AddAll requests below send one table row.
    req->LinoleumList = linoleumList;
    // Ack is deduced from the member pointer, so request and list must be paired correctly here;
    // `req` is passed as a plain Record and can't reveal a mismatch.
    return SendCoverings(req, &LinoleumReplaceAck::LinoleumChangeList);
}

Ref<NetMessageContext> SendWallpaperReplace(List<Ref<WallPaper>> wallPaperList) {
    auto req = New<WallPaperReplaceReq>();
    req->WallPaperList = wallPaperList;
    return SendCoverings(req, &WallPaperReplaceAck::WallPaperChangeList);
}

Ref<NetMessageContext> SendPartitionReplace(List<Ref<Partition>> partitionList) {
    auto req = New<PartitionReplaceReq>();
    req->PartitionList = partitionList;
    return SendCoverings(req, &PartitionReplaceAck::PartitionChangeList);
}

Ref<NetMessageContext> SendLinoleumAddAll(int linoleumRef) {
    auto req = NewCoveringRequest<LinoleumAddAllReq>(linoleumRef);
    return SendCoverings(req, &LinoleumAddAllAck::LinoleumChangeList);
}

Ref<NetMessageContext> SendWallPaperAddAll(int wallpaperRef) {
    auto req = NewCoveringRequest<WallPaperAddAllReq>(wallpaperRef);
    return SendCoverings(req, &WallPaperAddAllAck::WallPaperChangeList);
}

Ref<NetMessageContext> SendLinoleumRemoveByRef(int linoleumRef) {
    // Names the kind to take away, not the places where it lies; these come back in the change
    // list.
    auto req = NewCoveringRequest<LinoleumRemoveByRefReq>(linoleumRef);
    return SendCoverings(req, &LinoleumRemoveByRefAck::LinoleumChangeList);
}

Ref<NetMessageContext> SendWallPaperRemoveByRef(int wallpaperRef) {
    auto req = NewCoveringRequest<WallPaperRemoveByRefReq>(wallpaperRef);
    return SendCoverings(req, &WallPaperRemoveByRefAck::WallPaperChangeList);
}

Ref<NetMessageContext> SendPartitionRemoveByRef(int partitionRef) {
    auto req = NewCoveringRequest<PartitionRemoveByRefReq>(partitionRef);
    return SendCoverings(req, &PartitionRemoveByRefAck::PartitionChangeList);
}

Ref<NetMessageContext> SendHouseInteriorRemoveAll() {
    // The outcome arrives as a change to the house, so that list takes the place of a covering
    // list.
    return SendCoverings(New<HouseInteriorRemoveAllReq>(), &HouseInteriorRemoveAllAck::HouseChangeList);
}
}
