// Requests that change the player's own profile.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
// The handler hears every result last: after a success the player has the new name by then.
void SendAvatarNicknameChange(std::string nickname, Ref<GOAction<Orvo::NicknameResult>> ackHandler);
}
