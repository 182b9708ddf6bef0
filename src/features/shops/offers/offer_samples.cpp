/*
 * Puts made-up offers into the player's data and opens the offer screens on them. Each sample
 * calls AddSampleOffers first, because the screens look their offers up in the shared player data,
 * and then opens one screen. The references used by the samples must match those set in
 * AddSampleOffers.
 */
#include "core/game/server_clock.h"
#include "features/shops/offers/limited_item_event_widget.h"
#include "features/shops/offers/offer_widgets.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/events/item_event_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

// Creates one running offer of each kind.
static AvatarEventData& AddSampleOffers() {
    auto& me = *DataManager::Instance().MyAvatar;
    me.Level = 20;
    me.SaleItems = New<List<Ref<Orvo::SaleItem>>>();
    // Every row becomes an item on sale, so a screen can find its item by category and ID
    // whichever row the sample refers to.
    for (auto [id, row] : Table<Blueprint::SaleItem>()) {
        auto item = New<Orvo::SaleItem>();
        item->ID = id;
        item->Category = row->Category;
        item->Payment = row->Payment;
        item->CostCrystal = row->CostCrystal;
        me.SaleItems.push_back(item);
    }
    ZentroAdapter::InitIAB();
    Sample::RespondTo<Orvo::BeginPaymentReq>([](auto&) { // every payment fails, because a sample has no store
        auto ack = New<Orvo::BeginPaymentAck>();
        ack->Error = Orvo::PaymentErrors::PaymentFailed;
        return ack;
    });

    auto& offers = *me.AvatarEventData;
    auto level = offers.AvatarLevelChanceShop = New<Orvo::AvatarLevelChanceShop>();
    level->SaleItemRef = 16;
    auto chance = New<Orvo::AvatarChanceShop>();
    chance->SaleItemRef = 504;
    offers.AvatarChanceShopList = {chance};
    auto flash = New<Orvo::AvatarFlashItemEvent>();
    flash->SaleItemRef = 300;
    flash->ImageUrl = "PosterFlashCrystals";
    offers.AvatarFlashItemEventList = {flash};
    // The three offers share one end time. The player's data already refers to these same objects,
    // so setting the field this late still reaches the screens.
    level->ExpireAt = chance->ExpireAt = flash->ExpireAt = ServerClock->Now() + Hours(5);
    auto sale = New<Orvo::LimitedItemEvent>();
    sale->LimitedItemEventRef = 310;
    // Started an hour ago and with 30 hours left, the sale is running. With 63 of 100 bought, 37
    // remain.
    sale->StartAt = ServerClock->Now() - Hours(1);
    sale->EndAt = ServerClock->Now() + Hours(30);
    sale->SaleQty = 2;
    sale->TotalSaleQty = 100;
    sale->TotalBuyCount = 63;
    sale->Crystal = 500;
    offers.LimitedItemEventList = {LimitedItemEventData::Get(sale, nullptr)};
    return offers;
}

// `init` receives the screen, so that a sample can tell it which offer to show.
template<class Screen> static void Open(Action<Ptr<Screen>> init) {
    UIManager::Instance().ChangeToGUIView<Screen>(GUIViewOption::Default, init);
}

SAMPLE("ChanceShop Widget") {
    AddSampleOffers();
    Open<ChanceShopWidget>([](auto screen) { screen->chanceShopRef = 504; });
}

SAMPLE("LevelChanceShop Widget") {
    AddSampleOffers();
    // 16 must be a row of the LevelChanceShop table. Otherwise ExpireAt returns nullopt and the
    // screen closes.
    Open<LevelChanceShopWidget>([](auto screen) { screen->chanceShopRef = 16; });
}

SAMPLE("FlashItemEvent Widget") {
    // This screen takes the record itself, not an ID. AddSampleOffers puts exactly one in the
    // list, so index 0 exists.
    auto offer = AddSampleOffers().AvatarFlashItemEventList[0];
    Open<FlashItemEventWidget>([offer](auto screen) { screen->AvatarFlashItemEvent = offer; });
}

SAMPLE("LimitedItemEvent Widget") {
    AddSampleOffers();
    Open<LimitedItemEventWidget>([](auto screen) { screen->SetData(310); });
}

SAMPLE("EventBanner Widget") {
    AddSampleOffers();
    WidgetManager::Instance().Show("EventBanner Widget");
}
