// What the analytics log is told of the avatar, its clothes, and its dealings with other players.
#pragma once
#include "platform/eventlog/action_log.h"

namespace Analytics {
// TODO friends, guilds, letters, parcels, roses and the beauty shop's services
void OnAvatarCreate(Blueprint::Gender gender, int32_t hairRef, int32_t hairColorRef, int32_t faceRef,
    int32_t skinColorRef, int32_t clothRef, bool random);
inline void OnAvatarNicknameChange(std::string oldName, std::string newName, MoneyChanges money) {
    ActionLog(Source::AvatarNicknameChange).Record({{Key::Old, oldName}, {Key::New, newName}}).OnMoneyChanged(money);
}
inline void OnClothCollectionRewardCollect(int32_t collectionRef, Ref<AssetArgs> assets) {
    ActionLog(Source::ClothCollectionRewardCollect).Tag(Key::CollectionRef, collectionRef).OnAssetChanged(assets);
}
inline void OnClothBagCapacityExpand(int32_t clothBagRef, Ref<AssetArgs> assets) {
    ActionLog(Source::ClothBagCapacityExpand).Tag(Key::ClothBagRef, clothBagRef).OnAssetChanged(assets);
}

// ---- other players
inline void OnTownVisit(int64_t residentID) { ActionLog(Source::TownVisit).Record({{Key::ResidentID, residentID}}); }
inline void OnBlockAvatarAdd(int64_t avatarID) {
    ActionLog(Source::BlockAvatarAdd).Record({{Key::AvatarID, avatarID}});
}
inline void OnBlockAvatarRemove(int64_t avatarID) {
    ActionLog(Source::BlockAvatarRemove).Record({{Key::AvatarID, avatarID}});
}
inline void OnChatChannel(std::string message) { ActionLog(Source::ChatChannel).Record({{Key::Msg, message}}); }
inline void OnChatGroup(int64_t residentID, std::string message) {
    ActionLog(Source::ChatGroup).Record({{Key::ResidentID, residentID}, {Key::Msg, message}});
}
inline void OnChatMegaphone(std::string message, Ref<AssetArgs> assets) {
    ActionLog(Source::ChatMegaphone).Record({{Key::Msg, message}}).OnAssetChanged(assets);
}
inline void OnChatSpecialMegaphone(std::string message, Ref<AssetArgs> assets) {
    ActionLog(Source::ChatSpecialMegaphone).Record({{Key::Msg, message}}).OnAssetChanged(assets);
}
inline void OnFameHallCommentAdd(std::string comment) {
    ActionLog(Source::FameHallCommentAdd).Record({{Key::Msg, comment}});
}
}
