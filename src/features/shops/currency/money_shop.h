// ShowMoneyShop, which opens the shop for the kind of money that the player lacks.
#pragma once
#include "foundation/go_action.h"
#include "ui/framework/items/t_item.h"

// `money`: crystals, hearts or coins. See Screens::ShowDiamondShopWidget for `hideHandler`.
void ShowMoneyShop(TItemType money, Ref<GOAction<>> hideHandler = nullptr);
