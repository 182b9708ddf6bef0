/*
 * Shows the crystal payment dialogs and the currency shop with made-up player data. Each sample
 * first writes the state that its widget will read, then opens the widget through WidgetManager.
 * The shop samples share one setup, which fills the list of offers from the tables, so the pages
 * have something to show without a server.
 */
#include "features/shops/currency/multi_shop_widget.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/factory.h"
#include "protocol/money.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"

static Ref<Orvo::MaterialItem> SampleNeed(SampleThings::Goods kind, int16_t count) {
    auto needed = New<Orvo::MaterialItem>();
    needed->ItemRef = kind;
    needed->Count = count;
    return needed;
}

SAMPLE("CrystalPayment Widget") {
    using namespace SampleThings;
    // The player has 2 of the 5 Wheat, so 3 are missing. The owned counts of Milk and Egg are not
    // set here.
    SetOwnedCount(TItem::Crystals(40));
    SetOwnedCount(GoodsOf(Wheat, 2));
    List<Ref<Orvo::MaterialItem>> needs = {SampleNeed(Wheat, 5), SampleNeed(Milk, 2), SampleNeed(Egg, 1)};
    WidgetManager::Instance().CrystalPayment(needs, /*onOkay=*/nullptr);
}

SAMPLE("CrystalPayment Widget: a seed") {
    DataManager::Instance().MyAvatar->Level = 20;
    auto seed = SampleNeed(SampleThings::Carrot, 1);
    WidgetManager::Instance().CrystalPaymentForCrop(seed, /*crystalCosts=*/2, /*onOkay=*/nullptr);
}

static void FillSampleShop() {
    auto& data = DataManager::Instance();
    data.MyAvatar->Level = 10;
    // MultiShopWidget::CrystalPacks looks for bonus rows whose Fame equals this number.
    data.MyAvatar->FameRefID = 4;
    // A new list replaces the old one, so that running several samples doesn't add the same offers
    // twice.
    data.MyAvatar->SaleItems = New<List<Ref<Orvo::SaleItem>>>();
    for (auto [id, row] : Table<Blueprint::SaleItem>()) {
        // CostTicket is not copied, so an offer here has a price in the store or in crystals.
        auto item = New<Orvo::SaleItem>();
        item->ID = id;
        item->Category = row->Category;
        item->Payment = row->Payment;
        item->CostCrystal = row->CostCrystal;
        data.MyAvatar->SaleItems.push_back(item);
    }
    ZentroAdapter::InitIAB();
    Sample::RespondTo<Orvo::BeginPaymentReq>([](auto&) { // every payment fails, because a sample has no store
        auto ack = New<Orvo::BeginPaymentAck>();
        ack->Error = Orvo::PaymentErrors::PaymentFailed;
        return ack;
    });
    SampleThings::SetOwnedCount(TItem::Crystals(280));
}

static void ShowShop(Blueprint::MultiShopType tab, Blueprint::TicketShopType tickets = {}) {
    // The data must be in place before the widget builds its page from it.
    FillSampleShop();
    WidgetManager::Instance().Show<MultiShopWidget>([=](auto shop) { shop->SetTab(tab, tickets); });
}

SAMPLE("Multi Shop Widget") { ShowShop(Blueprint::MultiShopType::CoinShop); }
SAMPLE("Multi Shop Widget: crystals") { ShowShop(Blueprint::MultiShopType::CrystalShop); }
SAMPLE("Multi Shop Widget: hearts") { ShowShop(Blueprint::MultiShopType::HeartShop); }
SAMPLE("Multi Shop Widget: tickets") {
    ShowShop(Blueprint::MultiShopType::TicketShop, Blueprint::TicketShopType::Gacha);
}
