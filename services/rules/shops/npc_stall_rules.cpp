// The stall in the NPCs' town. Each player gets their own offers. They are stored in the bag of the player's own town,
// and copied into the bag of the NPCs' town when the player enters it.
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/mail.h"
#include "services/rules/shops/stalls.h"

namespace Rules {
using enum NpcTownRoadShopResult;
using Blueprint::ConstantType;
using Item = Blueprint::NpcTownRoadShopItem;
using ItemType = NpcTownRoadShopItemType;

// Draws a set of offers for each player and period, and sells each offer once. On arrival in the
// NPCs' town, RenewOffers replaces the stored list if it was drawn for another period, picking
// table rows through OfferAny and turning them into numbered, priced offers through Offer. The
// list is then shown in the visited town. Buying looks the offer up in the player's own list again
// and marks it as sold out there, so it stays sold out until the next period.
static auto MyOffers() { return FindStored<TownBag>(MyId())->NpcTownRoadShopItemList; }

// ---- what is offered

struct Thing {
    ItemType type;
    Stock stock;
    Ref<RewardItem> item;
};
// The first filled field decides. Stuff has to come first, because IsForCoins looks just at
// row.Stuff, and Offer must choose the same currency for the row.
static Thing ThingOf(const Item& row) {
    for (auto& thing :
        {Thing{ItemType::Stuff, Stock::Stuff, row.Stuff}, {ItemType::Ticket, Stock::Ticket, row.Ticket},
            {ItemType::Artifact, Stock::Artifact, row.Artifact}, {ItemType::Furniture, Stock::Furniture, row.Furniture},
            {ItemType::Equipment, Stock::Equipment, row.Equipment},
            {ItemType::Specialty, Stock::Specialty, row.Specialty}})
        if (thing.item) return thing;
    throw std::logic_error("the stall's row " + std::to_string(row.ID) + " offers nothing");
}

static void Offer(const Item& row, std::mt19937& dice) {
    auto thing = ThingOf(row);
    bool isForCoins = thing.type == ItemType::Stuff;
    // The price for coins is drawn here and stored, so it stays the same until the offers are
    // renewed.
    int price = isForCoins ? PriceAtStalls(*Row<Blueprint::Stuff>(thing.item->ItemRef), thing.item->Count, dice)
                           : row.CostCrystal;
    auto offers = MyOffers();
    Add(offers, Make<NpcTownRoadShopItem>(int(offers.size()) + 1, thing.type, thing.item->ItemRef, thing.item->Count,
                    isForCoins ? NpcTownRoadShopItemMoneyType::Coin : NpcTownRoadShopItemMoneyType::Crystal, price));
}

// Offers one of the remaining rows, drawn by their Ratio.
static void OfferAny(std::vector<Ref<Item>>& rows, bool (*isWanted)(const Item&), std::mt19937& dice) {
    std::vector<int> ratios;
    // Unwanted rows get a weight of 0 and stay in place, so that the drawn index fits rows. With
    // weights 10, 0 and 30, the first is drawn in a quarter of cases and the third in the rest.
    for (auto& row : rows) ratios.push_back(isWanted(*row) ? row->Ratio : 0);
    // This also covers an empty list. Without a positive weight there is nothing to draw, and the
    // slot is left out.
    if (std::ranges::count(ratios, 0) == std::ssize(ratios)) return;
    auto drawn = rows.begin() + std::discrete_distribution<int>(ratios.begin(), ratios.end())(dice);
    Offer(**drawn, dice);
    // A row can't be offered twice in the same period.
    rows.erase(drawn);
}

static Ref<Blueprint::Stuff> GoodsOf(const Item& row) {
    return row.Stuff ? Row<Blueprint::Stuff>(row.Stuff->ItemRef) : nullptr;
}
static bool IsForLand(const Item& row) { return GoodsOf(row) && GoodsOf(row)->Rare != Blueprint::StuffRare::Undefined; }
// Land materials are excluded, so that the two reserved draws in RenewOffers can't both go to
// them.
static bool IsForBuilding(const Item& row) { return GoodsOf(row) && IsMaterial(*GoodsOf(row)) && !IsForLand(row); }
static bool IsForCoins(const Item& row) { return bool(row.Stuff); }
static bool IsForCrystals(const Item& row) { return !row.Stuff; }

// There are always materials for buildings and for new land, so that players who lack them aren't held up for long.
static void RenewOffers(DateTime period) {
    // Offer numbers the slots by the length of the list, so the list must be empty for them to
    // start at 1.
    MyOffers().clear();
    std::vector<Ref<Item>> rows;
    // The level limit applies to goods. Rows with other things are open to players of any level.
    for (auto [id, row] : Table<Item>())
        if (!GoodsOf(*row) || GoodsOf(*row)->LevLimit <= MyLevel()) rows.push_back(row);
    auto dice = DiceOf(MyId(), period);
    OfferAny(rows, IsForBuilding, dice);
    OfferAny(rows, IsForLand, dice);
    // The two draws above take up part of the capacity: of 6 places for coins, 4 are left. A
    // reserved draw that found no row isn't made up for here.
    for (int rest = Constant(ConstantType::NpcTownRoadShopCoinCapacityDefault) - 2; rest > 0; --rest)
        OfferAny(rows, IsForCoins, dice);
    for (int rest = Constant(ConstantType::NpcTownRoadShopCrystalCapacityDefault); rest > 0; --rest)
        OfferAny(rows, IsForCrystals, dice);
}

ON(Arrival) {
    if (TownId() != NpcTownId || MyId() == NpcTownId) return;
    const int64_t length = Minutes(Constant(ConstantType::NpcTownRoadShopCoolMinute)).ticks;
    // Rounds down to the start of the period: with a length of 300 ticks, moments 900 to 1199 all
    // give 900.
    const DateTime period{Now().ticks - Now().ticks % length};
    auto& drawnFor = StoredMoment("NpcOffersDrawnFor");
    if (drawnFor != period) RenewOffers(period);
    // Set after the draw, so that a draw that throws is tried again on the next arrival.
    drawnFor = period;
    Town().NpcTownRoadShopItemList = MyOffers();
}

// ---- buying

RULE(NpcTownRoadShopItemBuy) {
    Need(TownId() == NpcTownId, BadTownId);
    NeedPermit(Blueprint::PermitActionType::RoadShopBuy);
    auto offer = Need(Find(MyOffers(), &NpcTownRoadShopItem::SlotNo, req.SlotNo), BadSlotNo);
    // This keeps a repeated request from buying the same offer twice.
    Need(offer->SellingState == NpcTownRoadShopItemState::Selling, AlreadySoldOut);
    Pay(offer->MoneyType == NpcTownRoadShopItemMoneyType::Coin ? Coin : Crystal, offer->Price);
    auto stock = [&] {
        switch (offer->ItemType) {
        case ItemType::Artifact: return Stock::Artifact;
        case ItemType::Equipment: return Stock::Equipment;
        case ItemType::Furniture: return Stock::Furniture;
        case ItemType::Ticket: return Stock::Ticket;
        case ItemType::Specialty: return Stock::Specialty;
        default: return Stock::Stuff;
        }
    }();
    Gain(stock, offer->ItemRef, offer->ItemCount);
    offer->SellingState = NpcTownRoadShopItemState::SoldOut;
    Tell(From<NpcTownRoadShopChangeItemSellingState>(offer));
}
}
