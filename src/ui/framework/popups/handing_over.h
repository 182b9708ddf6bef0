// Asking before goods leave the stores for good.
#pragma once
#include "protocol/names.h"

// Sells first what is lacking, then asks about the last seeds of a crop. `then` runs when the player holds them all and
// parts with them: at once, when there is nothing to ask. `depth`: of the panel that asks.
void HandOver(List<Ref<Orvo::MaterialItem>> goods, Action<> then, int depth = 0);
bool IsAskingToHandOver(); // such a question is on the screen
