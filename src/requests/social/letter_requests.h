// Requests about the letters that players leave in each other's towns.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendLetterAdd(
    std::string text, Ref<Orvo::GrPos> pos); // where the player stands in another's town
void SendLetterRead(int letterNo);           // its screen opens
Ref<NetMessageContext> SendLetterRemove(int letterNo);
Ref<NetMessageContext> SendLetterPaperAddNow(int crystalCost); // ends the wait for the next sheet
}
