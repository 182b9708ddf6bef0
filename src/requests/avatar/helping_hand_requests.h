// Requests about the hands that the player lends to other players' specialty makers.
#pragma once
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
// Ends the wait for the next one, at the price that was shown.
Ref<NetMessageContext> SendAvatarSpecialtyMakerHandCoolTimeSkip(int costCrystal);
}
