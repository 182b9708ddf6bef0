/*
 * Writes outfit changes into appearance data, for the player and for other avatars.
 * ApplyAvatarOutfit updates the player's data and the resident's entry if the player owns the
 * town. SyncOutfitChange does the same for an avatar in the town, then dresses its active
 * character once. Both use the same helpers, so a reference means the same in either path.
 */
#include "jobs/avatar/outfit_jobs.h"
#include "characters/looks/character_outfit.h"
#include "characters/presence/avatar_manager.h"
#include "jobs/changes/town_notice.h"
#include "protocol/outfit.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "ui/framework/previews/look_views.h"
#include "world/objects/go_helper.h"

namespace Jobs {
using namespace Orvo;

// A template, because beauty and origin changes are separate types that share these field names.
template<class Beauty> static void ApplyHairAndFace(CharacterAppearenceData& looks, const Beauty& change) {
    looks.SetEquipment(change.HairRef);
    looks.SetHairColor(change.HairColorRef);
    looks.SetEquipment(change.FaceRef);
    looks.SetSkinColor(change.SkinColorRef);
}

static void ApplyAccessory(CharacterAppearenceData& looks, Blueprint::Socket socket, int32_t equipmentRef) {
    // A reference of 0 means that nothing is worn there. It names no item, so the socket must be
    // given to know what to take off.
    if (equipmentRef != 0)
        looks.SetEquipment(equipmentRef);
    else
        looks.UnsetEquipment(socket);
}

static void ApplyClothes(CharacterAppearenceData& looks, const OutfitChangeBasic& change) {
    // The body has no such case: its reference is set as it is.
    looks.SetEquipment(change.BodyRef);
    ApplyAccessory(looks, Blueprint::Socket::BodyAcc, change.BodyAccRef);
    ApplyAccessory(looks, Blueprint::Socket::HeadAcc, change.HeadAccRef);
}

Routine ApplyAvatarOutfit(List<Ref<OutfitChangeBase>> outfitChanges) {
    auto me = DataManager::Instance().MyAvatar;
    auto& looks = *me->Appearence;
    for (auto& change : outfitChanges) {
        // One entry counts as one kind here: the first that is present wins, and the others are
        // ignored.
        if (auto beauty = change->OutfitChangeBeauty) {
            ApplyHairAndFace(looks, *beauty);
        } else if (auto clothes = change->OutfitChangeBasic) {
            ApplyClothes(looks, *clothes);
        } else if (auto origin = change->OutfitChangeOrigin) {
            looks.Gender = origin->Gender;
            ApplyHairAndFace(looks, *origin);
        }
    }
    // Town code reads the owner's look from Resident, so it must follow when the player is the
    // owner.
    if (auto owner = DataManager::Instance().Resident; owner && owner->ID == me->ID) owner->Appearence = me->Appearence;
    co_return;
}
CHANGE_JOB(OutfitChangeBase, ApplyAvatarOutfit)

Routine SyncOutfitChange(int64_t avatarID, List<Ref<OutfitChangeBase>> changes) {
    auto avatar = AvatarManager::Instance().GetAvatar(avatarID);
    // The changes are dropped if the avatar isn't known here.
    if (!avatar) co_return;
    for (auto& change : changes) {
        // These are separate checks, so an entry that holds both kinds applies both. Origin
        // changes have no effect here.
        if (change->OutfitChangeBeauty) ApplyHairAndFace(*avatar->Appearence, *change->OutfitChangeBeauty);
        if (change->OutfitChangeBasic) ApplyClothes(*avatar->Appearence, *change->OutfitChangeBasic);
    }
    // Runs after the loop, so several changes lead to one update of the character.
    if (GOHelper::IsActive(avatar->Character))
        CharacterHelper::ApplyOutfitKeepingTools(avatar->Appearence, avatar->Character, Blueprint::Socket::Body);
    if (auto owner = DataManager::Instance().Resident; owner && owner->ID == avatarID)
        LookViews::Instance().RenewResidentPicture();
}

NOTICE(OutfitChangeNoti) {
    JobHelper::PushTownIf(noti->OutfitChangeList, SyncOutfitChange(noti->AvatarId, noti->OutfitChangeList));
}
}
