// The stall by the road of each town. Its owner offers goods for coins to everybody, or for other goods to one player.
// While goods are offered, they are in the stall and not in the owner's stores.
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/friend.h"
#include "protocol/quest.h"
#include "services/rules/people/friends.h"
#include "services/rules/people/refused_words.h"
#include "services/rules/shops/stalls.h"

namespace Rules {
using Blueprint::ConstantType;
using enum RoadShopResult;

// Moves goods from the owner's stores into a slot of the stall, and from there to a buyer or back.
// An offer starts as Selling, becomes SoldOut in CompletePurchase, and keeps its slot until the
// owner collects the coins or the traded goods. The owner's rules go through MyStall, the buyers'
// through OfferForMe, and both find the offer with OfferIn. A TraderId other than 0 marks an offer
// to one player, and the rules for coins and for trades refuse each other's offers.
RoadShop& Stall() {
    auto& stall = Town().RoadShop;
    if (!stall) stall = Make<RoadShop>(Constant(ConstantType::RoadShopCapacityDefault));
    return *stall;
}

DateTime& OfferedAt(int slotNo) { return StoredMoment("StallOffer" + std::to_string(slotNo), TownId()); }
// Kept apart from the offer because it must outlast it: Clear removes the offer, and OfferForMe
// asks for the moment afterwards.
DateTime& ClearedAt(int slotNo) { return StoredMoment("StallCleared" + std::to_string(slotNo), TownId()); }

static RoadShop& MyStall() {
    MyTown();
    NeedPermit(Blueprint::PermitActionType::RoadShopSell);
    return Stall();
}

static Ref<RoadShopItem> OfferIn(int slotNo, RoadShopItemState state) {
    auto offer = Need(Find(Stall().RoadShopItemList, &RoadShopItem::SlotNo, int16_t(slotNo)), BadSlotNo);
    // The error follows from the state that is wanted: a buyer looking for Selling gets
    // AlreadySoldOut, an owner who collects gets NotYetSoldOut.
    Need(offer->SellingState == state, state == RoadShopItemState::Selling ? AlreadySoldOut : NotYetSoldOut);
    return offer;
}

// ---- offering

static Ref<Blueprint::Stuff> NeedTradable(int stuffRef, int count) {
    auto goods = Need(Row<Blueprint::Stuff>(stuffRef), BadStuffRef);
    // Goods without a price have no worth to calculate limits from: the minimum would be 1 and the
    // maximum 0.
    Need(goods->Price > 0, BadStuffRef);
    if (goods->Rare != Blueprint::StuffRare::Undefined) NeedPermit(Blueprint::PermitActionType::SellMaterials);
    Need(0 < count && count <= Constant(ConstantType::RoadShopItemSellCountMax), BadItemCount);
    return goods;
}

// Returns a limit for the price. The client shows the same limits, so the calculation must match.
static int Limit(ConstantType ratio, int worth) {
    // Cuts off the fraction: a ratio of 0.5 and a worth of 15 give 7, not 8. Rounding, or double
    // instead of float, could shift a limit away from the client's.
    return int(std::stof(Row<Blueprint::Constant>(ratio)->Value) * float(worth));
}

static Ref<RoadShopItem> PutInto(RoadShop& stall, int slotNo, int stuffRef, int count) {
    Need(0 < slotNo && slotNo <= stall.Capacity, BadSlotNo);
    Need(!Find(stall.RoadShopItemList, &RoadShopItem::SlotNo, int16_t(slotNo)), BadSlotNo);
    Spend(stuffRef, count);
    // Simulated buyers count their waiting time from this moment.
    OfferedAt(slotNo) = Now();
    return Add(stall.RoadShopItemList, Make<RoadShopItem>(slotNo, stuffRef, count));
}

static void Advertise(RoadShop& stall, RoadShopItem& offer) {
    Need(offer.TraderId() == 0, CannotAdvertByTraderId);
    Need(offer.AdvertState == RoadShopItemAdvertState::None, AlreadyAdvert);
    Need(stall.CanAdvertAt <= Now(), BadAdvertCoolTime);
    offer.AdvertState = RoadShopItemAdvertState::Advert;
    stall.CanAdvertAt = Now() + Minutes(Constant(ConstantType::RoadShopAdvertCoolTimeMinute));
    AnnounceDeed(Blueprint::DailyMissionAction::RoadShopAdvertItemSell);
}

RULE(RoadShopItemSell) {
    auto& stall = MyStall();
    int worth = NeedTradable(req.StuffItemRef, req.Count)->Price * req.Count;
    // For cheap goods the limit can be cut to 0, for example 0.5 of 1, so at least 1 coin is
    // demanded.
    Need(std::max(1, Limit(ConstantType::RoadShopMinPriceRatio, worth)) <= req.Price, BadItemPrice);
    Need(req.Price <= Limit(ConstantType::RoadShopMaxPriceRatio, worth), BadItemPrice);
    auto offer = PutInto(stall, req.SlotNo, req.StuffItemRef, req.Count);
    offer->Price = req.Price;
    // Done before TellTown, so that the new offer already carries its mark when guests see it.
    if (req.AdvertState == RoadShopItemAdvertState::Advert) Advertise(stall, *offer);
    ack.CanAdvertAt = stall.CanAdvertAt;
    TellTown(Make<RoadShopChangeItemAdd>(offer));
    AnnounceDeed(Blueprint::MainQuestActionType::RoadShopItemSell, req.StuffItemRef, req.Count);
}

RULE(RoadShopItemTradeSell) {
    auto& stall = MyStall();
    NeedPermit(Blueprint::PermitActionType::OneToOneTransactions);
    NeedTradable(req.StuffItemRef, req.Count);
    // Without wanted goods it is a present, and then the count must be 0 too.
    bool isPresent = req.TradeItemRef == 0;
    Need(isPresent || Row<Blueprint::Stuff>(req.TradeItemRef), BadTradeItemRef);
    Need(isPresent ? req.TradeItemCount == 0
                   : 0 < req.TradeItemCount && req.TradeItemCount <= Constant(ConstantType::RoadShopItemSellCountMax),
        BadTradeItemCount);
    Need(req.TraderId != MyId() && PlayerExists(req.TraderId), BadTraderId);
    auto offer = PutInto(stall, req.SlotNo, req.StuffItemRef, req.Count);
    offer->TraderInfo = InfoOf(req.TraderId);
    // Until the purchase, this is the chosen partner's name. CompletePurchase replaces it with the
    // buyer's.
    offer->Nickname = offer->TraderInfo->Name;
    offer->TradeItemRef = req.TradeItemRef;
    offer->TradeItemCount = req.TradeItemCount;
    TellTown(Make<RoadShopChangeItemAdd>(offer));
}

// ---- taking offers back, and collecting what buyers paid

static void Clear(Ref<RoadShopItem> offer) {
    // From now on, OfferForMe refuses this slot for two seconds, even if it is filled again at
    // once.
    ClearedAt(offer->SlotNo) = Now();
    Remove(Stall().RoadShopItemList, offer);
    TellTown(Make<RoadShopChangeItemRemove>(offer->SlotNo));
}

static void TakeBack(int slotNo, bool isTrade) {
    MyStall();
    auto offer = OfferIn(slotNo, RoadShopItemState::Selling);
    // Only the removal of coin offers costs crystals. Without this test, RoadShopItemTradeRemove
    // would take them back for free.
    Need((offer->TraderId() != 0) == isTrade, BadSlotNo);
    Gain(offer->StuffRef, offer->Count);
    Clear(offer);
}

RULE(RoadShopItemRemove) {
    Pay(Crystal, Constant(ConstantType::RoadShopItemDeleteCostCrystal));
    TakeBack(req.SlotNo, /*isTrade=*/false);
}
RULE(RoadShopItemTradeRemove) { TakeBack(req.SlotNo, /*isTrade=*/true); }

RULE(RoadShopItemIncomeCollect) {
    MyStall();
    auto offer = OfferIn(req.SlotNo, RoadShopItemState::SoldOut);
    Need(offer->TraderId() == 0, BadSlotNo);
    Earn(Coin, offer->Price);
    Clear(offer);
    AnnounceDeed(Blueprint::AchievementAction::RoadShopItemIncomeCollect);
}

RULE(RoadShopItemTradeCollect) {
    MyStall();
    auto offer = OfferIn(req.SlotNo, RoadShopItemState::SoldOut);
    Need(offer->TraderId() != 0, BadSlotNo);
    Gain(offer->TradeItemRef, offer->TradeItemCount);
    Clear(offer);
    AnnounceDeed(Blueprint::DailyMissionAction::RoadShopTrade);
}

// ---- buying

static Ref<RoadShopItem> OfferForMe(int slotNo) {
    const TimeSpan untilAllSeeIt = Seconds(2);
    Need(TownId() != MyId(), BadTownPermit);
    NeedPermit(Blueprint::PermitActionType::RoadShopBuy);
    // A slot cleared at 12:00:00 refuses buyers until 12:00:02. This comes before OfferIn, so that
    // a guest who is just too late gets AlreadySoldOut and not BadSlotNo.
    Need(ClearedAt(slotNo) + untilAllSeeIt <= Now(), AlreadySoldOut);
    auto offer = OfferIn(slotNo, RoadShopItemState::Selling);
    Need(MyLevel() >= Row<Blueprint::Stuff>(offer->StuffRef)->LevLimit, BadAvatarLevel);
    return offer;
}

// The owner gets the price only on collecting. Until then the offer stays in the list as SoldOut,
// which also keeps PutInto from filling the slot again.
static void CompletePurchase(Ref<RoadShopItem> offer) {
    Gain(offer->StuffRef, offer->Count);
    offer->SellingState = RoadShopItemState::SoldOut;
    offer->BuyerInfo = InfoOf(MyId());
    offer->Nickname = Me().Nickname;
    TellTown(From<RoadShopChangeItemSellingState>(offer));
    AnnounceDeed(Blueprint::MainQuestActionType::RoadShopItemBuy, offer->StuffRef, offer->Count);
}

RULE(RoadShopItemBuy) {
    auto offer = OfferForMe(req.SlotNo);
    Need(offer->TraderId() == 0, BadTraderId);
    Pay(Coin, offer->Price);
    CompletePurchase(offer);
    if (offer->AdvertState == RoadShopItemAdvertState::Advert)
        AnnounceDeed(Blueprint::DailyMissionAction::RoadShopAdvertItemBuy);
}

RULE(RoadShopItemTradeBuy) {
    auto offer = OfferForMe(req.SlotNo);
    Need(offer->TraderId() == MyId(), BadTraderId);
    Spend(offer->TradeItemRef, offer->TradeItemCount);
    CompletePurchase(offer);
    AnnounceDeed(Blueprint::DailyMissionAction::RoadShopTrade);
}

// ---- the stall's adverts, slots and notice

// There is no change that only reports the advert mark, so for guests the goods are removed and added again with it.
static void ShowMarkToGuests(Ref<RoadShopItem> offer) {
    for (int64_t guest : ConnectedPlayers()) {
        // The owner is left out, since the answer to their own request brings the mark.
        if (guest == MyId() || CurrentTownOf(guest) != TownId()) continue;
        Notify(guest, Make<RoadShopChangeItemRemove>(offer->SlotNo));
        Notify(guest, Make<RoadShopChangeItemAdd>(offer));
    }
}

RULE(RoadShopItemAdvert) {
    auto& stall = MyStall();
    auto offer = OfferIn(req.SlotNo, RoadShopItemState::Selling);
    Advertise(stall, *offer);
    ShowMarkToGuests(offer);
    ack.AdvertState = offer->AdvertState;
    ack.CanAdvertAt = stall.CanAdvertAt;
}

RULE(RoadShopAdvertCoolTimeSkip) {
    auto& stall = MyStall();
    // Once the time is over, nothing is paid and the answer just repeats the moment.
    if (stall.CanAdvertAt > Now()) {
        Pay(Crystal, Constant(ConstantType::RoadShopAdvertCoolTimeSkipCostCrystal));
        stall.CanAdvertAt = JustNow();
    }
    ack.CanAdvertAt = stall.CanAdvertAt;
}

RULE(RoadShopCapacityIncrease) {
    auto& stall = MyStall();
    Need(stall.Capacity < Constant(ConstantType::RoadShopCapacityMax), OverflowCapacityMax);
    // With a default of 4 slots, a first cost of 10 and an increment of 5, the fifth slot costs 10
    // and the seventh 10 + 2 * 5 = 20.
    int bought = stall.Capacity - Constant(ConstantType::RoadShopCapacityDefault);
    Pay(Crystal, Constant(ConstantType::RoadShopCapacityIncrementFirstCostCrystal) +
                     bought * Constant(ConstantType::RoadShopCapacityIncrementCostCrystal));
    TellTown(Make<RoadShopChangeCapacity>(++stall.Capacity));
}

RULE(RoadShopNoticeModify) {
    auto& stall = MyStall();
    // In UTF-8, bytes of the form 10xxxxxx continue a character. Counting the others gives
    // characters instead of bytes: é is C3 A9 and counts once.
    auto beginsLetter = [](char c) { return (c & 0xC0) != 0x80; };
    Need(std::ranges::count_if(req.Notice, beginsLetter) <= Constant(ConstantType::RoadShopNoticeLengthMax),
        BadUnicodeLength);
    Need(IsDecent(req.Notice), BadNotice);
    stall.Notice = req.Notice;
    TellTown(Make<RoadShopChangeNotice>(stall.Notice));
}
}
