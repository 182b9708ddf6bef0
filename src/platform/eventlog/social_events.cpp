/*
 * Builds avatar and social events that need values converted or looked up. For gifts, packages and
 * posies it picks the additions out of a change list and logs the number of the first, or 0 if
 * there is none. The invitation event makes one set per invited ID, and the outfit event reads the
 * look from the player's avatar in DataManager rather than from parameters.
 */
#include "platform/eventlog/social_events.h"
#include "protocol/avatar.h"
#include "protocol/change_list.h"
#include "protocol/farm.h"
#include "protocol/friend.h"
#include "protocol/gacha.h"
#include "protocol/list_search.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

namespace Analytics {
// Gender becomes 0 for Male and 1 for any other value; random becomes 1 or 0.
void OnAvatarCreate(Blueprint::Gender gender, int32_t hairRef, int32_t hairColorRef, int32_t faceRef,
    int32_t skinColorRef, int32_t /*clothRef*/, bool random) {
    ActionLog(Source::AvatarCreate)
        .Record({{Key::Gender, gender == Blueprint::Gender::Male ? 0 : 1}, {Key::HairRef, hairRef},
            {Key::HairColorRef, hairColorRef}, {Key::FaceRef, faceRef}, {Key::SkinColorRef, skinColorRef},
            {Key::Random, random ? 1 : 0}});
}

void OnFacebookInvitationAdd(List<int64_t> facebookIDs) {
    std::vector<EventPairs> invited;
    // IDs 7 and 8 give two sets with one FacebookID in each, while the main pairs stay empty.
    for (int64_t id : OrEmpty(facebookIDs)) invited.push_back({{Key::FacebookID, id}});
    ActionLog(Source::FacebookInvitationAdd).Record({}, invited);
}

void OnFriendGiftAdd(int64_t residentID, List<Ref<Orvo::FriendGiftChangeBase>> changes) {
    auto added = ChangesOfKind(changes, &Orvo::FriendGiftChangeBase::FriendGiftChangeAdd);
    // The caller passes no gift number, so it is taken from the change. Further additions in the
    // same list are not logged.
    int64_t giftNo = added.empty() ? 0 : added[0]->NewFriendGift->FriendGiftNo;
    ActionLog(Source::FriendGiftAdd).Record({{Key::ResidentID, residentID}, {Key::FriendGiftNo, giftNo}});
}

void OnPackageAdd(
    int64_t residentID, List<Ref<Orvo::PackageChangeBase>> changes, std::string message, Ref<AssetArgs> assets) {
    auto added = ChangesOfKind(changes, &Orvo::PackageChangeBase::PackageChangeAdd);
    // Additions numbered 12 and 13 log PackageNo 12. The test for empty must come first, since
    // added[0] would not exist.
    int64_t packageNo = added.empty() ? 0 : added[0]->NewPackage->PackageNo;
    ActionLog(Source::PackageAdd)
        .Record({{Key::ResidentID, residentID}, {Key::PackageNo, packageNo}, {Key::Msg, message}})
        .OnAssetChanged(assets);
}

void OnPosyAdd(int64_t residentID, List<Ref<Orvo::PosyChangeBase>> changes, Ref<AssetArgs> assets) {
    auto added = ChangesOfKind(changes, &Orvo::PosyChangeBase::PosyChangeAdd);
    // The rule is the same as for packages, but the number is in the change itself and not in a
    // nested object.
    int32_t posyNo = added.empty() ? 0 : added[0]->PosyNo;
    ActionLog(Source::PosyAdd).Tag(Key::ResidentID, residentID).Tag(Key::PosyNo, posyNo).OnAssetChanged(assets);
}

// The look is read as it is during the call, so call this while Appearence holds the look to be
// logged. Gender is passed on unconverted, unlike in OnAvatarCreate.
void OnOutfitOriginReplace(MoneyChanges money) {
    auto& looks = *DataManager::Instance().MyAvatar->Appearence;
    // An empty socket has no item to take an ID from and yields 0.
    auto worn = [&](Blueprint::Socket socket) { return looks.Outfit[socket] ? looks.Outfit[socket]->ID : 0; };
    ActionLog(Source::OutfitOriginReplace)
        .Record({{Key::Gender, looks.Gender}, {Key::HairRef, worn(Blueprint::Socket::Hair)},
            {Key::HairColorRef, looks.HairColorRefID}, {Key::FaceRef, worn(Blueprint::Socket::Face)},
            {Key::SkinColorRef, looks.SkinColorRefID}})
        .OnMoneyChanged(money);
}
}
