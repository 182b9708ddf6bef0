/*
 * Builds the page of the currency shop anew at each view update, from the tables and the player's
 * data. SetTab stores the page's two types; the update then finds the tab that matches both,
 * OffersOf collects that tab's offers, and the slots of the template display them. Except for
 * crystal packs, an offer carries its own purchase as an action made by BuyAction. The response to
 * that purchase triggers another view update, so prices and buttons follow the player's new
 * balance.
 */
#include "features/shops/currency/multi_shop_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "net/net_message_context.h"
#include "protocol/achievement.h"
#include "protocol/craft.h"
#include "protocol/field_value.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "requests/shops/shop_requests.h"
#include "requests/shops/ticket_purchases.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/overlays/wait_overlay.h"
#include "ui/states/screens/currency_shops.h"
#include "ui/states/views/ui_state_gui_view.h"

COMPONENT(MultiShopWidget, PopupBaseType1, (tabSlot))
COMPONENT(MultiShopTab, Component, (), (OnClickTab))

using Blueprint::MultiShopType;
using Blueprint::TicketShopType;

// ---- tabs

static bool IsSoldHere(const Blueprint::MultiShop& tab) {
    using enum MultiShopType;
    // Coins, crystals and hearts are offered only while the player is in their own town. Pages for
    // roses and tickets stay available elsewhere, provided that the row is active.
    bool onlyAtHome = tab.ShopType == CrystalShop || tab.ShopType == CoinShop || tab.ShopType == HeartShop;
    return tab.Active && (!onlyAtHome || DataManager::Instance().IsInMyTown());
}

static TItem PictureOf(const Blueprint::MultiShop& tab) {
    switch (tab.ShopType) {
    case MultiShopType::CoinShop: return {TItemType::Coin};
    case MultiShopType::CrystalShop: return {TItemType::Crystal};
    case MultiShopType::HeartShop: return {TItemType::Heart};
    case MultiShopType::TicketShop:
    // These two kinds of page are told apart by the ticket that the row refers to, so the picture
    // needs its ItemRef as well.
    case MultiShopType::RoseShop: return {TItemType::Ticket, tab.ItemRef};
    default: return {};
    }
}

void MultiShopTab::SetData(Ref<Blueprint::MultiShop> row) {
    multiShop = row;
    onItem->SetItem(PictureOf(*row));
    // A tab has separate pictures for its two states, and SetState shows one of them at a time.
    offItem->SetItem(PictureOf(*row));
}

void MultiShopTab::SetState(bool isOn) {
    on->SetActive(isOn);
    off->SetActive(!isOn);
}

bool MultiShopTab::CheckShopType(MultiShopType shop, TicketShopType tickets) const {
    // Several pages can share TicketShop as their type, so the second value is needed to tell them
    // apart. For other pages it must equal the row's value too, or no tab is selected.
    return multiShop->ShopType == shop && multiShop->TicketShopType == tickets;
}

void MultiShopTab::OnClickTab() {
    auto shop = object->GetInParents<MultiShopWidget>();
    // Taps are ignored until the popup has expanded.
    if (shop->IsExpanded()) shop->SetTab(multiShop->ShopType, multiShop->TicketShopType);
}

void MultiShopWidget::AddTabs() {
    for (auto [id, row] : Table<Blueprint::MultiShop>()) {
        if (!IsSoldHere(*row)) continue;
        auto tab = Instantiate(tabSlot, tabs->object);
        // The name is the id with at least two digits: 3 becomes "03".
        tab->name = Format("{0:00}", id);
        tab->Get<MultiShopTab>()->SetData(row);
    }
    tabs->Reposition();
}

void MultiShopWidget::SetTab(MultiShopType shop, TicketShopType tickets) {
    // Both values must be stored before the update is requested, because OnUpdateView reads them.
    shopType = shop;
    ticketShopType = tickets;
    // An expanded popup is redrawn at once. Otherwise the view is only marked as dirty, to be
    // updated later.
    if (IsExpanded())
        ForceUpdateView();
    else
        SetDirtyView();
}

void MultiShopWidget::SetTabAndBlockTaps(MultiShopType shop, TicketShopType tickets) {
    constexpr double secondTapTime = 1;
    SetTab(shop, tickets);
    // This covers the slots that exist now. They are part of the template and are reused for each
    // page, so the block also holds after the page is filled.
    for (auto& slot : slots->object->GetAllInChildren<MultiShopSlot>())
        UITouches->IgnoreClicks(slot->BuyButton(), secondTapTime);
}

// ---- the page

void MultiShopWidget::OnSetupView() {
    if (UIStateGUIView::CurrentWidgetID() != ID) UseBackscreen();
    BlockTouchesWhileWaiting(this);
    // The tabs are created once, at setup. Later updates only switch their state.
    AddTabs();
}

void MultiShopWidget::UpdateCrystal() {
    crystals->text = ToNumberString(DataManager::Instance().MyAvatar->Money->Crystal());
}

void MultiShopWidget::OnUpdateView() {
    Ref<Blueprint::MultiShop> selected;
    for (auto& tab : tabs->object->GetAllInChildren<MultiShopTab>()) {
        bool isSelected = tab->CheckShopType(shopType, ticketShopType);
        tab->SetState(isSelected);
        // This stays null if no tab matches, for example because IsSoldHere left the page out. All
        // slots are then hidden.
        if (isSelected) selected = tab->multiShop;
    }
    // The crystal balance is hidden on the page that sells crystals.
    money->SetActive(shopType != MultiShopType::CrystalShop);
    // This must come before OffersOf, because CrystalPacks shows the bonus again if the player has
    // one. The other pages leave it hidden.
    fameBuff->SetActive(false);
    UpdateCrystal();

    auto offers = selected ? OffersOf(selected) : Offers();
    // Slots without an offer are hidden: with 6 slots and 4 offers, the last two disappear. The
    // number of slots limits how many offers can be seen.
    for (size_t index = 0; auto& slot : slots->object->GetAllInChildren<MultiShopSlot>()) {
        slot->object->SetActive(index < offers.size());
        if (index < offers.size()) slot->UpdateData(offers[index]);
        ++index;
    }
    // The layout has to run after slots were shown or hidden.
    slots->Reposition();
}

void MultiShopWidget::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    UpdateCrystal(); // the response to an earlier purchase may arrive while the shop is open
}

MultiShopWidget::Offers MultiShopWidget::OffersOf(Ref<Blueprint::MultiShop> tab) {
    struct Page {
        Offers offers;
        std::string picture, background;
    };
    // Each case pairs the offers with the stem of their picture names and with a background.
    // Ticket pages use the name of their enum value as the stem.
    auto page = [&]() -> Page {
        switch (tab->ShopType) {
        case MultiShopType::CoinShop: return {CoinPacks(), "Coin", "WealthShop_Bg3G"};
        case MultiShopType::CrystalShop: return {CrystalPacks(), "Dia", "WealthShop_Bg3"};
        case MultiShopType::HeartShop: return {Hearts(), "Heart", ""};
        case MultiShopType::RoseShop: return {Roses(), "RedRose", "WealthShop_Bg3G"};
        case MultiShopType::TicketShop: return {Tickets(tab->TicketShopType), Name(tab->TicketShopType), ""};
        default: return {};
        }
    }();
    const std::string title = L10N(tab)->Title;
    auto ticket = Row<Blueprint::Ticket>(tab->ItemRef); // null: the page sells money
    // A ticket that is usable only from a higher level is still offered. The player is just told
    // the level in the offer's name.
    const bool isTooEarly = ticket && ticket->LevLimit > DataManager::Instance().MyAvatar->Level;
    for (int index = 0; auto& offer : page.offers) {
        offer->Index = index++;
        // Tickets() has already named invitations for dwellers. Other names come from the page's
        // title, with the amount filled in.
        if (offer->Name.empty())
            offer->Name = DataManager::Instance().Blackboard->GetStringFromExpr(title, ToNumberString(offer->Amount));
        // The offers are new objects at each update, so this line can't be appended twice to the
        // same name.
        if (isTooEarly)
            offer->Name += "\n" + StringUtil::GetUIString("Shop_UsableFromLevel", std::to_string(ticket->LevLimit));
        // index was already increased above, so pictures count from 1: the first coin pack has
        // Index 0 and the picture "Coin01".
        offer->TextureName = Format("{0}{1:00}", page.picture, index);
        offer->BgSpriteName = page.background;
    }
    return page.offers;
}

// ---- offers

int MultiShopWidget::CalcCoin(int coinPackNo) {
    // The table has a row for each level and a column for each pack. The column is found by name,
    // so pack 3 is read from the field "CoinPack3". The player's level must have a row.
    auto packs = Row<Blueprint::CoinPack>(DataManager::Instance().MyAvatar->Level);
    auto pack = packs->type().Find("CoinPack" + std::to_string(coinPackNo));
    return pack ? int(std::get<int64_t>(GetField(*packs, *pack))) : 0;
}

// For offers that the server lists for this player. The SaleItem is kept, because OfferPayment
// needs it to show the price and to take the payment.
static Ref<MultiShopSlotData> OfferOf(Ref<Orvo::SaleItem> item, int amount) {
    auto offer = New<MultiShopSlotData>();
    offer->SaleItem = item;
    offer->CostCrystal = item->CostCrystal;
    offer->CostTicket = item->CostTicket;
    offer->Amount = amount;
    return offer;
}

// For offers that come straight from a table. Without a SaleItem, the slot calls OnClick itself.
static Ref<MultiShopSlotData> OfferFor(int crystals, int amount) {
    auto offer = New<MultiShopSlotData>();
    offer->CostCrystal = crystals;
    offer->Amount = amount;
    return offer;
}

// Returns an action that sends a purchase, and locks the screen until the response arrives.
Action<> MultiShopWidget::BuyAction(Fn<Ref<NetMessageContext>()> send) {
    return [SELF, send] {
        // While a request is pending, TryLock fails and a further tap sends nothing. The page is
        // rebuilt after the response.
        if (requests->TryLock()) send()->Unlock(requests)->Then(object, [SELF] { ForceUpdateView(); });
    };
}

MultiShopWidget::Offers MultiShopWidget::CoinPacks() {
    Offers offers;
    for (auto& item : OrEmpty(DataManager::Instance().MyAvatar->SaleItems)) {
        if (item->Category != Blueprint::SaleItemCategory::Coin) continue;
        auto row = Row<Blueprint::Coin>(item->ID);
        // Offers whose row is gone or names no pack are left out.
        if (!row || row->CoinPack == 0) continue;
        auto offer = OfferOf(item, CalcCoin(row->CoinPack));
        // The amount and price are copied into the action, so the request carries what the player
        // saw, even if the data changes later.
        offer->OnClick = BuyAction([amount = offer->Amount, price = item->CostCrystal] {
            // If the crystals turn out not to suffice, the crystal page opens.
            return NetworkHelper::SendCoinBuy(amount, price)->OnUnderflowCrystal([] {
                Screens::ShowDiamondShopWidget();
            });
        });
        offers.push_back(offer);
    }
    return offers;
}

MultiShopWidget::Offers MultiShopWidget::CrystalPacks() {
    auto& me = *DataManager::Instance().MyAvatar;
    // Maps a payment to the extra crystals that the player's fame gives for it.
    std::map<int, int> bonusOfPayment;
    int percent = 0;
    for (auto [no, bonus] : Table<Blueprint::FamePaymentBonus>()) {
        if (bonus->Fame != me.FameRefID) continue;
        // The label has room for one percentage, so the last matching row decides it. The crystals
        // are kept per payment.
        percent = bonus->Percent;
        bonusOfPayment[bonus->Payment] = bonus->GoogleCrystal;
    }
    fameBuff->SetActive(percent > 0);
    famePercent->text = Format("+{0}%", percent);

    Offers offers;
    for (auto& item : OrEmpty(me.SaleItems)) {
        if (item->Category != Blueprint::SaleItemCategory::Crystal) continue;
        auto row = Row<Blueprint::Crystal>(item->ID);
        if (!row || row->CrystalQty == 0) continue;
        // OnClick stays null here, as these packs are paid for through the platform's store.
        auto offer = OfferOf(item, row->CrystalQty);
        // A negative bonus counts as 0, which hides the bonus icon in the slot.
        offer->FameBonusDiaQty = std::max(0, At(bonusOfPayment, item->Payment));
        offers.push_back(offer);
    }
    return offers;
}

MultiShopWidget::Offers MultiShopWidget::Hearts() {
    Offers offers;
    for (auto [id, row] : Table<Blueprint::HeartShop>()) {
        auto offer = OfferFor(row->CostCrystal, row->Heart);
        offer->OnClick = BuyAction([id] { return NetworkHelper::SendHeartBuy(id); });
        offers.push_back(offer);
    }
    return offers;
}

MultiShopWidget::Offers MultiShopWidget::Roses() {
    Offers offers;
    for (auto [id, row] : Table<Blueprint::RoseShop>()) {
        // The table also holds other kinds of exchange, which this page doesn't sell.
        if (row->Exchange != Blueprint::RoseShopExchangeType::CrystalToTicket) continue;
        auto offer = OfferFor(row->Crystal, row->TicketAmount);
        offer->OnClick = BuyAction([id] { return NetworkHelper::SendRoseTicketBuy(id); });
        offers.push_back(offer);
    }
    return offers;
}

MultiShopWidget::Offers MultiShopWidget::Tickets(TicketShopType kind) {
    Offers offers;
    for (auto [id, row] : Table<Blueprint::TicketShopItem>()) {
        if (row->ShopType != kind) continue;
        auto offer = OfferFor(row->CostCrystal, row->Ticket->Count);
        // The ticket price is filled in even if the row has a crystal price. The slot then shows
        // the crystals, because it checks CostCrystal first.
        offer->CostTicket = New<Orvo::RewardItem>();
        offer->CostTicket->ItemRef = row->CostTicket;
        offer->CostTicket->Count = row->CostTicketQty;
        // Invitations for dwellers have names of their own. Other tickets are named after the page.
        if (kind == TicketShopType::Dweller) offer->Name = TItem::Of(TItemType::Ticket, *row->Ticket).Name();
        offer->OnClick = BuyAction([id] { return NetworkHelper::SendTicketShopItemBuy(id); });
        offers.push_back(offer);
    }
    return offers;
}
