#pragma once
#include "foundation/go_action.h"
#include "ui/framework/items/t_item.h"

// Opens the shop for crystals, hearts or coins, for a player who can't pay. See Screens::ShowDiamondShopWidget.
void ShowMoneyShop(TItemType money, Ref<GOAction<>> hideHandler = nullptr);
