// Requests that read a profile, or change the player's own.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendAvatarNicknameChange(std::string nickname);
Ref<NetMessageContext> SendAvatarGreetingChange(std::string newGreeting);
void SendAvatarPreferenceUpdate(List<Ref<Orvo::AvatarPreference>> avatarPreferenceList); // those that have changed
void SendAvatarPushEnable(bool enable); // whether he hears of others while he is away; a refusal is only logged

Ref<NetMessageContext> SendAvatarPreview(int64_t avatarId); // into DataManager::SocialInfos; a failure shows nothing
}
