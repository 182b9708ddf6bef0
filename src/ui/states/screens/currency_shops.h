// The shops where the player gets the currency or the tickets that are missing. They open in front of the current
// screen. If a request is refused so late that the player has moved on, the shop only opens once the player is free.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace Screens {
// The next three functions open a shop, and tell the player that they don't have enough of its currency. During
// tutorials and in other players' towns, the shop doesn't open.
void ShowDiamondShopWidget(Ref<GOAction<>> hideHandler = nullptr); // the handler runs when the shop closes
void ShowCoinShopWidget(Ref<GOAction<>> hideHandler = nullptr);
void ShowHeartShopWidget(Ref<GOAction<>> hideHandler = nullptr);

void ShowRoseShopWidget(Ref<GOAction<>> hideHandler = nullptr);
void ShowTicketShopWidget(Blueprint::TicketShopType ticketShopType);
// Opens the crystal, coin or heart shop for a player who only wants to look. Works only in the player's own town.
void BrowseMoneyShop(Blueprint::MultiShopType shop);
}
