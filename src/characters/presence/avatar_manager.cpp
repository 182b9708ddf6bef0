#include "characters/presence/avatar_manager.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

Ref<MyAvatarData> AvatarManager::GetMyAvatar() const { return DataManager::Instance().MyAvatar; }
