// Requests for the lemur game. If a function returns a context, the caller adds the locks, and can handle failures.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendLemurGameAdd();
Ref<NetMessageContext> SendLemurGameStart();
Ref<NetMessageContext> SendLemurGamePlayerJoin();
Ref<NetMessageContext> SendLemurGamePlayerHit(int gemNo, int gemRefID);
Ref<NetMessageContext> SendLemurGameResultInfo(); // the response shows the player's reward, or that there is none
void SendLemurGameRewardCollect(Vec2 screenPos);  // the rewards fly from `screenPos`
}
