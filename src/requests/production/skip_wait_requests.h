// Ending a wait for crystals. `underflow` runs when the player has too few.
// TODO each goes to the other requests of its kind, and locks the thing's controller, which IsWaitingForAnswer then asks
#pragma once
#include "foundation/go_action.h"
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"

class TreeData;

namespace NetworkHelper {
inline bool IsWaitingForAnswer(const TreeData&) { return false; }

inline void SendTreeFruitBearNow(int32_t treeNo, int32_t crystals, Ref<GOAction<>> /*underflow*/) {
    NotBuilt(Format("SendTreeFruitBearNow {0} for {1}", treeNo, crystals));
}
}
