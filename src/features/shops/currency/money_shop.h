// The way to more money for a player who can't pay.
#pragma once
#include "foundation/go_action.h"
#include "ui/framework/items/t_item.h"

// The shop of crystals, hearts or coins; see Screens::ShowDiamondShopWidget.
void ShowShopOfMoney(TItemType money, Ref<GOAction<>> hideHandler = nullptr);
