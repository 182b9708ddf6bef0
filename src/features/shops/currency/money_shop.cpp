/*
 * Crystals and hearts have pages of their own; any other type, tickets included, leads to the coin
 * page.
 */
#include "features/shops/currency/money_shop.h"
#include "ui/states/screens/currency_shops.h"

void ShowMoneyShop(TItemType money, Ref<GOAction<>> hideHandler) {
    if (money == TItemType::Crystal)
        Screens::ShowDiamondShopWidget(std::move(hideHandler));
    else if (money == TItemType::Heart)
        Screens::ShowHeartShopWidget(std::move(hideHandler));
    else
        Screens::ShowCoinShopWidget(std::move(hideHandler));
}
