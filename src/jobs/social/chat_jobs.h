// Jobs for the messages in the global chat, in the town's chat and between two players.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

enum class ChatType : int32_t;
enum class TownScenePhase;

namespace Jobs {
// `phase`: the town's phase when the changes arrived. Megaphone messages are shown only if the town was loaded.
Routine ApplyChatChanges(TownScenePhase phase, List<Ref<Orvo::ChatChangeBase>> changes);

Routine ApplyOneToOneChatChanges(List<Ref<Orvo::OneToOneChatChangeBase>> changes);
void AddOwnPrivateChatLine(std::string typed);

// Adds the player's own line. Call this after the server accepts the line, so that everybody sees the same order.
void AddOwnChatLine(ChatType chat, std::string typed);
}
