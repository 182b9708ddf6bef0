// The shops where the player gets what he lacks. They lie over whatever is open; a refusal that comes late opens them when
// he is free.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace Screens {
// The first three also say what is lacking, and in lessons or another player's town only that.
void ShowDiamondShopWidget(Ref<GOAction<>> hideHandler = nullptr); // the handler runs when the shop has closed
void ShowCoinShopWidget(Ref<GOAction<>> hideHandler = nullptr);
void ShowHeartShopWidget(Ref<GOAction<>> hideHandler = nullptr);
void ShowRoseShopWidget(Ref<GOAction<>> hideHandler = nullptr);
void ShowTicketShopWidget(Blueprint::TicketShopType ticketShopType);
void BrowseMoneyShop(Blueprint::MultiShopType shop); // one of those three, for who only wants to look, and at home
}
