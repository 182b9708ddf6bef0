/*
 * Fills the card from the shared game data. UpdateAvatarPic touches just the children that aren't
 * optional, while UpdateResidentInfo writes the optional ones. Both look for a profile frame event
 * of the avatar, which changes the frame and background and hides the favor mark.
 */
#include "features/main_hud/hud_owner_card.h"
#include "engine/object/component_type.h"
#include "protocol/avatar.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/previews/look_views.h"

COMPONENT(HUDOwnerCard, Component)

static bool HasFrameEvent(int64_t avatarID) {
    return std::ranges::any_of(DataManager::Instance().MyAvatar->ProfileFrameEventList,
        [=](auto& event) { return event->AvatarId == avatarID; });
}

void HUDOwnerCard::UpdateAvatarPic(int64_t ownerID) {
    bool isFeatured = HasFrameEvent(ownerID);
    frame->spriteName = isFeatured ? "OwnerFrameEvent" : "OwnerFrame";
    background->spriteName = isFeatured ? "OwnerBackEvent" : "OwnerBack";
    picture->texture = LookViews::Instance().currentAvatarRT;
}

void HUDOwnerCard::UpdateResidentInfo() {
    auto& data = DataManager::Instance();
    townName->text = data.Resident->Nickname;
    level->text = std::to_string(data.Resident->Level);

    // The relation is a set of flags, so both can be set at once. Both show Frd_04We, a follower
    // alone Frd_02You and a friend alone Frd_03I. With neither flag the sprite is set too, but its
    // object is inactive.
    int bits = int(data.Town->AvatarRelation);
    bool isFriend = bits & int(Orvo::AvatarRelation::Friend);
    bool isFollower = bits & int(Orvo::AvatarRelation::Follower);
    favor->SetActive(isFriend && isFollower && !HasFrameEvent(data.Resident->ID));
    relation->SetActive(isFriend || isFollower);
    if (isFriend && isFollower)
        relation->spriteName = "Frd_04We";
    else
        relation->spriteName = isFollower ? "Frd_02You" : "Frd_03I";
}
