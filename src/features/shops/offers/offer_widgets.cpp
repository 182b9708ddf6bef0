/*
 * Runs the common screen of limited-time offers and supplies it with three kinds of them.
 * OfferWidget does the showing, timing and paying, while each subclass says through Find what is
 * offered and through ExpireAt until when. ExpireAt guards Find: Find reads table rows and records
 * without checking them, so it may be called only after ShouldClose has returned false. Both are
 * asked anew for each update and each tap, so nothing about the offer is cached.
 */
#include "features/shops/offers/offer_widgets.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/shops/offers/offer_payment.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "requests/shops/chance_shop_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/lock_storage.h"
#include "ui/framework/pictures/web_picture.h"

COMPONENT(OfferWidget, PopupBaseType1, (), (OnClickPayment))
COMPONENT(ChanceShopWidget, OfferWidget)
COMPONENT(LevelChanceShopWidget, OfferWidget)
COMPONENT(FlashItemEventWidget, OfferWidget)

using Blueprint::SaleItemCategory;

// ---- the base class

bool OfferWidget::ShouldClose() const {
    // `end` is an optional. Comparing it with DateTime() is true only if it holds that value, so
    // nullopt isn't taken for an endless offer.
    auto end = ExpireAt();
    bool isEndless = end == DateTime();
    // An offer counts as over two seconds early: with 3 seconds left the screen stays, with 2 it
    // closes. OnClickPayment uses the same test, so a tap in the last two seconds buys nothing.
    return !end || (!isEndless && *end - ServerClock->Now() <= Seconds(2));
}

void OfferWidget::OnUpdateView() {
    if (ShouldClose()) return; // the base class closes the screen
    Offer offer = Find();
    if (!offer.title.empty()) title->Text = offer.title;
    if (!offer.text.empty()) text->text = offer.text;
    if (!offer.picture.empty()) WebPicture::Show(picture, offer.picture);
    goods->SetItems(offer.goods);
    // The flag is copied because the timer calls this function after `offer` is gone.
    timer->funcStringFormat = [countsDays = offer.countsDays](double seconds) {
        TimeSpan left = Seconds(seconds);
        return countsDays ? StringUtil::GetShortTimeSpanString(left) : StringUtil::GetColonTimeSpanString(left);
    };
    timer->StartTimer(*ExpireAt());
    OfferPayment::ShowPrice(price, offer.item);
    OfferPayment::UpdatePriceButton(price);
}

void OfferWidget::OnClickPayment() {
    // Time has passed since the last update, so the offer is checked again before Find reads its
    // data.
    if (!IsExpanded() || ShouldClose()) return;
    Offer offer = Find();
    // Pay calls this function only for in-game currency. The lock makes a second purchase
    // impossible while one is under way, and the request gives it back. If `buy` is empty, the
    // lock isn't even taken.
    OfferPayment::Pay(offer.item, price->object, [SELF, buy = offer.buy] {
        if (buy && LockStorage->Offer->TryLock()) buy()->Unlock(LockStorage->Offer);
    });
}

static const AvatarEventData& MyOffers() { return *DataManager::Instance().MyAvatar->AvatarEventData; }

// ---- the kinds of offers

OfferWidget::Offer ChanceShopWidget::Find() const {
    auto row = Row<Blueprint::ChanceShop>(chanceShopRef);
    auto words = L10N(row);
    return {.item = OfferPayment::Find(SaleItemCategory::ChanceShop, chanceShopRef),
        .title = words->Title,
        .text = words->Desc,
        .picture = words->ImageUrl,
        .goods = GoodsOf(*row),
        .buy = [ref = chanceShopRef] { return NetworkHelper::SendChanceShopBuy(ref, /*retry=*/false); }};
}

std::optional<DateTime> ChanceShopWidget::ExpireAt() const {
    auto offer = FindBy(MyOffers().AvatarChanceShopList, &Orvo::AvatarChanceShop::SaleItemRef, chanceShopRef);
    // Both the player's offer and the table row must exist. Without the row, Find would read
    // through null.
    return offer && Row<Blueprint::ChanceShop>(chanceShopRef) ? std::optional(offer->ExpireAt) : std::nullopt;
}

OfferWidget::Offer LevelChanceShopWidget::Find() const {
    auto row = Row<Blueprint::LevelChanceShop>(chanceShopRef);
    auto words = L10N(row);
    return {.item = OfferPayment::Find(SaleItemCategory::LevelChanceShop, chanceShopRef),
        .title = words->Title,
        .text = words->Desc,
        .picture = words->ImageUrl,
        .goods = GoodsOf(*row),
        .buy = [ref = chanceShopRef] { return NetworkHelper::SendLevelChanceShopBuy(ref, /*retry=*/false); }};
}

std::optional<DateTime> LevelChanceShopWidget::ExpireAt() const {
    // The player has at most one offer of this kind, so there is no list to search.
    auto offer = MyOffers().AvatarLevelChanceShop;
    return offer && Row<Blueprint::LevelChanceShop>(chanceShopRef) ? std::optional(offer->ExpireAt) : std::nullopt;
}

OfferWidget::Offer FlashItemEventWidget::Find() const {
    auto sale = Row<Blueprint::SaleItem>(AvatarFlashItemEvent->SaleItemRef);
    // The empty title keeps the template's title. As `buy` is null, the callback in OnClickPayment
    // sends nothing, so this kind can be bought only through the platform's store.
    return {.item = OfferPayment::Find(SaleItemCategory::FlashItemEvent, AvatarFlashItemEvent->SaleItemRef),
        .title = "",
        .text = sale ? L10N(sale)->SaleIItemName : "", // the name says what the offer contains; no other text does
        .picture = AvatarFlashItemEvent->ImageUrl,
        .goods = {},
        .buy = nullptr};
}

std::optional<DateTime> FlashItemEventWidget::ExpireAt() const {
    // The record is null until whoever opens the screen sets it, and null counts as ended.
    return AvatarFlashItemEvent ? std::optional(AvatarFlashItemEvent->ExpireAt) : std::nullopt;
}
