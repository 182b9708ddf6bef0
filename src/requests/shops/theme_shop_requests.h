// The theme shop. TODO its purchases
#pragma once
#include "engine/math/vec3.h"
#include "foundation/go_action.h"

namespace NetworkHelper {
// Gives a stored thing away for another, which flies from `from`, a point of the UI. `next` follows a success.
void SendThemeShopExchange(int exchangeRef, Vec3 from, Ref<GOAction<>> next);
}
