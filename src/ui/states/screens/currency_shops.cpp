/*
 * Opens one shop widget on the tab that the caller needs. The shops for missing money go through
 * AlertAndOpenShop, which tells the player first and then may open the shop, while the rose and
 * ticket shops go straight to OpenShop. OpenShop decides between opening at once and waiting, and
 * ShowShop does the showing. BrowseMoneyShop gives the shop a GUI state of its own during normal
 * play and uses OpenShop in other states.
 */
#include "ui/states/screens/currency_shops.h"
#include "features/shops/currency/multi_shop_widget.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/framework/widget_trigger_extensions.h"
#include "ui/states/manager/ui_manager.h"

namespace Screens {
static void ShowShop(Blueprint::MultiShopType tab, Blueprint::TicketShopType tickets, Ref<GOAction<>> hideHandler) {
    auto shop =
        WidgetManager::Instance().Show<MultiShopWidget>([=](auto screen) { screen->SetTabAndBlockTaps(tab, tickets); });
    // The subscription is tied to the shop's object and takes the first hide only, so a handler
    // doesn't run again when the shop is closed another time.
    if (hideHandler)
        OnHideAsObservable(shop).First().Subscribe(shop->object, [hideHandler](auto) { hideHandler->Do(); });
}

static void OpenShop(Blueprint::MultiShopType tab, Blueprint::TicketShopType tickets, Ref<GOAction<>> hideHandler) {
    // Captures by value, because the lambda may run long after this function has returned.
    auto open = [=] { ShowShop(tab, tickets, hideHandler); };
    auto& ui = UIManager::Instance();
    // If a request is refused after the player has moved on, the shop waits until the player is free.
    ui.HasLeftRequestState() ? ui.OpenNowOrWhenFree(open) : open();
}

// Whatever isn't the crystal or the coin shop gets the text about hearts.
static void AlertNotEnoughMoney(Blueprint::MultiShopType shop) {
    using enum Blueprint::MultiShopType;
    WidgetManager::Instance().Alert(AlertMessageType::Info, shop == CrystalShop ? "Alert_NotEnoughCrystal"
                                                            : shop == CoinShop  ? "Alert_NotEnoughCoin"
                                                                                : "Alert_NotEnoughHeart");
}

static void AlertAndOpenShop(Blueprint::MultiShopType shop, Ref<GOAction<>> hideHandler) {
    // The alert appears even where the shop then stays closed. In that case the handler is dropped
    // without being called.
    AlertNotEnoughMoney(shop);
    if (DataManager::Instance().IsInMyTown() && !UIManager::Instance().IsTutorialMode())
        OpenShop(shop, Blueprint::TicketShopType::Undefined, std::move(hideHandler));
}

void ShowDiamondShopWidget(Ref<GOAction<>> hideHandler) {
    AlertAndOpenShop(Blueprint::MultiShopType::CrystalShop, std::move(hideHandler));
}

void ShowCoinShopWidget(Ref<GOAction<>> hideHandler) {
    AlertAndOpenShop(Blueprint::MultiShopType::CoinShop, std::move(hideHandler));
}

void ShowHeartShopWidget(Ref<GOAction<>> hideHandler) {
    AlertAndOpenShop(Blueprint::MultiShopType::HeartShop, std::move(hideHandler));
}

void BrowseMoneyShop(Blueprint::MultiShopType shop) {
    auto& ui = UIManager::Instance();
    if (!DataManager::Instance().IsInMyTown())
        return WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_UseOnlyMyTown");
    // Outside normal play, the shop opens in front of the current state instead of replacing it.
    if (ui.GetCurrentState() != UIState::Normal) return OpenShop(shop, {}, /*hideHandler=*/nullptr);
    ui.ChangeToGUIView<MultiShopWidget>(GUIViewOption::Default,
        [=](auto screen) { screen->SetTabAndBlockTaps(shop, Blueprint::TicketShopType::Undefined); });
}

void ShowRoseShopWidget(Ref<GOAction<>> hideHandler) {
    OpenShop(Blueprint::MultiShopType::RoseShop, Blueprint::TicketShopType::Undefined, std::move(hideHandler));
}

void ShowTicketShopWidget(Blueprint::TicketShopType ticketShopType) {
    OpenShop(Blueprint::MultiShopType::TicketShop, ticketShopType, nullptr);
}
}
