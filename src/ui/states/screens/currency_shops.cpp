#include "ui/states/screens/currency_shops.h"
#include "features/shops/currency/multi_shop_widget.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/framework/widget_trigger_extensions.h"
#include "ui/states/manager/ui_manager.h"

namespace Screens {
static void ShowShop(Blueprint::MultiShopType tab, Blueprint::TicketShopType tickets, Ref<GOAction<>> hideHandler) {
    auto shop = WidgetManager::Instance().Show<MultiShopWidget>([=](auto screen) { screen->SetTab(tab, tickets); });
    if (hideHandler)
        OnHideAsObservable(shop).First().Subscribe(shop->object, [hideHandler](auto) { hideHandler->Do(); });
}

static void OpenShop(Blueprint::MultiShopType tab, Blueprint::TicketShopType tickets, Ref<GOAction<>> hideHandler) {
    auto open = [=] { ShowShop(tab, tickets, hideHandler); };
    auto& ui = UIManager::Instance();
    ui.HasMovedOn() ? ui.OpenForAnswer(open) : open(); // a refusal may come late
}

static void OpenShopAtHome(
    Blueprint::MultiShopType tab, const std::string& alertElsewhere, Ref<GOAction<>> hideHandler) {
    if (DataManager::Instance().IsInMyTown())
        OpenShop(tab, Blueprint::TicketShopType::Undefined, std::move(hideHandler));
    else
        WidgetManager::Instance().Alert(AlertMessageType::Info, alertElsewhere);
}

void ShowDiamondShopWidget(Ref<GOAction<>> hideHandler) {
    OpenShopAtHome(Blueprint::MultiShopType::CrystalShop, "Alert_NotEnoughCrystal", std::move(hideHandler));
}

void ShowCoinShopWidget(Ref<GOAction<>> hideHandler) {
    OpenShopAtHome(Blueprint::MultiShopType::CoinShop, "Alert_NotEnoughCoin", std::move(hideHandler));
}

void ShowHeartShopWidget(Ref<GOAction<>> hideHandler) {
    OpenShopAtHome(Blueprint::MultiShopType::HeartShop, "Alert_NotEnoughHeart", std::move(hideHandler));
}

void ShowRoseShopWidget(Ref<GOAction<>> hideHandler) {
    OpenShop(Blueprint::MultiShopType::RoseShop, Blueprint::TicketShopType::Undefined, std::move(hideHandler));
}

void ShowTicketShopWidget(Blueprint::TicketShopType ticketShopType) {
    OpenShop(Blueprint::MultiShopType::TicketShop, ticketShopType, nullptr);
}
}
