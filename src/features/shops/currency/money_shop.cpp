#include "features/shops/currency/money_shop.h"
#include "ui/states/manager/ui_manager.h"

void ShowShopOfMoney(TItemType money, Ref<GOAction<>> hideHandler) {
    auto& ui = UIManager::Instance();
    if (money == TItemType::Crystal)
        ui.ShowDiamondShopWidget(std::move(hideHandler));
    else if (money == TItemType::Heart)
        ui.ShowHeartShopWidget(std::move(hideHandler));
    else
        ui.ShowCoinShopWidget(std::move(hideHandler));
}
