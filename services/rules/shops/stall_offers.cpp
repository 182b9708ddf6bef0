// What simulated players offer at their stalls. It is calculated from their ID and the hour, so that stalls and adverts
// match.
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "services/rules/orders/goods.h"
#include "services/rules/shops/stalls.h"

namespace Rules {
using Blueprint::PermitActionType;

static constexpr int advertised = 4, offers = 6; // per stall; further slots have the last hour's adverts

DateTime StartOfHour(DateTime moment) { return {moment.ticks - moment.ticks % Hours(1).ticks}; }

bool IsMaterial(const Blueprint::Stuff& goods) { return goods.Exp == 0; }

int WorthOf(int stuffRef, int count) {
    auto goods = Row<Blueprint::Stuff>(stuffRef);
    return goods ? goods->Price * count : 0;
}

// ---- an offer

static Ref<Blueprint::Stuff> AnyGoodsUpTo(int level, std::mt19937& dice) {
    std::vector<Ref<Blueprint::Stuff>> goods;
    for (auto [id, row] : Table<Blueprint::Stuff>())
        if (row->NpcRoadShopRatio > 0 && row->LevLimit <= level) goods.push_back(row);
    return PickOne(goods, dice);
}

// Returns 2 to 2.5 times the goods' worth, or 3 times for materials, so that reselling them never pays.
int PriceAtStalls(const Blueprint::Stuff& goods, int count, std::mt19937& dice) {
    int percent = IsMaterial(goods) ? 300 : 200 + int(dice() % 51);
    return (goods.Price * count * percent + 99) / 100;
}

static Ref<RoadShopItem> RandomOffer(int slotNo, int level, std::mt19937& dice) {
    constexpr int mostCoins = 600;
    auto goods = AnyGoodsUpTo(level, dice);
    int most = std::clamp(mostCoins / goods->Price, 1, Constant(Blueprint::ConstantType::RoadShopItemSellCountMax));
    int count = 1 + int(dice() % unsigned(most));
    auto offer = Make<RoadShopItem>(slotNo, goods->ID, count, PriceAtStalls(*goods, count, dice));
    if (slotNo <= advertised) offer->AdvertState = RoadShopItemAdvertState::Advert;
    return offer;
}

List<Ref<RoadShopItem>> OffersOf(const Person& person, DateTime hour) {
    constexpr int forNewcomers = 9; // every other offer is for players up to this level
    auto list = New<List<Ref<RoadShopItem>>>();
    if (person.level < RowWith(&Blueprint::ActionPermit::Action, PermitActionType::RoadShopSell)->Level) return list;
    auto dice = DiceOf(person.id, hour);
    for (int slotNo = 1; slotNo <= offers; ++slotNo)
        Add(list, RandomOffer(slotNo, slotNo % 2 ? std::min(person.level, forNewcomers) : person.level, dice));
    return list;
}

// ---- a stall

// Keeps advertised goods of the last hour as sold, for players who come because of the last newspaper.
static void KeepSoldAdvert(RoadShop& stall, Ref<RoadShopItem> offer, int slotNo, std::mt19937& dice) {
    offer->SlotNo = int16_t(slotNo);
    if (offer->SellingState == RoadShopItemState::Selling) {
        offer->SellingState = RoadShopItemState::SoldOut;
        offer->BuyerInfo = InfoOf(PickStallCustomer(dice));
        offer->Nickname = offer->BuyerInfo->Name;
    }
    NotifyTown(Make<RoadShopChangeItemAdd>(Add(stall.RoadShopItemList, offer)));
}

static DateTime& StockedForHour() { return StoredMoment("StallStockedFor", TownId()); } // the hour

static void StockUntilNow() {
    auto person = FindSimulatedPlayer(TownId());
    const DateTime hour = StartOfHour(Now()), lastHour = hour - Hours(1);
    if (!person || StockedForHour() == hour) return;
    auto& stall = Stall();
    auto before = StockedForHour() == lastHour ? stall.RoadShopItemList : OffersOf(*person, lastHour);
    // False if the first guest is just arriving: nobody has seen the old goods, so no purchase can be meant for them.
    const bool hasGuests = IsAnybodyIn(TownId());
    for (auto& offer : stall.RoadShopItemList) {
        if (hasGuests) ClearedAt(offer->SlotNo) = Now();
        NotifyTown(Make<RoadShopChangeItemRemove>(offer->SlotNo));
    }
    StockedForHour() = hour;
    stall.Capacity = std::max<int16_t>(stall.Capacity, offers + advertised);
    stall.RoadShopItemList = OffersOf(*person, hour);
    for (auto& offer : stall.RoadShopItemList) NotifyTown(Make<RoadShopChangeItemAdd>(offer));
    auto dice = DiceOf(TownId(), lastHour);
    for (auto& offer : before)
        if (offer->SlotNo <= advertised) KeepSoldAdvert(stall, offer, offers + offer->SlotNo, dice);
}

// Sometimes replaces the owner's last offer with a trade for this guest: a material in exchange for goods that the
// guest has in store, worth twice as much.
static void OfferTradeToGuest() {
    constexpr int oneIn = 3;
    const bool isGuest = IsSimulated(TownId()) && !IsSimulated(MyId());
    if (!isGuest ||
        MyLevel() < RowWith(&Blueprint::ActionPermit::Action, PermitActionType::OneToOneTransactions)->Level)
        return;
    auto offer = Find(Stall().RoadShopItemList, &RoadShopItem::SlotNo, int16_t(offers));
    auto dice = DiceOf(TownId() + MyId(), StockedForHour());
    if (!offer || offer->TraderId() != 0 || offer->SellingState != RoadShopItemState::Selling || dice() % oneIn != 0)
        return;
    std::vector<Ref<Blueprint::Stuff>> materials;
    for (auto [id, row] : Table<Blueprint::Stuff>())
        if (row->Price > 0 && IsMaterial(*row)) materials.push_back(row);
    auto given = PickOne(materials, dice);
    constexpr int always = 1000;
    auto wanted = RandomGoodsFor(MyId(), &Blueprint::Stuff::BoardOrder, dice, /*inStorePml=*/always);
    const int count = wanted ? (2 * given->Price + wanted->Price - 1) / wanted->Price : 0;
    if (count < 1 || count > Constant(Blueprint::ConstantType::RoadShopItemSellCountMax)) return;
    NotifyTown(Make<RoadShopChangeItemRemove>(offer->SlotNo));
    offer->StuffRef = given->ID;
    offer->Count = 1;
    offer->Price = 0;
    offer->TraderInfo = InfoOf(MyId());
    offer->Nickname = Me().Nickname;
    offer->TradeItemRef = wanted->ID;
    offer->TradeItemCount = int16_t(count);
    NotifyTown(Make<RoadShopChangeItemAdd>(offer));
}

ON(Arrival) {
    StockUntilNow();
    OfferTradeToGuest();
}
ON(Meanwhile) { StockUntilNow(); }
}
