// Recognizes changes that arrive twice. Used by the .cpp files in this folder.
#pragma once
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"

namespace Jobs {
// Returns true for a notification of the local player's own change, which has already arrived in a response.
template<class Change> bool HasAlreadyArrived(const Change& change, bool isNoti) {
    if constexpr (requires { change.RequestAvatarId; }) return isNoti && IsMe(change.RequestAvatarId);
    return false;
}
}
