/*
 * Handles parcels, roses and daily gifts that players leave in a town: adding, reading and
 * collecting them, and removing parcels. An add sends the position and the current town, applies
 * the new object and then moves the player aside. A read fetches the details and opens the
 * matching screen in read mode through OpenReadScreen. A collect applies the change to the object
 * before its contents fly to the player. The object may disappear between tap and response, so
 * many requests treat an unknown number as an ordinary outcome and not as an error.
 */
#include "requests/social/left_things_requests.h"
#include "characters/players/player_helper.h"
#include "features/gifts/daily_gift_widget.h"
#include "features/gifts/leaving.h"
#include "features/gifts/package_widget.h"
#include "features/gifts/rose_gift_widget.h"
#include "jobs/social/left_things_jobs.h"
#include "platform/eventlog/social_events.h"
#include "protocol/farm.h"
#include "protocol/friend.h"
#include "protocol/gacha.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// The caller names `Screen`, and `Detail` is deduced from the argument. Without details nothing
// opens, so `fill` may rely on them. `fill` is copied into both nested actions because the UI may
// run the inner one only later, when it is free, long after the response handler has returned.
template<class Screen, class Detail> static void OpenReadScreen(Ref<Detail> detail, Action<Ptr<Screen>> fill) {
    if (!detail) return;
    Push([fill] {
        UIManager::Instance().OpenNowOrWhenFree(
            [fill] { UIManager::Instance().ChangeToGUIView<Screen>(GUIViewOption::Default, fill); });
    });
}

// ---- parcels

Ref<NetMessageContext> SendPackageAdd(std::string text, int refID, int16_t itemCount, Ref<GrPos> pos) {
    auto req = New<PackageAddReq>();
    req->Text = text;
    req->ItemRef = refID;
    req->ItemCount = itemCount;
    req->Pos = pos;
    req->TownRef = DataManager::Instance().Town->TownRefID;
    // The resident's ID is read when the request is sent, not when the response arrives. If the
    // player has moved on to another town by then, the event still names the resident who got the
    // parcel. Roses and daily gifts do the same.
    auto onSuccess = [text, residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PackageChangeList);
        // Pushed after the change list that contains the new parcel. The other adds keep this
        // order too, so the player steps aside for an object that is already in the town's data.
        Push(Leaving::MovePlayerAside);
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList, ack->TicketChangeList);
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnPackageAdd, residentID, ack->PackageChangeList, text);
    };
    return Send<PackageAddAck>(req, onSuccess) // after these failures, the screen stays open with the player's text
        .AlertInfo(PackageResult::OverflowTownPackage, "Alert_OverflowPackage")
        .AlertInfo(PackageResult::BadParentControlMode, "Alert_TakesNoMail")
        .AlertInfo(PackageResult::BadResidentLevel, "Alert_ParcelOwnerLevel")
        .AlertInfo(PackageResult::UnderflowTicket, "Alert_NotEnoughTicket")
        .AlertInfo(PackageResult::UnderflowMaterial, "Alert_NotEnoughGoods")
        .AlertProhibition(PackageResult::BadText, "Alert_Filter_Words");
}

Ref<NetMessageContext> SendPackageRead(int packageNo) {
    auto req = New<PackageReadReq>();
    req->PackageNo = packageNo;
    return Send<PackageReadAck>(req,
        [packageNo](auto ack, auto& jobs) {
            // The list is applied even if the response has no details; only the screen depends on
            // them.
            jobs.ApplyChanges(ack->PackageChangeList);
            // `ack` is captured by copy, so the details are still there if the screen has to wait.
            OpenReadScreen<PackageWidget>(
                ack->PackageDetail, [=](auto screen) { screen->SetReadMode(packageNo, ack->PackageDetail); });
        })
        .AlertInfo(PackageResult::BadPackageNo, "Alert_GoneMeanwhile")
        ->OnCatch("BadPackageNo", [packageNo] { Jobs::RemovePackage(packageNo); });
}

Ref<NetMessageContext> SendPackageRemove(int packageNo) {
    auto req = New<PackageRemoveReq>();
    req->PackageNo = packageNo;
    auto onSuccess = [packageNo](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PackageChangeList);
        jobs.Log(Analytics::OnPackageRemove, packageNo);
    };
    // The player wanted the parcel gone, so finding it already gone needs no message, unlike in
    // reading and collecting.
    return Send<PackageRemoveAck>(req, onSuccess).Ignore(PackageResult::BadPackageNo);
}

Ref<NetMessageContext> SendPackageCollect(int packageNo, int64_t senderID, Vec2 from) {
    auto req = New<PackageItemCollectReq>();
    req->PackageNo = packageNo;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PackageChangeList);
        // `from` is a point on the screen, hence FromScreen; a position in the town would need
        // FromField, as in SendFriendGiftCollect.
        jobs.AcquireAssets(FromScreen(from), ack->SiloChangeList, ack->BarnChangeList);
        jobs.Log(Analytics::OnPackageCollect, senderID, packageNo);
    };
    return Send<PackageItemCollectAck>(req, onSuccess).AlertInfo(PackageResult::BadPackageNo, "Alert_GoneMeanwhile");
}

// ---- roses

Ref<NetMessageContext> SendPosyAdd(int ticketRef, int ticketCount, Ref<GrPos> pos) {
    auto req = New<PosyAddReq>();
    req->TicketRef = ticketRef;
    req->TicketCount = ticketCount;
    req->Pos = pos;
    req->TownRef = DataManager::Instance().Town->TownRefID;
    auto onSuccess = [residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre(), ack->TicketChangeList, ack->FameChangeList);
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        // The penalty list is applied together with the new rose, before the player is moved
        // aside.
        jobs.ApplyChanges(ack->PenaltyChangeList, ack->PosyChangeList);
        Push(Leaving::MovePlayerAside);
        jobs.Log(Analytics::OnPosyAdd, residentID, ack->PosyChangeList);
    };
    return Send<PosyAddAck>(req, onSuccess)
        .AlertInfo(PosyResult::OverflowPosyCountMax, "RoseGift_Warning_Full")
        .AlertInfo(PosyResult::UnderflowTicket, "Alert_NotEnoughTicket");
}

Ref<NetMessageContext> SendPosyRead(int posyNo) {
    auto req = New<PosyReadReq>();
    req->PosyNo = posyNo;
    // Unlike a parcel, a rose has no change list to apply on reading, so the jobs argument stays
    // unnamed and the response only feeds the screen.
    return Send<PosyReadAck>(req, [posyNo](auto ack, auto&) {
        OpenReadScreen<RoseGiftWidget>(
            ack->PosyDetail, [=](auto screen) { screen->SetReadMode(posyNo, ack->PosyDetail); });
    }).AlertInfo(PosyResult::BadPosyNo, "Alert_GoneMeanwhile");
}

Ref<NetMessageContext> SendPosyCollect(int posyNo, int64_t senderID) {
    auto req = New<PosyItemCollectReq>();
    req->PosyNo = posyNo;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // The rose is updated first, then its money, fame and tickets fly in from the centre. The
        // ticket list is used twice: for the reward here and as part of the logged event.
        jobs.ApplyChanges(ack->PosyChangeList);
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList, ack->FameChangeList, ack->TicketChangeList);
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnPosyCollect, senderID, posyNo, ack->TicketChangeList);
    };
    return Send<PosyItemCollectAck>(req, onSuccess);
}

// ---- the gift of the day

void SendFriendGiftAdd(Ref<GrPos> pos) {
    auto req = New<FriendGiftAddReq>();
    req->Pos = pos;
    req->TownRef = DataManager::Instance().Town->TownRefID;
    // This returns nothing to the caller and sets no alerts of its own, in contrast to the adds
    // for parcels and roses.
    Send<FriendGiftAddAck>(req, [residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->FriendGiftChangeList);
        Push(Leaving::MovePlayerAside);
        jobs.Log(Analytics::OnFriendGiftAdd, residentID, ack->FriendGiftChangeList);
    });
}

Ref<NetMessageContext> SendFriendGiftRead(int friendGiftNo) {
    auto req = New<FriendGiftReadReq>();
    req->FriendGiftNo = friendGiftNo;
    return Send<FriendGiftReadAck>(req, [friendGiftNo](auto ack, auto&) {
        // Opens the same way as parcels and roses; only the widget and its setup method differ.
        OpenReadScreen<DailyGiftWidget>(ack->FriendGiftDetail,
            [=](auto screen) { screen->InitFriendGiftView(friendGiftNo, ack->FriendGiftDetail); });
    }).AlertInfo(FriendGiftResult::BadFriendGiftNo, "Alert_GoneMeanwhile");
}

Ref<NetMessageContext> SendFriendGiftCollect(int friendGiftNo, int64_t senderID) {
    auto req = New<FriendGiftCollectReq>();
    req->FriendGiftNo = friendGiftNo;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // The player is looked up when the response arrives, so the coins start from where the
        // character stands at that moment. There may be no character by then, and in that case
        // they start from the centre of the screen.
        auto player = PlayerHelper::GetPlayer();
        jobs.ApplyChanges(ack->FriendGiftChangeList);
        jobs.AcquireAssets(player ? FromField(player->object->WorldPosition()) : FromCentre(), ack->MoneyChangeList);
        jobs.Log(Analytics::OnFriendGiftCollect, senderID, friendGiftNo);
    };
    return Send<FriendGiftCollectAck>(req, onSuccess)
        .AlertInfo(FriendGiftResult::BadFriendGiftNo, "Alert_GoneMeanwhile");
}
}
