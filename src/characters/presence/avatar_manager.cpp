#include "characters/presence/avatar_manager.h"
#include "characters/base/character_base.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "world/objects/go_helper.h"
#include <algorithm>

AvatarManager::AvatarManager() = default;
AvatarManager::~AvatarManager() = default;

Ref<MyAvatarData> AvatarManager::GetMyAvatar() const { return DataManager::Instance().MyAvatar; }

bool AvatarManager::HasActiveFriends() const {
    return std::ranges::any_of(OnlineFriends, [](auto& other) { return GOHelper::IsActive(other->Character); });
}

Ptr<CharacterBase> AvatarManager::GetPlayerCharacter() const {
    auto me = DataManager::Instance().MyAvatar;
    return me ? me->Character : nullptr;
}
