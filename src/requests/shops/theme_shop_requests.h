// Requests about the theme shop, where the player draws random items from a set.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
// If the prop store is open, it shows what was drawn.
Ref<NetMessageContext> SendThemeShopEventBuy(int pickRef, int eventRef, int themeShopRef);
Ref<NetMessageContext> SendThemeShopTutorialBuy(int pickRef, int themeShopRef);
// Exchanges stored items for a new one, unless another exchange is pending. The new item flies from `from`, a point in
// the UI.
Ref<NetMessageContext> SendThemeShopExchange(int exchangeRef, Vec2 from);
Ref<NetMessageContext> SendThemeCoinTicketBuy(int artifactRef, int itemCount); // pays with `itemCount` decorations
}
