// Jobs for what is said in the world's and the town's chat, and between two players.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

enum class ChatType : int32_t;
enum class TownScenePhase;

namespace Jobs {
// `phase`: when they came. Megaphones are heard only in a town that stands.
Routine ApplyChatChanges(TownScenePhase phase, List<Ref<Orvo::ChatChangeBase>> changes);

Routine ApplyOneToOneChatChanges(List<Ref<Orvo::OneToOneChatChangeBase>> changes);
void AddOwnPrivateLine(std::string typed);

// The player's own line, when it has been accepted: so it stands where the others see it.
void AddOwnLine(ChatType chat, std::string typed);
}
