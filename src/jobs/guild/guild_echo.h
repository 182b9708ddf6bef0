// Recognizes changes that arrive twice. For the .cpp files of this folder.
#pragma once
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"

namespace Jobs {
// True if the local player has caused this change, and it has therefore already arrived with an answer.
template<class Change> bool HasAlreadyArrived(const Change& change, bool isNoti) {
    if constexpr (requires { change.RequestAvatarId; }) return isNoti && IsMe(change.RequestAvatarId);
    return false;
}
}
