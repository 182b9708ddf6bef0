// The requests of the lemur game. Those that give a context leave locks and failures to their caller.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendLemurGameAdd();
Ref<NetMessageContext> SendLemurGameStart();
Ref<NetMessageContext> SendLemurGamePlayerJoin();
Ref<NetMessageContext> SendLemurGamePlayerHit(int gemNo, int gemRefID);
Ref<NetMessageContext> SendLemurGameResultInfo(); // its answer opens the result screen, or says that nothing was won
void SendLemurGameRewardCollect(Vec2 screenPos);  // its rewards fly from there
}
