// Simulated buyers of what players offer at their stalls, and simulated partners for trades.
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "services/rules/people/friends.h"
#include "services/rules/shops/stalls.h"

namespace Rules {
int64_t PickStallCustomer(std::mt19937& dice) {
    const int opensAt = RowWith(&Blueprint::ActionPermit::Action, Blueprint::PermitActionType::RoadShopBuy)->Level;
    std::vector<int64_t> customers;
    for (auto& person : SimulatedPlayers())
        if (person.level >= opensAt && person.id != TownId() && !HasBlocked(TownId(), person.id))
            customers.push_back(person.id);
    return customers.empty() ? 0 : PickOne(customers, dice);
}

static bool IsForSale(const RoadShopItem& offer) {
    return offer.SellingState == RoadShopItemState::Selling && offer.TraderId() == 0;
}

static bool IsCrop(const RoadShopItem& offer) {
    return Row<Blueprint::Stuff>(offer.StuffRef)->Type == Blueprint::StuffType::Silo;
}

// At the goods' normal price, somebody buys them after ten minutes; at the highest price, after an hour. With an
// advert, it takes half the time.
static DateTime BuyerComesAt(const RoadShopItem& offer) {
    constexpr double highest = 0.2, forHighest = 60;
    const double usual = Constant(Blueprint::ConstantType::RoadShopItemSystemBuyTimeMinute);
    double above = double(offer.Price) / WorthOf(offer.StuffRef, offer.Count) - 1;
    double minutes = usual + std::clamp(above / highest, 0.0, 1.0) * (forHighest - usual);
    if (offer.AdvertState == RoadShopItemAdvertState::Advert) minutes /= 2;
    return OfferedAt(offer.SlotNo) + Minutes(minutes);
}

static void SellTo(Ref<AvatarBaseInfo> buyer, Ref<RoadShopItem> offer) { // `buyer` null: an NPC
    offer->SellingState = RoadShopItemState::SoldOut;
    offer->BuyerInfo = buyer;
    offer->Nickname = buyer ? buyer->Name : "";
    NotifyTown(From<RoadShopChangeItemSellingState>(offer));
}

static void Sell(Ref<RoadShopItem> offer) { // the buyer of an advertised offer is a simulated player, otherwise an NPC
    auto dice = DiceOf(TownId(), OfferedAt(offer->SlotNo));
    const int64_t reader = offer->AdvertState == RoadShopItemAdvertState::Advert ? PickStallCustomer(dice) : 0;
    SellTo(reader ? InfoOf(reader) : nullptr, offer);
}

// Crops and fruit are sold one offer at a time, the oldest first, every four hours. Otherwise sowing alone would earn
// more than the rest of the farm.
static void SellCrops(RoadShop& stall) {
    constexpr TimeSpan between = Hours(4);
    for (auto& offer : stall.RoadShopItemList) { // the oldest first
        if (!IsForSale(*offer) || !IsCrop(*offer)) continue;
        auto& lastSoldAt = StoredMoment("StallCropSold", TownId());
        const DateTime soldAt = std::max(BuyerComesAt(*offer), lastSoldAt + between);
        if (soldAt > Now()) return;
        lastSoldAt = soldAt;
        Sell(offer);
    }
}

// The simulated partner agrees if they get at least twice the value they give. Otherwise, the offer remains open.
static bool AgreesTo(const RoadShopItem& trade) {
    constexpr TimeSpan toThinkAbout = Minutes(1);
    return IsSimulated(trade.TraderId()) && OfferedAt(trade.SlotNo) + toThinkAbout <= Now() &&
           WorthOf(trade.StuffRef, trade.Count) >= 2 * WorthOf(trade.TradeItemRef, trade.TradeItemCount);
}

static void SellUntilNow() {
    if (IsSimulated(TownId()) || TownId() == NpcTownId) return;
    auto& stall = Stall();
    SellCrops(stall);
    for (auto& offer : stall.RoadShopItemList) {
        if (offer->SellingState != RoadShopItemState::Selling) continue;
        if (offer->TraderId() != 0 && AgreesTo(*offer)) SellTo(offer->TraderInfo, offer);
        if (IsForSale(*offer) && !IsCrop(*offer) && BuyerComesAt(*offer) <= Now()) Sell(offer);
    }
}
ON(Arrival) { SellUntilNow(); }
ON(Meanwhile) { SellUntilNow(); }
}
