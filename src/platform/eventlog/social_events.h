// Analytics events for the avatar, its clothes, and interactions with other players.
#pragma once
#include "platform/eventlog/action_log.h"

namespace Analytics {
void OnAvatarCreate(Blueprint::Gender gender, int32_t hairRef, int32_t hairColorRef, int32_t faceRef,
    int32_t skinColorRef, int32_t clothRef, bool random);
// Neither name is looked up here, so the caller must keep the old one before it changes the
// avatar.
inline void OnAvatarNicknameChange(std::string oldName, std::string newName, MoneyChanges money) {
    ActionLog(Source::AvatarNicknameChange).Record({{Key::Old, oldName}, {Key::New, newName}}).OnMoneyChanged(money);
}
// Furniture collections use CollectionRef as well, so Source has to tell which kind the number
// belongs to.
inline void OnClothCollectionRewardCollect(int32_t collectionRef, Ref<AssetArgs> assets) {
    ActionLog(Source::ClothCollectionRewardCollect).Tag(Key::CollectionRef, collectionRef).OnAssetChanged(assets);
}
inline void OnClothBagCapacityExpand(int32_t clothBagRef, Ref<AssetArgs> assets) {
    ActionLog(Source::ClothBagCapacityExpand).Tag(Key::ClothBagRef, clothBagRef).OnAssetChanged(assets);
}

// ---- other players
inline void OnTownVisit(int64_t residentID) { ActionLog(Source::TownVisit).Record({{Key::ResidentID, residentID}}); }
// Adding and removing a block use the same key, so the history of one avatar can be followed
// across both Sources.
inline void OnBlockAvatarAdd(int64_t avatarID) {
    ActionLog(Source::BlockAvatarAdd).Record({{Key::AvatarID, avatarID}});
}
inline void OnBlockAvatarRemove(int64_t avatarID) {
    ActionLog(Source::BlockAvatarRemove).Record({{Key::AvatarID, avatarID}});
}
inline void OnChatChannel(std::string message) { ActionLog(Source::ChatChannel).Record({{Key::Msg, message}}); }
// The ID goes under ResidentID here, while OnChatOneToOne puts its ID under AvatarID.
inline void OnChatGroup(int64_t residentID, std::string message) {
    ActionLog(Source::ChatGroup).Record({{Key::ResidentID, residentID}, {Key::Msg, message}});
}
// A megaphone message comes with an asset change, which OnChatChannel does not take, so the chain
// goes on after Record.
inline void OnChatMegaphone(std::string message, Ref<AssetArgs> assets) {
    ActionLog(Source::ChatMegaphone).Record({{Key::Msg, message}}).OnAssetChanged(assets);
}
inline void OnChatSpecialMegaphone(std::string message, Ref<AssetArgs> assets) {
    ActionLog(Source::ChatSpecialMegaphone).Record({{Key::Msg, message}}).OnAssetChanged(assets);
}
// The comment goes under Msg, the key of the chat messages, so Source is needed to tell the texts
// apart.
inline void OnFameHallCommentAdd(std::string comment) {
    ActionLog(Source::FameHallCommentAdd).Record({{Key::Msg, comment}});
}

// ---- friends and invitations
inline void OnChatOneToOne(int64_t avatarID, std::string message) {
    ActionLog(Source::ChatOneToOne).Record({{Key::AvatarID, avatarID}, {Key::Msg, message}});
}
// The caller passes two separate change lists, so each goes to its own call; leaving one out would
// drop that part of the reward from the event.
inline void OnFacebookFriendRewardCollect(MoneyChanges money, TicketChanges tickets) {
    ActionLog(Source::FacebookFriendRewardCollect).OnMoneyChanged(money).OnTicketChanged(tickets);
}
// One call makes a single event, with a set of pairs for each invited ID.
void OnFacebookInvitationAdd(List<int64_t> facebookIDs);
inline void OnFacebookInvitationRewardCollect(int32_t facebookInvitationRewardRef, Ref<AssetArgs> assets) {
    ActionLog(Source::FacebookInvitationRewardCollect)
        .Tag(Key::FacebookInvitationRewardRef, facebookInvitationRewardRef)
        .OnAssetChanged(assets);
}
inline void OnFacebookMessengerBotRewardCollect(Ref<AssetArgs> assets) {
    ActionLog(Source::FacebookMessengerBotRewardCollect).OnAssetChanged(assets);
}
// Adding a friend hands over non-asset changes as well; OnFriendRemove records the ID alone.
inline void OnFriendAdd(int64_t avatarID, Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::FriendAdd).Record({{Key::AvatarID, avatarID}}).OnNonAssetChanged(nonAssets);
}
inline void OnFriendRemove(int64_t avatarID) { ActionLog(Source::FriendRemove).Record({{Key::AvatarID, avatarID}}); }
// The channel is recorded here, while OnSnsInvitationRewardCollect adds no key and leaves such
// details to args.
inline void OnSnsInvitationAdd(Orvo::InvitationChannelType channel, Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::SnsInvitationAdd).Record({{Key::Channel, channel}}).OnNonAssetChanged(nonAssets);
}
inline void OnSnsInvitationRewardCollect(Ref<EventLogArgs> args) {
    ActionLog(Source::SnsInvitationRewardCollect).OnEventLogArgs(args);
}

// ---- gifts and letters from visitors
void OnFriendGiftAdd(int64_t residentID, List<Ref<Orvo::FriendGiftChangeBase>> changes);
// OnFriendGiftAdd fills FriendGiftNo too, so a gift can be followed by its number. The other
// player is under SenderID here but under ResidentID there.
inline void OnFriendGiftCollect(int64_t senderID, int32_t friendGiftNo, Ref<AssetArgs> assets) {
    ActionLog(Source::FriendGiftCollect)
        .Tag(Key::FriendGiftNo, friendGiftNo)
        .Tag(Key::SenderID, senderID)
        .OnAssetChanged(assets);
}
inline void OnLetterAdd(int64_t residentID, std::string message, Ref<NonAssetArgs> nonAssets) {
    ActionLog(Source::LetterAdd)
        .Record({{Key::ResidentID, residentID}, {Key::Msg, message}})
        .OnNonAssetChanged(nonAssets);
}
// The package number is not a parameter: it is taken from changes, and 0 is recorded if nothing
// was added.
void OnPackageAdd(
    int64_t residentID, List<Ref<Orvo::PackageChangeBase>> changes, std::string message, Ref<AssetArgs> assets);
// The Source is PackageItemCollect, although the function has no Item in its name; OnPosyCollect
// likewise uses PosyItemCollect.
inline void OnPackageCollect(int64_t senderID, int32_t packageNo, Ref<AssetArgs> assets) {
    ActionLog(Source::PackageItemCollect)
        .Tag(Key::PackageNo, packageNo)
        .Tag(Key::SenderID, senderID)
        .OnAssetChanged(assets);
}
inline void OnPackageRemove(int32_t packageNo) {
    ActionLog(Source::PackageRemove).Record({{Key::PackageNo, packageNo}});
}
void OnPosyAdd(int64_t residentID, List<Ref<Orvo::PosyChangeBase>> changes, Ref<AssetArgs> assets);
// posyID goes under PosyNo, the key that OnPosyAdd fills, so both events can be matched despite
// the different parameter name.
inline void OnPosyCollect(int64_t senderID, int64_t posyID, TicketChanges tickets) {
    ActionLog(Source::PosyItemCollect).Tag(Key::SenderID, senderID).Tag(Key::PosyNo, posyID).OnTicketChanged(tickets);
}

// ---- the beauty shop and parental control
inline void OnOutfitBeautyReplace(
    int32_t hairRef, int32_t hairColorRef, int32_t faceRef, int32_t skinColorRef, MoneyChanges money) {
    // The four references come from the caller, while OnOutfitOriginReplace reads them from the
    // avatar and adds Gender. They share one type, so the compiler will not notice a wrong order
    // in a call.
    ActionLog(Source::OutfitBeautyReplace)
        .Record({{Key::HairRef, hairRef}, {Key::HairColorRef, hairColorRef}, {Key::FaceRef, faceRef},
            {Key::SkinColorRef, skinColorRef}})
        .OnMoneyChanged(money);
}
void OnOutfitOriginReplace(MoneyChanges money); // logs the player's current look
// The value is logged as one integer and is not split into single flags.
inline void OnParentControlModify(int32_t flagValue) {
    ActionLog(Source::ParentControlModify).Record({{Key::Flags, flagValue}});
}
// Record is called without pairs because the event has no details beyond its Source.
inline void OnParentControlRemove() { ActionLog(Source::ParentControlRemove).Record(); }
}
