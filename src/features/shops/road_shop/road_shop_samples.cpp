/*
 * Puts made-up stalls, offers and a paper into the shared DataManager and opens the shop screens
 * on them as samples. FillStall gives every sample the same starting state, and a sample then
 * changes what it wants to show before it opens its screen. That order matters, because FillStall
 * replaces the stall, the resident and the player's money that the samples adjust.
 */
#include "core/game/server_clock.h"
#include "features/shops/road_shop/ad_paper_widget.h"
#include "features/shops/road_shop/road_shop_item_widget.h"
#include "features/shops/road_shop/road_shop_sell_widget.h"
#include "features/shops/road_shop/road_shop_widget.h"
#include "features/shops/road_shop/trade_widget.h"
#include "protocol/avatar.h"
#include "protocol/road_shop.h"
#include "state/avatar/avatar_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

using Orvo::RoadShopItem;

static Ref<Orvo::AvatarBaseInfo> SamplePlayerInfo(int64_t id) {
    auto person = New<Orvo::AvatarBaseInfo>();
    person->AvatarID = id;
    person->Name = "Rosa";
    return person;
}

static Ref<RoadShopItem> Offer(int16_t slotNo, SampleThings::Goods goods, int16_t count, int32_t price) {
    auto offer = New<RoadShopItem>();
    offer->SlotNo = slotNo;
    offer->StuffRef = goods;
    offer->Count = count;
    offer->Price = price;
    return offer;
}

// Offers two bread for three eggs at a price of 0. `trader` is the player the trade is meant for,
// so samples can pass another player's ID or the player's own.
static Ref<RoadShopItem> Trade(int16_t slotNo, int64_t trader) {
    using namespace SampleThings;
    auto offer = Offer(slotNo, Bread, 2, 0);
    offer->TraderInfo = SamplePlayerInfo(trader);
    offer->Nickname = "Rosa";
    offer->TradeItemRef = Egg;
    offer->TradeItemCount = 3;
    return offer;
}

static void FillStall() {
    using namespace SampleThings;
    constexpr int16_t capacity = 6;
    constexpr int64_t rosa = 10001;
    auto& data = DataManager::Instance();
    data.MyAvatar->Level = 10;
    data.MyAvatarID = 5;
    data.Resident = New<ResidentData>();
    data.Resident->Nickname = "Farmer";
    auto stall = data.Town->RoadShop = New<Orvo::RoadShop>();
    stall->Capacity = capacity;
    auto advertised = Offer(1, Wheat, 10, 20), sold = Offer(2, Milk, 4, 48), soldToRosa = Offer(3, Cake, 1, 400);
    advertised->AdvertState = Orvo::RoadShopItemAdvertState::Advert;
    sold->SellingState = soldToRosa->SellingState = Orvo::RoadShopItemState::SoldOut;
    soldToRosa->BuyerInfo = SamplePlayerInfo(rosa);
    soldToRosa->Nickname = "Rosa";
    // The offers are in order of their slots, from 1 to 5, because ShowOffer finds a slot's place
    // as SlotNo - 1. Slot 6 is within the capacity but stays free for the samples that sell or
    // trade.
    stall->RoadShopItemList = {advertised, sold, soldToRosa, Trade(4, rosa), Offer(5, Strawberry, 5, 300)};
    SetOwnedCount(TItem::Coins(200));
    SetOwnedCount(TItem::Crystals(30));
}

static void OpenStall() { UIManager::Instance().ChangeToGUIView<RoadShopWidget>(GUIViewOption::Default); }

SAMPLE("RoadShop Widget") {
    FillStall();
    OpenStall();
}

SAMPLE("RoadShop Widget: of another player") {
    FillStall();
    // An ID other than the player's 5 makes this someone else's stall.
    DataManager::Instance().Town->ID = 10001;
    DataManager::Instance().Resident->Nickname = "Rosa";
    OpenStall();
}

SAMPLE("RoadShop Widget: of the NPCs") {
    using namespace SampleThings;
    using enum Orvo::NpcTownRoadShopItemType;
    FillStall();
    auto& town = *DataManager::Instance().Town;
    town.ID = -1;
    struct {
        Orvo::NpcTownRoadShopItemType type;
        int32_t ref, price;
    } offers[] = {{Stuff, Plank, 240}, {Stuff, Egg, 150}, {Ticket, SampleThings::GachaTicket, 13},
        {Equipment, 10410, 12}, {Artifact, 50504, 7}, {Furniture, 80013, 9}};
    for (auto& [type, ref, price] : offers) {
        auto offer = New<Orvo::NpcTownRoadShopItem>();
        // Numbers the slots as the list grows: from an empty list, the plank gets slot 1 and the
        // furniture slot 6.
        offer->SlotNo = int16_t(town.NpcRoadShopItems.size() + 1);
        offer->ItemType = type;
        offer->ItemRef = ref;
        offer->ItemCount = 1;
        offer->Price = price;
        // Goods of type Stuff cost coins and the others crystals. The 200 coins from FillStall
        // don't reach for the plank at 240, while the 30 crystals cover any one of the crystal
        // offers, so both cases can be seen.
        offer->MoneyType =
            type == Stuff ? Orvo::NpcTownRoadShopItemMoneyType::Coin : Orvo::NpcTownRoadShopItemMoneyType::Crystal;
        town.NpcRoadShopItems.push_back(offer);
    }
    town.NpcRoadShopItems[1]->SellingState = Orvo::NpcTownRoadShopItemState::SoldOut;
    OpenStall();
}

// Opens the popup for the offer. Puts the offer into the stall first, because otherwise, the popup would close.
static void ShowOffer(Ref<RoadShopItem> offer) {
    // Slot 5 is entry 4. The list must already have an entry for the slot, so FillStall has to run
    // first.
    DataManager::Instance().Town->RoadShop->RoadShopItemList[offer->SlotNo - 1] = offer;
    WidgetManager::Instance().Show<RoadShopItemWidget>([=](auto screen) { screen->shopItem = offer; });
}

SAMPLE("RoadShopItem Widget") {
    using namespace SampleThings;
    FillStall();
    ShowOffer(Offer(5, Strawberry, 5, 300));
}

SAMPLE("RoadShopItem Widget: the next advert has to wait") {
    using namespace SampleThings;
    FillStall();
    // FillStall makes a new stall, so the time has to be set after it. With four minutes left,
    // AdvertWait shows its countdown in place of the advertise button.
    DataManager::Instance().Town->RoadShop->CanAdvertAt = ServerClock->Now() + Minutes(4);
    ShowOffer(Offer(5, Strawberry, 5, 300));
}

SAMPLE("RoadShopItem Widget: a trade for the player") {
    using namespace SampleThings;
    FillStall();
    // The trade costs three eggs, so with two the accept button is disabled.
    SetOwnedCount(GoodsOf(Egg, 2));
    DataManager::Instance().Town->ID = 10001;
    ShowOffer(Trade(4, DataManager::Instance().MyAvatarID));
}

static void OpenSale() {
    using namespace SampleThings;
    for (auto goods : {Wheat, Corn, Carrot, Milk, Egg, Bread, Cake, Plank}) SetOwnedCount(GoodsOf(goods, 12));
    WidgetManager::Instance().Show<RoadShopSellWidget>([](auto screen) { screen->slotNo = 6; });
}

SAMPLE("RoadShopSell Widget") {
    FillStall();
    OpenSale();
}

SAMPLE("RoadShopSell Widget: the next advert has to wait") {
    FillStall();
    DataManager::Instance().Town->RoadShop->CanAdvertAt = ServerClock->Now() + Minutes(4);
    OpenSale();
}

SAMPLE("Trade Widget") {
    using namespace SampleThings;
    FillStall();
    for (auto goods : {Wheat, Corn, Milk, Egg, Bread}) SetOwnedCount(GoodsOf(goods, 12));
    auto visitor = New<AvatarData>(10001);
    visitor->Nickname = "Rosa";
    visitor->Level = 8;
    UIManager::Instance().ChangeToGUIView<TradeWidget>(GUIViewOption::Default, [=](auto screen) {
        screen->visitorInfo = visitor;
        screen->slotNo = 6;
    });
}

static void ShowSampleNewspaper(DateTime expireAt) {
    using namespace SampleThings;
    FillStall();
    // Seller 20001 is advert 1, the cake, which is therefore grey.
    DataManager::Instance().GameSession->RoadShopAdvertVisit->VisitedIDs = {20001};
    auto paper = New<Orvo::RoadShopAdvertPaper>();
    paper->ExpireAt = expireAt;
    paper->ItemList = New<List<Ref<Orvo::RoadShopAdvertPaperItem>>>();
    const std::pair<const char*, SampleThings::Goods> adverts[] = {
        {"Rosa", Carrot}, {"Oskar", Cake}, {"Mei", Plank}, {"Barnaby", Egg}, {"Greta", Milk}, {"Sunniva", Strawberry}};
    for (int number = 0; number < 12; ++number) {
        auto advert = New<Orvo::RoadShopAdvertPaperItem>();
        auto& [name, goods] = adverts[number % std::size(adverts)];
        // The IDs run from 10001 to 120001, so adverts 0 and 6 share a name but not a seller.
        advert->SellerId = 10001 + 10000 * number;
        advert->Nickname = name;
        advert->StuffRef = goods;
        advert->Count = int16_t(1 + number % 10);
        advert->Price = 40 + 50 * number;
        // Cycles through the values 0, 2, 4 and 6, so that neighbouring adverts differ in state.
        advert->State = Orvo::FriendState(number % 4 * 2);
        paper->ItemList.push_back(advert);
    }
    // The paper has to be in place before the popup opens, since OnUpdateView decides then whether
    // to show it or request one.
    DataManager::Instance().RoadShopAdvert->PaperItems = paper;
    UIManager::Instance().ChangeToGUIView<AdPaperWidget>(GUIViewOption::NoHUD);
}

SAMPLE("AdPaper Widget") { ShowSampleNewspaper(ServerClock->Now() + Minutes(8)); }
