// What comes twice: with the answer and as a notification. For the .cpp files beside it.
#pragma once
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"

namespace Jobs {
// What the player himself has caused comes with his answer, and once more as a notification.
template<class Change> bool IsEcho(const Change& change, bool isNoti) {
    if constexpr (requires { change.RequestAvatarId; }) return isNoti && IsMe(change.RequestAvatarId);
    return false;
}
}
