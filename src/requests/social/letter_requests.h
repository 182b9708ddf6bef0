// Requests about the letters that players leave in each other's towns.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// `pos` is the player's position in the other player's town.
Ref<NetMessageContext> SendLetterAdd(std::string text, Ref<Orvo::GrPos> pos);
Ref<NetMessageContext> SendLetterRead(int letterNo); // shows the letter
Ref<NetMessageContext> SendLetterRemove(int letterNo);
Ref<NetMessageContext> SendLetterPaperAddNow(int crystalCost); // skips the wait for the next sheet of paper
}
