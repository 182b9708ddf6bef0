// Requests that read a profile, or change the player's own.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendAvatarNicknameChange(std::string nickname);
Ref<NetMessageContext> SendAvatarGreetingChange(std::string newGreeting);
void SendAvatarPreferenceUpdate(List<Ref<Orvo::AvatarPreference>> avatarPreferenceList); // pass only the changed ones
// Enables push notifications about other players. A refusal is only logged.
void SendAvatarPushEnable(bool enable);

Ref<NetMessageContext> SendAvatarPreview(int64_t avatarId); // updates DataManager::SocialInfos and the waiting screens
}
