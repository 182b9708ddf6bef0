// Requests about the theme shop, where things of a set are drawn.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
// The open store of props then shows what was drawn.
Ref<NetMessageContext> SendThemeShopEventBuy(int pickRef, int eventRef, int themeShopRef);
Ref<NetMessageContext> SendThemeShopTutorialBuy(int pickRef, int themeShopRef);
// Gives stored things away for another, which flies from `from`, a point of the UI.
Ref<NetMessageContext> SendThemeShopExchange(int exchangeRef, Vec2 from);
Ref<NetMessageContext> SendThemeCoinTicketBuy(int artifactRef, int itemCount); // for so many of that decoration
}
