// Requests for the rewards of new levels, and for the tutorials that follow them.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// Collects the rewards for each level after `oldLevel` up to `newLevel`, and then starts the next tutorial. After each
// level, waits until the player has closed its screen. Another call in the meantime only raises `newLevel`. If the
// server refuses, this stops without a warning, and the next call collects the rest.
void SendLevelRewardCollect(int oldLevel, int newLevel);

// `tutorialRef` 0: the player's current tutorial. If the server refuses, this is logged, and the tutorials pause.
Ref<NetMessageContext> SendTutorialSave(int tutorialRef, Orvo::TutorialState state);
}
