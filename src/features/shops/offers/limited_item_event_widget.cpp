/*
 * Fills the offer screen for an event with limited stock and decides when it must close. The
 * widget stores just the event's reference and looks the sale up again each time, so the counts
 * and the closing time follow the current data. The base class shows what Find returns, and
 * UpdateCount adds the two counters.
 */
#include "features/shops/offers/limited_item_event_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/shops/offers/offer_payment.h"
#include "protocol/event.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/events/item_event_data.h"

COMPONENT(LimitedItemEventWidget, OfferWidget)

static int32_t Left(const LimitedItemEventData& sale) { return sale.Data->TotalSaleQty - sale.Data->TotalBuyCount; }

// AvatarData is null until there is a record for this player, which counts as nothing bought.
static int32_t BoughtCount(const LimitedItemEventData& sale) { return sale.AvatarData ? sale.AvatarData->BuyCount : 0; }

Ref<LimitedItemEventData> LimitedItemEventWidget::Sale() const {
    for (auto& sale : DataManager::Instance().MyAvatar->AvatarEventData->LimitedItemEventList)
        if (sale->Data->LimitedItemEventRef == eventRef) return sale;
    return nullptr;
}

// Returns nullopt as soon as no item is left for the player. This closes the screen, so that they can't pay for
// nothing.
std::optional<DateTime> LimitedItemEventWidget::ExpireAt() const {
    auto sale = Sale();
    // Either limit ends the sale: the stock shared by all players, or the player's own quota. With
    // a SaleQty of 5, the fifth purchase closes the screen even if stock is left.
    bool isOver = !sale || Left(*sale) < 1 || BoughtCount(*sale) >= sale->Data->SaleQty;
    return isOver ? std::nullopt : std::optional(sale->Data->EndAt);
}

OfferWidget::Offer LimitedItemEventWidget::Find() const {
    // The sale must still exist here, as its data is read without a check.
    auto event = Sale()->Data;
    TItems goods = GoodsOf(*event);
    goods.Add(TItemType::Specialty, event->Specialty);
    return {.item = OfferPayment::Find(Blueprint::SaleItemCategory::LimitedItemEvent, eventRef),
        .title = event->Title,
        .text = "",
        .picture = event->ImageUrl,
        .goods = goods,
        .buy = nullptr,
        .countsDays = true};
}

void LimitedItemEventWidget::OnUpdateView() {
    OfferWidget::OnUpdateView();
    UpdateCount();
}

void LimitedItemEventWidget::UpdateCount() {
    auto sale = Sale();
    if (!sale) return;
    int32_t most = sale->Data->SaleQty;
    // The label never goes below 1, even if the stock has just run out.
    totalCountView->text = StringUtil::GetUIString("LimitedItemEvent_Total", ToNumberString(std::max(Left(*sale), 1)));
    // With a quota of 5 and 2 bought, the label gets 3 and 5.
    buyCountView->text = StringUtil::GetUIString(
        "LimitedItemEvent_Buy", ToNumberString(std::max(most - BoughtCount(*sale), 0)), ToNumberString(most));
}
