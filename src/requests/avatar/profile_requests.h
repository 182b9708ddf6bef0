// Requests that read a profile, or change the player's own.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
// The handler hears every result last: after a success the player has the new name by then.
void SendAvatarNicknameChange(std::string nickname, Ref<GOAction<Orvo::NicknameResult>> ackHandler);
void SendAvatarGreetingChange(std::string newGreeting);
void SendAvatarPreferenceUpdate(List<Ref<Orvo::AvatarPreference>> avatarPreferenceList); // those that have changed
void SendAvatarPushEnable(bool enable); // whether he hears of others while he is away; a refusal is only logged

void SendAvatarPreview(int64_t avatarId); // into DataManager::SocialInfos; a failure shows nothing
}
