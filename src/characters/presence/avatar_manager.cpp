#include "characters/presence/avatar_manager.h"
#include "state/data_manager.h"
#include "state/my_avatar_data.h"

Ref<MyAvatarData> AvatarManager::GetMyAvatar() const { return DataManager::Instance().MyAvatar; }
