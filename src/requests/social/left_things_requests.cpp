#include "requests/social/left_things_requests.h"
#include "characters/players/player_helper.h"
#include "platform/eventlog/social_events.h"
#include "protocol/farm.h"
#include "protocol/friend.h"
#include "protocol/gacha.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"

namespace NetworkHelper {
using namespace Orvo;

// ---- parcels

void SendPackageAdd(std::string text, int refID, int16_t itemCount, Ref<GrPos> pos, Action<PackageResult> ackHandler) {
    auto req = New<PackageAddReq>();
    req->Text = text;
    req->ItemRef = refID;
    req->ItemCount = itemCount;
    req->Pos = pos;
    req->TownRef = DataManager::Instance().Town->TownRefID;
    auto onSuccess = [text, residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PackageChangeList);
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList, ack->TicketChangeList);
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnPackageAdd, residentID, ack->PackageChangeList, text);
    };
    Send<PackageAddAck>(req, onSuccess).Finally(ackHandler);
}

void SendPackageRemove(int packageNo, Action<> nextFun) {
    auto req = New<PackageRemoveReq>();
    req->PackageNo = packageNo;
    auto onSuccess = [packageNo](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PackageChangeList);
        jobs.Log(Analytics::OnPackageRemove, packageNo);
    };
    Send<PackageRemoveAck>(req, onSuccess).Finally(nextFun);
}

void SendPackageCollect(int packageNo, int64_t senderID, int64_t storageFxID, Ref<GOAction<PackageResult>> ackHandler) {
    auto req = New<PackageItemCollectReq>();
    req->PackageNo = packageNo;
    auto onSuccess = [=](auto ack, auto& jobs) {
        auto flight = New<AssetArgs>();
        flight->SiloFxID = flight->BarnFxID = storageFxID;
        jobs.ApplyChanges(ack->PackageChangeList);
        jobs.ApplyAssets(flight, ack->SiloChangeList, ack->BarnChangeList);
        jobs.Log(Analytics::OnPackageCollect, senderID, packageNo);
    };
    Send<PackageItemCollectAck>(req, onSuccess).Finally(ackHandler);
}

// ---- roses

void SendPosyAdd(int ticketRef, int ticketCount, Ref<GrPos> pos, Action<PosyResult> ackHandler) {
    auto req = New<PosyAddReq>();
    req->TicketRef = ticketRef;
    req->TicketCount = ticketCount;
    req->Pos = pos;
    req->TownRef = DataManager::Instance().Town->TownRefID;
    auto onSuccess = [residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->TicketChangeList, ack->FameChangeList);
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.ApplyChanges(ack->PenaltyChangeList, ack->PosyChangeList);
        jobs.Log(Analytics::OnPosyAdd, residentID, ack->PosyChangeList);
    };
    Send<PosyAddAck>(req, onSuccess).Finally(ackHandler);
}

void SendPosyCollect(int posyNo, int64_t senderID, Ref<GOAction<>> nextFun) {
    auto req = New<PosyItemCollectReq>();
    req->PosyNo = posyNo;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PosyChangeList);
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList, ack->FameChangeList, ack->TicketChangeList);
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnPosyCollect, senderID, posyNo, ack->TicketChangeList);
    };
    Send<PosyItemCollectAck>(req, onSuccess).Finally(nextFun);
}

// ---- the gift of the day

void SendFriendGiftAdd(Ref<GrPos> pos) {
    auto req = New<FriendGiftAddReq>();
    req->Pos = pos;
    req->TownRef = DataManager::Instance().Town->TownRefID;
    Send<FriendGiftAddAck>(req, [residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FriendGiftChangeList);
        jobs.Log(Analytics::OnFriendGiftAdd, residentID, ack->FriendGiftChangeList);
    });
}

void SendFriendGiftCollect(int friendGiftNo, int64_t senderID, Action<Ref<FriendGiftCollectAck>> ackHandler) {
    auto req = New<FriendGiftCollectReq>();
    req->FriendGiftNo = friendGiftNo;
    auto onSuccess = [=](auto ack, auto& jobs) {
        auto player = PlayerHelper::GetPlayer();
        jobs.ApplyChanges(ack->FriendGiftChangeList);
        jobs.AcquireAssets(player ? FromField(player->object->WorldPosition()) : FromCentre(), ack->MoneyChangeList);
        jobs.Log(Analytics::OnFriendGiftCollect, senderID, friendGiftNo);
    };
    Send<FriendGiftCollectAck>(req, onSuccess).Finally(ackHandler);
}
}
