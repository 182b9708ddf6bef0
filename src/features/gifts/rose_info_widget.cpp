/*
 * Shows the player's three rose counts and runs the exchange of red roses for crystals.
 * RoseInfoWidget redraws when the ticket data changes, and keeps the shop and the exchange from
 * being opened over each other. RoseExchangeWidget looks up an offer, lets the player choose a
 * number of units, and sells that many times the offer's price in one request. Both read the roses
 * through OwnedRoses, so they use the same source.
 */
#include "features/gifts/rose_info_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/gifts/roses.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "requests/shops/ticket_purchases.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(RoseInfoWidget, PopupBaseType1, (), (OnClickRoseShop, OnClickRoseExchange))
COMPONENT(RoseExchangeWidget, PopupBaseType1, (), (OnClickPlus, OnClickMinus, OnExchangeRose))

int OwnedRoses(Rose kind) { return DataManager::Instance().MyAvatar->Ticket->GetCount(kind); }

// Must match the Id of the shop's widget, or the checks and the Hide call below would miss it.
static constexpr char shop[] = "Multi Shop Widget";

// ---- the player's roses

void RoseInfoWidget::OnSetupView() {
    DataManager::Instance().MyAvatar->Ticket->FxChangedAt.Subscribe(this, [this](auto) { UpdateTicketCount(); });
}

void RoseInfoWidget::UpdateTicketCount() {
    auto show = [](auto& slot, auto& count, Rose kind) {
        slot->SetItem(TItemType::Ticket, kind, /*count=*/1);
        count->text = ToNumberString(OwnedRoses(kind));
    };
    show(pink, pinkCount, PinkRose);
    show(redBud, redBudCount, RedRoseBud);
    show(red, redCount, RedRose);
}

void RoseInfoWidget::OnClickRoseShop() {
    // The exchange counts on the roses owned, so the shop stays closed while it is open.
    // OnClickRoseExchange holds to the same rule the other way round.
    if (!WidgetManager::Instance().IsActive(RoseExchangeWidget::Id)) Screens::ShowRoseShopWidget();
}

void RoseInfoWidget::OnClickRoseExchange() {
    if (!WidgetManager::Instance().IsActive(shop)) WidgetManager::Instance().Show<RoseExchangeWidget>();
}

void RoseInfoWidget::OnBeginShrink() {
    // Both screens are opened from here, and go when this one does.
    WidgetManager::Instance().Hide(RoseExchangeWidget::Id);
    WidgetManager::Instance().Hide(shop);
}

// ---- roses for crystals

void RoseExchangeWidget::OnSetupView() { UseBackscreen(); }

void RoseExchangeWidget::OnUpdateView() {
    using enum Blueprint::RoseShopExchangeType;
    offer = FindRow<Blueprint::RoseShop>([](auto& row) { return row.Exchange == TicketToCrystal; });
    // Starts again from zero whenever the offer is looked up, so units never outlast the offer
    // they were counted for.
    units = 0;
    ShowCounts();
}

void RoseExchangeWidget::ShowCounts() {
    // With 25 roses, a price of 10 and 2 units, 5 are left and plus is disabled. Without an offer
    // the price is 0 and nothing can be added.
    const int price = offer ? offer->TicketAmount : 0, left = OwnedRoses(RedRose) - units * price;
    guide->text =
        offer ? StringUtil::GetUIString("Rose_Exchange_Guide", std::to_string(price), std::to_string(offer->Crystal))
              : "";
    // Coloured only if the player can't afford even one unit, as with 7 roses at a price of 10.
    // Once units are chosen, a low remainder is normal.
    roses->text = Format(left < price && units == 0 ? "[FC321D]{0}[-]/{1}" : "{0}/{1}", left, price);
    crystals->text = ToNumberString(offer ? units * offer->Crystal : 0);
    plus->enableButton = offer && left >= price;
    minus->enableButton = units > 0;
    exchange->enableButton = units > 0;
}

void RoseExchangeWidget::OnClickPlus() {
    // Tests the total for one more unit against the roses owned now: with 25 roses at 10 each, the
    // third unit would need 30 and is refused.
    if (requests->IsLocked() || !offer || OwnedRoses(RedRose) < (units + 1) * offer->TicketAmount) return;
    ++units;
    ShowCounts();
}

void RoseExchangeWidget::OnClickMinus() {
    if (requests->IsLocked() || units == 0) return;
    --units;
    ShowCounts();
}

void RoseExchangeWidget::OnExchangeRose() {
    // A nonzero number of units also means that offer is set, because OnClickPlus needs an offer
    // to add one. TryLock comes last, so the lock is taken only if a request follows.
    if (!IsExpanded() || units == 0 || !requests->TryLock()) return;
    NetworkHelper::SendRoseTicketSell(RedRose, units * offer->TicketAmount, crystalBox)
        ->Unlock(requests)
        ->Then(object, [SELF] { ForceUpdateView(); });
}

void RoseExchangeWidget::OnClickClose() {
    // Keeps the screen open until the exchange has been answered.
    if (!requests->IsLocked()) PopupBaseType1::OnClickClose();
}
