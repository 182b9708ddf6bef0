/*
 * Applies another avatar's outfit changes in two steps: first to its appearance data, then to its
 * character if that is active. Keeping the data current even without an active character lets a
 * later placement use the new look.
 */
#include "jobs/avatar/outfit_sync_jobs.h"
#include "characters/looks/character_outfit.h"
#include "characters/presence/avatar_manager.h"
#include "protocol/outfit.h"
#include "state/avatar/avatar_data.h"
#include "state/avatar/character_appearence_data.h"
#include "world/objects/go_helper.h"

namespace Jobs {
static void SyncBeauty(CharacterAppearenceData& look, const Orvo::OutfitChangeBeauty& change) {
    look.SetEquipment(change.HairRef);
    look.SetHairColor(change.HairColorRef);
    look.SetEquipment(change.FaceRef);
    look.SetSkinColor(change.SkinColorRef);
}

static void SyncAccessory(CharacterAppearenceData& look, Blueprint::Socket socket, int32_t equipmentRef) {
    // A reference of 0 takes off whatever is in the socket. Any other value is put on, and then
    // the socket isn't used.
    if (equipmentRef != 0)
        look.SetEquipment(equipmentRef);
    else
        look.UnsetEquipment(socket);
}

static void SyncClothes(CharacterAppearenceData& look, const Orvo::OutfitChangeBasic& change) {
    look.SetEquipment(change.BodyRef);
    SyncAccessory(look, Blueprint::Socket::BodyAcc, change.BodyAccRef);
    SyncAccessory(look, Blueprint::Socket::HeadAcc, change.HeadAccRef);
}

Routine SyncOutfitChange(int64_t avatarID, List<Ref<Orvo::OutfitChangeBase>> changes) {
    auto avatar = AvatarManager::Instance().GetAvatar(avatarID);
    // Without a known avatar there is no data to change, so the job ends.
    if (!avatar) co_return;
    // Entries apply in list order, so a later one overrides an earlier one for the same part. One
    // entry may hold both beauty and clothes.
    for (auto& change : changes) {
        if (change->OutfitChangeBeauty) SyncBeauty(*avatar->Appearence, *change->OutfitChangeBeauty);
        if (change->OutfitChangeBasic) SyncClothes(*avatar->Appearence, *change->OutfitChangeBasic);
    }
    // Dresses the character after the loop, once for the whole list.
    if (GOHelper::IsActive(avatar->Character))
        CharacterHelper::ApplyOutfit(avatar->Appearence, avatar->Character, Blueprint::Socket::Body);
}
}
