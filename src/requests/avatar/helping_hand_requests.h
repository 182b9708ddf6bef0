// Requests about the helping hand that the player lends to other players' specialty makers.
#pragma once
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
// Skips the wait until the player can help again, for the price that they were shown.
Ref<NetMessageContext> SendAvatarSpecialtyMakerHandCoolTimeSkip(int costCrystal);
}
