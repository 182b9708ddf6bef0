// Requests for the rewards of new levels, and for the tutorials that follow them.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// Collects the rewards of the levels after `oldLevel` up to `newLevel`, and then starts the next tutorial. Each level
// waits until the screen of the previous one has been closed. Calls during that time only add the levels up to their
// `newLevel`. If the server refuses, this stops without a warning, and the next call collects the rest.
void SendLevelRewardCollect(int oldLevel, int newLevel);

// `tutorialRef` 0: the player's current tutorial. If the server refuses, this is logged, and the tutorials pause.
Ref<NetMessageContext> SendTutorialSave(int tutorialRef, Orvo::TutorialState state);
}
