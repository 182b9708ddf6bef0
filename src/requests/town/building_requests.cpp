/*
 * Sends the requests that move, upgrade, buy and finish the town's buildings, from the house to
 * the beauty shop. Moves and plain completions only bring changes to buildings, so SendForChanges
 * handles them; the others have handlers that also apply costs and log an event. SendPurchase is
 * shared by the two buildings that are bought, and ApplyCrystalsPaid by two of the three requests
 * that finish construction at once for crystals.
 */
#include "requests/town/building_requests.h"
#include "jobs/changes/asset_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/production_events.h"
#include "platform/eventlog/town_events.h"
#include "protocol/craft.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "requests/place_request.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"

namespace NetworkHelper {
using namespace Orvo;

// `source`, `key` and `refID` only shape the logged event. For the laboratory, it is
// LaboratoryCompleteNow with LaboratoryRef set to `refID`. The caller applies the building's own
// changes.
template<class Ack>
static void ApplyCrystalsPaid(Ref<Ack> ack, ResponseJobs& jobs, EventSources source, EventKeys key, int refID) {
    // The money changes only if the response contains a MoneyChangeList. The event below is queued
    // either way.
    PushIf(ack->MoneyChangeList, Jobs::ApplyAvatarMoneyChange(ack->MoneyChangeList));
    jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
    Push([=] { Analytics::OnMoneyChanged(source, EventLog::WithData(key, refID), ack->MoneyChangeList); });
}

// ---- the house, the stores and the shops

Ref<NetMessageContext> SendHouseMove(Ref<GrPos> pos, Blueprint::Direction dir) {
    // The request needs no number for the house, while those for warehouses and shops must say
    // which one moves.
    return SendForChanges(NewPlaceRequest<HouseMoveReq>(pos, dir), &HouseMoveAck::HouseChangeList);
}

Ref<NetMessageContext> SendHouseUpgrade(int houseRefID) {
    auto req = New<HouseUpgradeReq>();
    req->HouseRef = houseRefID;
    return Send<HouseUpgradeAck>(req, [=](auto ack, auto& jobs) {
        // An upgrade reaches beyond the house itself: barn items, furniture, decorations,
        // wallpapers, floors and partitions can all change. Leaving out one of these lists would
        // make the local state differ from the server's.
        jobs.ApplyAssets(ack->BarnChangeList, ack->FurnitureChangeList);
        jobs.ApplyChanges(ack->HouseChangeList, ack->DecoItemChangeList, ack->WallPaperChangeList,
            ack->LinoleumChangeList, ack->PartitionChangeList);
        jobs.Log(Analytics::OnHouseConstruct, houseRefID);
    });
}

Ref<NetMessageContext> SendWareHouseMove(int wareHouseNo, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<WareHouseMoveReq>(pos, dir);
    req->WareHouseNo = wareHouseNo;
    return SendForChanges(req, &WareHouseMoveAck::WareHouseChangeList);
}

Ref<NetMessageContext> SendShopMove(int shopNo, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<ShopMoveReq>(pos, dir);
    req->ShopNo = shopNo;
    return SendForChanges(req, &ShopMoveAck::ShopChangeList);
}

Ref<NetMessageContext> SendShopUpgrade(int buildingNo) {
    auto req = New<ShopUpgradeReq>();
    // `buildingNo` is the shop's number, the same value that SendShopMove calls `shopNo`.
    req->ShopNo = buildingNo;
    return Send<ShopUpgradeAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList, ack->BarnChangeList);
        jobs.ApplyChanges(ack->ShopChangeList);
        // The event takes the upgraded shop from the change list, as the request contains only its
        // number.
        jobs.Log(Analytics::OnShopConstruct, ack->ShopChangeList);
    });
}

// ---- the laboratory and the craft shop, which the player buys

template<class Ack, class Changes>
static Ref<NetMessageContext> SendPurchase(
    Ref<Record> req, List<Changes> Ack::* changes, void (*event)(int32_t, Ref<AssetArgs>), int refID) {
    // Ack and Changes are deduced from `changes`, so callers pass just a pointer to the response's
    // list, such as &LaboratoryAddAck::LaboratoryChangeList. `req` must be the request that this
    // response answers; its type is only Record here, so the compiler can't check that.
    return Send<Ack>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges((*ack).*changes);
        // The event also has a parameter for assets. Only `refID` is passed, so jobs.Log supplies
        // that one.
        jobs.Log(event, refID);
    });
}

Ref<NetMessageContext> SendLaboratoryAdd(int laboratoryRefID, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<LaboratoryAddReq>(pos, dir);
    // The ID is needed twice: here for the server, and below for the event.
    req->LaboratoryRef = laboratoryRefID;
    return SendPurchase(
        req, &LaboratoryAddAck::LaboratoryChangeList, Analytics::OnLaboratoryConstruct, laboratoryRefID);
}

Ref<NetMessageContext> SendCraftShopAdd(int craftShopRefId, Ref<GrPos> pos, Blueprint::Direction dir) {
    auto req = NewPlaceRequest<CraftShopAddReq>(pos, dir);
    req->CraftShopRef = craftShopRefId;
    return SendPurchase(req, &CraftShopAddAck::CraftShopChangeList, Analytics::OnCraftShopConstruct, craftShopRefId);
}

Ref<NetMessageContext> SendLaboratoryMove(Ref<GrPos> pos, Blueprint::Direction dir) {
    return SendForChanges(NewPlaceRequest<LaboratoryMoveReq>(pos, dir), &LaboratoryMoveAck::LaboratoryChangeList);
}

Ref<NetMessageContext> SendCraftShopMove(Ref<GrPos> pos, Blueprint::Direction dir) {
    return SendForChanges(NewPlaceRequest<CraftShopMoveReq>(pos, dir), &CraftShopMoveAck::CraftShopChangeList);
}

Ref<NetMessageContext> SendLaboratoryComplete() {
    // Finishing after the normal time costs nothing, so there is only the building's change to
    // apply. SendLaboratoryCompleteNow is the paid way.
    return SendForChanges(New<LaboratoryCompleteReq>(), &LaboratoryCompleteAck::LaboratoryChangeList);
}

Ref<NetMessageContext> SendCraftShopComplete() {
    return SendForChanges(New<CraftShopCompleteReq>(), &CraftShopCompleteAck::CraftShopChangeList);
}

Ref<NetMessageContext> SendLaboratoryCompleteNow(int laboratoryRefID, int costCrystalSum) {
    auto req = New<LaboratoryCompleteNowReq>();
    // The server gets the cost, but not `laboratoryRefID`, which is for the event only.
    req->CostCrystalSum = costCrystalSum;
    return Send<LaboratoryCompleteNowAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->LaboratoryChangeList);
        ApplyCrystalsPaid(ack, jobs, EventSources::LaboratoryCompleteNow, EventKeys::LaboratoryRef, laboratoryRefID);
    });
}

Ref<NetMessageContext> SendCraftShopCompleteNow(int costCrystal) {
    auto req = New<CraftShopCompleteNowReq>();
    req->CostCrystalSum = costCrystal;
    // Has no ID to log, so it doesn't use ApplyCrystalsPaid. The money goes through ApplyAssets
    // instead, and the event gets no ID.
    return Send<CraftShopCompleteNowAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList);
        jobs.ApplyChanges(ack->CraftShopChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnCraftShopCompleteNow);
    });
}

// ---- the dock

Ref<NetMessageContext> SendSlotBuildingUpgrade(int slotBuildingNo) {
    auto req = New<SlotBuildingUpgradeReq>();
    req->SlotBuildingNo = slotBuildingNo;
    return Send<SlotBuildingUpgradeAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->SlotBuildingChangeList);
        PushIf(ack->MoneyChangeList, Jobs::ApplyAvatarMoneyChange(ack->MoneyChangeList));
        // The money was applied by a separate job and not by ApplyAssets, so the assets for the
        // event are passed explicitly.
        jobs.Log(Analytics::OnSlotBuildingConstruct, ack->SlotBuildingChangeList, AssetArgs::New(ack->MoneyChangeList));
    });
}

Ref<NetMessageContext> SendSlotBuildingComplete(int slotBuildingNo) {
    auto req = New<SlotBuildingCompleteReq>();
    req->SlotBuildingNo = slotBuildingNo;
    // Finishing the dock can change the rafts too, so both lists are applied.
    return SendForChanges(
        req, &SlotBuildingCompleteAck::SlotBuildingChangeList, &SlotBuildingCompleteAck::RaftChangeList);
}

Ref<NetMessageContext> SendSlotBuildingCompleteNow(int slotBuildingNo, int slotBuildingRefID, int costCrystalSum) {
    auto req = New<SlotBuildingCompleteNowReq>();
    // `slotBuildingNo` tells the server which building to finish, while `slotBuildingRefID` goes
    // only to the event.
    req->SlotBuildingNo = slotBuildingNo;
    req->CostCrystalSum = costCrystalSum;
    return Send<SlotBuildingCompleteNowAck>(req, [=](auto ack, auto& jobs) {
        // The rafts change here as in SendSlotBuildingComplete; paying only skips the wait.
        jobs.ApplyChanges(ack->SlotBuildingChangeList, ack->RaftChangeList);
        ApplyCrystalsPaid(
            ack, jobs, EventSources::SlotBuildingCompleteNow, EventKeys::SlotBuildingRef, slotBuildingRefID);
    });
}

// ---- the beauty shop

Ref<NetMessageContext> SendBeautyShopMove(Ref<GrPos> pos, Blueprint::Direction dir) {
    return SendForChanges(NewPlaceRequest<BeautyShopMoveReq>(pos, dir), &BeautyShopMoveAck::BeautyShopChangeList);
}

Ref<NetMessageContext> SendBeautyShopUpgrade() {
    return Send<BeautyShopUpgradeAck>(New<BeautyShopUpgradeReq>(), [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->BeautyShopChangeList);
        // No assets are applied for this upgrade, so the event gets an empty Ref in their place.
        jobs.Log(Analytics::OnBeautyShopConstruct, ack->BeautyShopChangeList, Ref<AssetArgs>());
    });
}

Ref<NetMessageContext> SendBeautyShopComplete() {
    // The request has no fields to fill, as with the laboratory and the craft shop.
    return SendForChanges(New<BeautyShopCompleteReq>(), &BeautyShopCompleteAck::BeautyShopChangeList);
}
}
