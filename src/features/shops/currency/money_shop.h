// Opens the shop in which the player can get more money.
#pragma once
#include "foundation/go_action.h"
#include "ui/framework/items/t_item.h"

// Shows the shop's page for `money`: crystals, hearts or coins. For `hideHandler`, see Screens::ShowDiamondShopWidget.
void ShowMoneyShop(TItemType money, Ref<GOAction<>> hideHandler = nullptr);
