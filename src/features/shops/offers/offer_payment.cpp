/*
 * Finds offers, shows their prices and takes payment for them, so that the shop and event screens
 * follow the same rules. An offer is either sold for real money by the platform's store or priced
 * in one kind of game money, and IsSoldByPlatform makes that choice for both display and payment.
 * Pay sends the first kind to the store and runs the caller's action for the second.
 */
#include "features/shops/offers/offer_payment.h"
#include "core/locale/string_util.h"
#include "features/shops/currency/money_shop.h"
#include "features/shops/offers/offer_widgets.h"
#include "foundation/log/log_channels.h"
#include "platform/hub/quillon_hub_main.h"
#include "protocol/event.h"
#include "protocol/list_search.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/item_event_data.h"
#include "state/session/iap_data.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/widget_manager.h"

namespace OfferPayment {
Ref<Orvo::SaleItem> Find(Blueprint::SaleItemCategory category, int id) {
    // The id alone is not enough, since the category is part of the key.
    return FindFirst(DataManager::Instance().MyAvatar->SaleItems,
        [=](auto& offer) { return offer.Category == category && offer.ID == id; });
}

bool IsSoldByPlatform(const Orvo::SaleItem& offer) { return offer.Payment > 0; }

TItem PriceOf(const Orvo::SaleItem& offer) {
    // An empty item means that there is no price in game money.
    if (IsSoldByPlatform(offer)) return {};
    // The first cost above zero wins: with 100 coins and 5 crystals set, the offer costs 100
    // coins.
    if (offer.CostCoin > 0) return TItem::Coins(offer.CostCoin);
    if (offer.CostHeart > 0) return TItem::Hearts(offer.CostHeart);
    if (offer.CostCrystal > 0) return TItem::Crystals(offer.CostCrystal);
    return offer.CostTicket ? TItem::Of(TItemType::Ticket, *offer.CostTicket) : TItem();
}

void ShowPrice(Ptr<PriceView> view, Ref<Orvo::SaleItem> offer) {
    if (!offer)
        view->SetText("");
    else if (IsSoldByPlatform(*offer))
        view->SetText(DataManager::Instance().IAP->GetPriceString(offer->Payment));
    else
        view->Set(PriceOf(*offer));
}

void ShowPaid(Ptr<PriceView> view) { view->SetText(StringUtil::GetUIString("BTN_Paid")); }

void UpdatePriceButton(Ptr<PriceView> button) {
    bool spendsCrystals = button->Price().type == TItemType::Crystal;
    // Spending crystals takes a confirming tap; other prices don't ask for one.
    button->Get<TDoubleClickButton>()->SetEnabled(spendsCrystals);
}

void ShowPriceOfPackage(Ptr<PriceView> button, Ref<Orvo::SaleItem> offer, bool isAvailable) {
    if (isAvailable)
        ShowPrice(button, offer);
    else
        ShowPaid(button);
    // A package whose offer wasn't found can't be bought, even if the player has purchases left.
    button->Get<TButtonEnabler>()->enableButton = isAvailable && offer;
    // This must follow the change of price, because it reads the price from the button.
    UpdatePriceButton(button);
}

PackageOffer ShowSinglePackage(
    const SpecialItemEventData& event, Ptr<TItemGrid> goods, Ptr<TextLabel> bought, Ptr<PriceView> button) {
    // The event must have at least one slot. Further slots are ignored.
    auto package = event.Data->SlotList.front();
    auto paid = event.GetPaidSlot(package->Slot);
    const int count = paid ? paid->BuyCount : 0, most = package->PurchaseCount;
    const bool isLeft = count < most;
    auto offer = Find(Blueprint::SaleItemCategory::SpecialItemEventSlot, package->SaleItemRef);
    goods->SetItems(GoodsOf(*package).Add(TItemType::Specialty, package->Specialty));
    // A count such as 0/1 would tell the player nothing, so it is shown only for packages that can
    // be bought more than once.
    bought->text =
        most < 2 ? "" : StringUtil::GetUIString("Event_BuyCount", std::to_string(count), std::to_string(most));
    ShowPriceOfPackage(button, offer, isLeft);
    return {offer, isLeft};
}

static void PayInStore(const Orvo::SaleItem& offer, Ptr<SceneObject> button) {
    // A second purchase can't start while one is in progress.
    if (QuillonHubMain::InProgressIAP()) return;
    if (!DataManager::Instance().MyAvatar->IsPaymentEnabled()) {
        // The alert appears at the button, so its world position is converted to screen
        // coordinates.
        Vec2 place = GUIUtil::UIWorldToUIScreenPoint(button->WorldPosition());
        return WidgetManager::Instance().Alert({place.x, place.y, 0}, AlertMessageType::Info, "alert_payment_disabled");
    }
    auto row = Row<Blueprint::Payment>(offer.Payment);
    if (!row) return DCon::LogError("payment is null : {0}", offer.Payment);
    // Nothing is bought unless the store's product list contains this payment.
    if (DataManager::Instance().IAP->GetProductByPaymentRefID(row->ID))
        QuillonHubMain::PurchaseProduct(row->ID, ProductCode(*row), offer.ID);
}

void Pay(Ref<Orvo::SaleItem> offer, Ptr<SceneObject> button, Action<> buy) {
    if (!offer) return;
    if (IsSoldByPlatform(*offer)) return PayInStore(*offer, button);
    TItem price = PriceOf(*offer);
    // An offer without any price is not given away for free.
    if (price.count < 1) return;
    if (price.PlayerHasEnough())
        buy();
    else if (price.type != TItemType::Ticket)
        ShowMoneyShop(price.type);
}
}
