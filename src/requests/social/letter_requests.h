// Requests about the letters that players leave in each other's towns.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
// Where the player stands in another's town. `ackHandler` comes last, whatever the result.
void SendLetterAdd(std::string text, Ref<Orvo::GrPos> pos, Action<Orvo::LetterResult> ackHandler);
void SendLetterRead(int letterNo); // its screen opens
void SendLetterRemove(int letterNo, Action<> nextFun);
void SendLetterPaperAddNow(int crystalCost, Ref<GOAction<>> nextFun); // ends the wait for the next sheet
}
