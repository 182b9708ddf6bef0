// Requests about the theme shop, where things of a set are drawn. With an `onFailure`, `next` follows only a success.
#pragma once
#include "engine/math/vec3.h"
#include "foundation/go_action.h"

namespace NetworkHelper {
// The open store of props then shows what was drawn.
void SendThemeShopEventBuy(
    int pickRef, int eventRef, int themeShopRef, Ref<GOAction<>> next, Ref<GOAction<>> onFailure);
void SendThemeShopTutorialBuy(int pickRef, int themeShopRef, Ref<GOAction<>> next, Ref<GOAction<>> onFailure);
// Gives stored things away for another, which flies from `from`, a point of the UI.
void SendThemeShopExchange(int exchangeRef, Vec3 from, Ref<GOAction<>> next, Ref<GOAction<>> onFailure = nullptr);
void SendThemeCoinTicketBuy(int artifactRef, int itemCount, Ref<GOAction<>> next); // for so many of that decoration
}
