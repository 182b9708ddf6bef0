/*
 * Fills one grid of offers from either the open season's slots or the rows of a ticket shop, and
 * buys an offer on a tap. UpdateView rebuilds the grid first and then reads the prices back from
 * its cells, to show how many of each needed ticket the player owns. A cell gets its goods, its
 * price and a function that sends the purchase, so EventShopSlot works the same for both shops.
 * The request lock lets one purchase run at a time, and the slots follow it to disable their
 * buttons.
 */
#include "features/events/event_shop_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/ui_touches.h"
#include "features/shops/currency/money_shop.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/list_search.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/table.h"
#include "requests/shops/ticket_purchases.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/gui_util.h"

COMPONENT(EventShopWidget, PopupBaseType1, (), (UpdateView, OnTimeout))
COMPONENT(EventShopSlot, Component, (), (OnClickBuy))

static Ref<Orvo::SeasonShopEvent> OpenSeason() { return DataManager::Instance().MyAvatar->FindOpendSeasonEvent(); }

// Only the season's shop can end; the ticket shop stays open.
bool EventShopWidget::ShouldClose() const { return seasonEvent && !OpenSeason(); }

// Called when the season ends. The next season may have begun, with other goods in the same slots. Ignores taps for a
// moment, because the player may have been about to buy something else.
void EventShopWidget::OnTimeout() {
    constexpr double toSeeIt = 1;
    // An open question refers to goods that the next line may replace.
    TDoubleClickButton::CloseOpenQuestion();
    UpdateView();
    // Runs after UpdateView, because the new season may have another number of cells.
    for (size_t index = 0; index < slots->Count(); ++index)
        UITouches->IgnoreClicks(slots->Cell(index)->Find("Button"), toSeeIt);
}

void EventShopWidget::UpdateView() {
    ticketSource->SetActive(seasonEvent); // the hint about where to get tickets is only true for the season's tickets
    if (seasonEvent)
        ShowSeasonShop();
    else
        ShowTicketShop();
    // Must follow the filling of the slots, because the prices are read from their cells.
    std::vector<int> tickets;
    for (size_t index = 0; index < slots->Count(); ++index) {
        TItem price = slots->Cell(index)->Get<EventShopSlot>()->Price();
        // Each kind of ticket is listed once, in order of appearance: prices in tickets 5, 8 and 5
        // give the counters 5 and 8. Prices in crystals are left out.
        bool isNew = std::ranges::find(tickets, price.itemRef) == tickets.end();
        if (price.type == TItemType::Ticket && isNew) tickets.push_back(price.itemRef);
    }
    ShowTicketCounts(tickets);
}

void EventShopWidget::ShowTicketCounts(const std::vector<int>& tickets) {
    // Counters without a ticket are hidden. Tickets beyond the number of counters in the template
    // aren't shown.
    for (size_t place = 0; auto& counter : counters->Children()) {
        bool isShown = place < tickets.size();
        counter->SetActive(isShown);
        if (isShown) {
            int ticket = tickets[place];
            counter->Find("Icon")->Get<TextureView>()->texture = ResourceHelper::GetTicketIconTextureById(ticket);
            counter->Find("Number")->Get<TextLabel>()->text =
                std::to_string(TItem{TItemType::Ticket, ticket, 0}.OwnedCount());
        }
        ++place;
    }
    counters->Get<GridLayout>()->Reposition();
}

// ---- the season's tent

static TItem GoodsOf(const Orvo::SeasonShopEventSlot& slot) {
    // A cell shows a single item, so if a slot holds several kinds of goods, the first in this
    // order is used.
    TItems goods = TItems()
                       .Add(TItem::Coins(slot.Coin))
                       .Add(TItem::Crystals(slot.Crystal))
                       .Add(TItem::Hearts(slot.Heart))
                       .Add(TItemType::Stuff, slot.Stuff)
                       .Add(TItemType::Equipment, slot.Equipment)
                       .Add(TItemType::Furniture, slot.Furniture)
                       .Add(TItemType::Artifact, slot.Artifact)
                       .Add(TItemType::Ticket, slot.Ticket);
    return goods.empty() ? TItem() : goods.front();
}

static TItem PriceOf(const Orvo::SeasonShopEventSlot& slot) {
    // A price in crystals takes precedence over one in tickets. A slot with neither gets an empty
    // price.
    if (slot.CostCrystal > 0) return TItem::Crystals(slot.CostCrystal);
    return slot.CostTicket ? TItem::Of(TItemType::Ticket, *slot.CostTicket) : TItem();
}

void EventShopWidget::ShowSeasonShop() {
    auto season = OpenSeason();
    // Without an open season the screen keeps its old contents, and ShouldClose returns true.
    if (!season) return;
    title->StringID = "Title_TicketShop_Season";
    remainTime->funcStringFormat = [](double seconds) {
        return StringUtil::GetUIString("Event_End_In",
            StringUtil::GetStringRemainTime(ServerClock->Now() + Seconds(seconds), /*isOverCheck=*/false));
    };
    remainTime->StartTimer(season->EndAt);
    slots->Fill(OrEmpty(season->SlotList), [](Ptr<SceneObject> cell, auto& slot) {
        // The type of the goods is sent along with the purchase. Goods that aren't Stuff, or that
        // have no row in the table, are sent as Undefined.
        auto goods = slot->Stuff ? Row<Blueprint::Stuff>(slot->Stuff->ItemRef) : nullptr;
        auto store = goods ? goods->Type : Blueprint::StuffType::Undefined;
        cell->Get<EventShopSlot>()->Show(
            GoodsOf(*slot), PriceOf(*slot), [cell, store, ref = slot->SeasonShopEventSlotRef] {
                // The position is read at the tap and not when the cell is filled, because the
                // list may have been scrolled since.
                Vec2 from = GUIUtil::UIWorldToUIScreenPoint(cell->WorldPosition());
                return NetworkHelper::SendSeasonShopItemBuy(from, ref, store); // the response refills the screen
            });
    });
}

// ---- the ticket shop

void EventShopWidget::ShowTicketShop() {
    // The season's shop may have started the timer, but this shop has no end to count down to.
    remainTime->StopTimer();
    title->StringID = "Title_TicketShop_" + Name(ShopType);
    std::vector<Ref<Blueprint::TicketShopItem>> offers;
    for (auto [id, row] : Table<Blueprint::TicketShopItem>())
        if (row->ShopType == ShopType) offers.push_back(row);
    slots->Fill(offers, [SELF](Ptr<SceneObject> cell, auto& row) {
        // Here a price in tickets comes first, and crystals are used only if the row has no
        // ticket.
        TItem price = row->CostTicket > 0 ? TItem{TItemType::Ticket, row->CostTicket, row->CostTicketQty}
                                          : TItem::Crystals(row->CostCrystal);
        auto goods = row->Ticket ? TItem::Of(TItemType::Ticket, *row->Ticket) : TItem();
        cell->Get<EventShopSlot>()->Show(goods, price, [SELF, id = row->ID] {
            // Refills the slots and the ticket counters once the purchase is answered.
            return NetworkHelper::SendTicketShopItemBuy(id)->Then(object, [SELF] { UpdateView(); });
        });
    });
}

// ---- an offer

void EventShopSlot::Start() {
    Component::Start();
    // A purchase in one slot also changes the buttons of the other slots under the same lock.
    // UpdateButton asks the lock itself, so the passed value isn't needed.
    WidgetBase::RequestLockOf(object)->Lock.Subscribe(this, [this](bool) { UpdateButton(); });
}

void EventShopSlot::UpdateButton() {
    // Without enough crystals, the button stays enabled, because a tap then opens the crystal shop.
    bool isForCrystals = price->Price().type == TItemType::Crystal;
    // With 20 tickets, a price of 32 tickets disables the button. With 50 crystals, a price of 60
    // crystals leaves it enabled.
    enabler->enableButton = !WidgetBase::RequestLockOf(object)->IsLocked() && (isForCrystals || price->CanPay());
}

void EventShopSlot::Show(TItem item, TItem cost, Purchase onBuy) {
    icon->SetItem(item);
    // Must come before UpdateButton, which reads the price from here.
    price->Set(cost);
    bool isForCrystals = cost.type == TItemType::Crystal;
    UpdateButton();
    // Only spending crystals asks for a confirmation; tickets are spent at the first tap.
    price->Get<TDoubleClickButton>()->shouldConfirmOnClick = [isForCrystals] { return isForCrystals; };
    buy = std::move(onBuy);
}

void EventShopSlot::OnClickBuy() {
    // Buttons with a ticket price that can't be paid are disabled, so what is missing here is
    // crystals.
    if (!price->CanPay()) return ShowMoneyShop(TItemType::Crystal);
    auto requests = WidgetBase::RequestLockOf(object);
    // While another request holds the lock, a tap sends nothing. Otherwise the lock is handed to
    // the request, which releases it when it is done.
    if (requests->TryLock()) buy()->Unlock(requests);
}
