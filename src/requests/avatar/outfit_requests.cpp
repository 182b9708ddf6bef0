/*
 * Sends changes of the character's look, and requests about the storage and collections of
 * clothes. Changes of look end in SendLookChange, which queues the new outfit, a new portrait and
 * the caller's own jobs. Those with hair and face pass through SendMakeover first, which holds a
 * lock until the request is over. `lookOrders` numbers the changes of look, so that an early
 * response can't disturb a later change. The requests about bags, the cabinet and collections use
 * neither the lock nor the numbers.
 */
#include "requests/avatar/outfit_requests.h"
#include "characters/players/own_look.h"
#include "engine/object/per_game.h"
#include "jobs/avatar/profile_jobs.h"
#include "jobs/changes/asset_jobs.h"
#include "platform/eventlog/social_events.h"
#include "protocol/outfit.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "ui/framework/previews/look_views.h"

namespace NetworkHelper {
using namespace Orvo;

// ---- the look

namespace {
// The number of the latest change of look that has been sent. It grows by one with each of them.
struct LookOrders final : Obj {
    int latest = 0;
};

PerGame<LookOrders> lookOrders;
}

// `alsoOnSuccess` pushes the jobs for everything else that the response contains.
template<class Ack, class F> static Ref<NetMessageContext> SendLookChange(Ref<Record> req, F alsoOnSuccess) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->OutfitChangeList);
        // Queued after the outfit changes, so that the picture shows the new outfit.
        Push([] { LookViews::Instance().TakeMyAvatarPicture(); });
        alsoOnSuccess(ack, jobs);
    };
    // Each request remembers its own number. If changes 1 and 2 are sent quickly, the response to
    // 1 finds `latest` at 2 and leaves the character alone, and the response to 2 restores it.
    // This also runs after a refusal, which is how a refused preview ends.
    return Send<Ack>(req, onSuccess)->Then([order = ++lookOrders->latest] {
        if (order == lookOrders->latest) OwnLook::RestoreUnlessTryingOn();
    });
}

template<class Ack, class F> static Ref<NetMessageContext> SendMakeover(Ref<Record> req, F alsoOnSuccess) {
    auto makeover = LockStorage->Makeover;
    // Returns before SendLookChange raises `latest`, so the pending request stays the latest one
    // and still restores the character.
    if (!makeover->TryLock()) return NetMessageContext::NothingSent();
    return SendLookChange<Ack>(req, alsoOnSuccess)->Unlock(makeover);
}

// Takes just these four fields from `look`. Callers that also change the gender must set it
// themselves.
template<class Req> static Ref<Req> NewHairAndFaceRequest(const AvatarOutfit& look) {
    auto req = New<Req>();
    req->HairRef = look.HairRef;
    req->HairColorRef = look.HairColorRef;
    req->FaceRef = look.FaceRef;
    req->SkinColorRef = look.SkinColorRef;
    return req;
}

// Shared by the changes of look that can cost something. The money job is queued only if the
// response has a money list.
template<class Ack> static void ApplyPriceOfLook(Ref<Ack> ack, ResponseJobs& jobs) {
    PushIf(ack->MoneyChangeList, Jobs::ApplyAvatarMoneyChange(ack->MoneyChangeList));
    jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
}

void SendOutfitOriginReplace(Blueprint::Gender gender, Ref<AvatarOutfit> look) {
    auto req = NewHairAndFaceRequest<OutfitOriginReplaceReq>(*look);
    req->Gender = gender;
    auto onSuccess = [](auto ack, auto&) {
        // The flag comes from the response, not from a guess on this side. The log gets no money,
        // because this change is free.
        Push([ack] {
            DataManager::Instance().MyAvatar->OutfitOriginReplaced = ack->OutfitOriginReplaced;
            Analytics::OnOutfitOriginReplace(/*money=*/{});
        });
    };
    SendMakeover<OutfitOriginReplaceAck>(req, onSuccess);
}

void SendOutfitOriginReplaceCrystal(Blueprint::Gender gender, Ref<AvatarOutfit> look) {
    auto req = NewHairAndFaceRequest<OutfitOriginReplaceReq2>(*look);
    req->Gender = gender;
    // Unlike the free change, this one leaves `OutfitOriginReplaced` as it is, and logs what was
    // paid.
    auto onSuccess = [](auto ack, auto& jobs) {
        ApplyPriceOfLook(ack, jobs);
        jobs.Log(Analytics::OnOutfitOriginReplace, ack->MoneyChangeList);
    };
    SendMakeover<OutfitOriginReplaceAck2>(req, onSuccess);
}

Ref<NetMessageContext> SendOutfitBeautyReplace(Ref<AvatarOutfit> look) {
    // The request copies the fields of `look` now, but the log reads them when the response
    // arrives. The caller must therefore leave `look` unchanged until then, or the log would
    // differ from what was sent.
    auto onSuccess = [look](auto ack, auto& jobs) {
        PushIf(ack->NewBoughtList, Jobs::ApplyBeautyBougthChange(ack->NewBoughtList));
        ApplyPriceOfLook(ack, jobs);
        jobs.Log(Analytics::OnOutfitBeautyReplace, look->HairRef, look->HairColorRef, look->FaceRef, look->SkinColorRef,
            ack->MoneyChangeList);
    };
    return SendMakeover<OutfitBeautyReplaceAck>(NewHairAndFaceRequest<OutfitBeautyReplaceReq>(*look), onSuccess);
}

// Doesn't take the makeover lock, so several of these can be pending at once. The numbers in
// SendLookChange sort out their responses.
Ref<NetMessageContext> SendOutfitAdd(int32_t equipmentRef) {
    auto req = New<OutfitAddReq>();
    req->EquipmentRef = equipmentRef;
    return SendLookChange<OutfitAddAck>(req, [](auto, auto&) {});
}

Ref<NetMessageContext> SendOutfitRemove(Blueprint::Socket socket) {
    auto req = New<OutfitRemoveReq>();
    req->Socket = socket;
    return SendLookChange<OutfitRemoveAck>(req, [](auto, auto&) {});
}

// ---- bags, the cabinet and collections

template<class Req, class Ack> static Ref<NetMessageContext> SendClothMove(int32_t equipmentRef) {
    // A move changes both places, so both lists of the response are applied. `Req` and `Ack` must
    // belong to the same request.
    auto req = New<Req>();
    req->EquipmentRef = equipmentRef;
    return SendForChanges(req, &Ack::ClothCabinetChangeList, &Ack::ClothBagChangeList);
}

Ref<NetMessageContext> SendClothCabinetAddItem(int32_t equipmentRef) {
    return SendClothMove<ClothCabinetItemAddReq, ClothCabinetItemAddAck>(equipmentRef);
}

Ref<NetMessageContext> SendClothBagAddItem(int32_t equipmentRef) {
    // For the server, putting an item into the bag means removing it from the cabinet, hence the
    // names of these types.
    return SendClothMove<ClothCabinetItemRemoveReq, ClothCabinetItemRemoveAck>(equipmentRef);
}

Ref<NetMessageContext> SendClothBagCapacityExpand(int32_t clothBagRef, Blueprint::ClothBagType type) {
    auto req = New<ClothBagCapacityExpandReq>();
    req->ClothBagRef = clothBagRef;
    req->ClothBagType = type;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList, ack->ClothBagChangeList);
        jobs.ApplyChanges(ack->ClothBagChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnClothBagCapacityExpand, clothBagRef);
    };
    return Send<ClothBagCapacityExpandAck>(req, onSuccess);
}

Ref<NetMessageContext> SendClothCollectionReward(int32_t collectionRef) {
    auto req = New<ClothCollectionRewardCollectReq>();
    req->CollectionRef = collectionRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // The caller gives no starting point for the rewards, so they fly from the centre.
        jobs.AcquireAssets(FromCentre(), ack->MoneyChangeList);
        jobs.ApplyChanges(ack->ClothCollectionChangeList);
        jobs.Log(Analytics::OnClothCollectionRewardCollect, collectionRef);
    };
    return Send<ClothCollectionRewardCollectAck>(req, onSuccess)
        .Ignore(ClothCollectionResult::AlreadyClosed); // the reward has just been collected
}
}
