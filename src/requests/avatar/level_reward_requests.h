// Requests about the rewards of the levels that the player has reached, and about the tutorials that follow them.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// Collects the rewards of the levels after oldLevel up to newLevel, each when the screen of the one before has been
// closed, and then starts the next tutorial. While that goes on, another call only moves its end. A refusal ends it
// without a word: what is left is collected at the next call.
void SendLevelRewardCollect(int oldLevel, int newLevel);

// tutorialRef 0: the player's current one. A refusal is logged, and pauses the tutorials.
Ref<NetMessageContext> SendTutorialSave(int tutorialRef, Orvo::TutorialState state);
}
