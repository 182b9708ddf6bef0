// Requests about the hands that the player lends to other players' specialty makers.
#pragma once
#include "foundation/go_action.h"

namespace NetworkHelper {
// Ends the wait for the next one, at the price that was shown. `nextFun` runs whatever the result.
void SendAvatarSpecialtyMakerHandCoolTimeSkip(int costCrystal, Ref<GOAction<>> nextFun);
}
