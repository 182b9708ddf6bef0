// The clothes shop and the furniture shop, and what they have on display.
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/mail.h"
#include "protocol/outfit.h"
#include "protocol/quest.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "services/rules/events/event_records.h"
#include <map>
#include <set>

namespace Rules {
static bool SellsFurniture(const Shop& shop) {
    return Row<Blueprint::Shop>(shop.ShopRef)->ShopType == Blueprint::ShopType::FurnitureShop;
}

// ---- prices

namespace {
struct DisplayPrice {
    Money money;
    int amount;
    Blueprint::ConstantType ownersPercent; // the part of a visitor's payment that the owner gets
};
}

template<class R> static DisplayPrice PriceOnDisplay(Ref<R> row) {
    using enum Blueprint::ConstantType;
    if (row->DisplayShopCrystal) return {Crystal, row->DisplayShopCrystal, DisplayShopOwnerRewardCrystalRatio};
    if (row->DisplayShopHeart) return {Heart, row->DisplayShopHeart, DisplayShopOwnerRewardHeartRatio};
    return {Coin, row->DisplayShopCoin, DisplayShopOwnerRewardCoinRatio};
}

static bool WaitsForOwner(const ShopItem& item) { return item.BuyerInfo && item.BuyerInfo->AvatarID != 0; }

// Returns the owner's share of a visitor's payment.
static std::pair<Money, int> OwnersShare(const Shop& shop, const ShopItem& item) {
    auto price = SellsFurniture(shop) ? PriceOnDisplay(Row<Blueprint::Furniture>(item.ItemRef))
                                      : PriceOnDisplay(Row<Blueprint::Equipment>(item.ItemRef));
    return {price.money, price.amount * Constant(price.ownersPercent) / 100};
}

// Mails the owner their shares of what visitors paid. Called before new goods replace those that were sold.
static void SendOwnersShares(const Shop& shop) {
    auto shares = Make<Mail>();
    for (auto& item : shop.ItemList) {
        if (!WaitsForOwner(*item)) continue;
        auto [money, amount] = OwnersShare(shop, *item);
        (money == Coin ? shares->Coin : money == Crystal ? shares->Crystal : shares->Heart) += amount;
    }
    if (shares->Coin + shares->Crystal + shares->Heart > 0) MailUncollected(shares, TownId());
}

// ---- the stock

// Returns the goods in the order in which they are displayed. Only includes clothes for the owner's gender. Hats and
// accessories are spread among them.
static std::vector<int> GoodsFor(const Shop& shop, const Blueprint::ShopSchedule& stand) {
    std::vector<int> goods;
    if (SellsFurniture(shop)) {
        for (auto [id, row] : Table<Blueprint::Furniture>())
            if (row->Display == stand.Display) goods.push_back(id);
        return goods;
    }
    auto owner = FindStored<AvatarBag>(TownId());
    for (auto [id, row] : Table<Blueprint::Equipment>())
        if (row->Display == stand.Display && (row->Gender == Blueprint::Gender::Both || row->Gender == owner->Gender))
            goods.push_back(id);
    std::ranges::stable_sort(goods, {}, [](int id) { return id % 100; });
    return goods;
}

// Returns true for wallpapers, floors and partitions. Players can't buy the same one twice.
static bool IsOneEnough(int furnitureRef) {
    auto row = Row<Blueprint::Furniture>(furnitureRef);
    return row && row->Type != Blueprint::FurnitureType::Furniture;
}

// Returns the next item after `last`. Prefers items that aren't on another stand of this shop, then those that haven't
// just been replaced, and then those that the owner has never owned. Of all furniture, only wallpapers, floors and
// partitions count as owned, including those that the house came with.
static int NextItemForStand(int last, std::vector<int> goods, const Shop& shop, const std::set<int>& replaced) {
    auto owner = FindStored<AvatarBag>(TownId());
    auto house = OrNew(Row<Blueprint::House>(Town().House->HouseRef));
    const bool buysGoods = !IsSimulated(TownId()); // otherwise simulated players would never display what they own
    auto drawbacks = [&](int good) {
        bool isOnAStand = bool(Find(shop.ItemList, &ShopItem::ItemRef, good));
        bool isOwned =
            good == owner->Outfit->BodyRef || std::ranges::count(owner->ClothRecord->ClothList, good) ||
            good == house->WallPaperID || good == house->LinoleumID ||
            (IsOneEnough(good) && Find(owner->Furniture->FurnitureItemList, &FurnitureItem::FurnitureRef, good));
        return 4 * isOnAStand + 2 * replaced.contains(good) + (buysGoods && isOwned);
    };
    if (auto shown = std::ranges::find(goods, last); shown != goods.end()) std::ranges::rotate(goods, shown + 1);
    return *std::ranges::min_element(goods, {}, drawbacks);
}

// The goods take turns: each display continues where the previous one ended.
static void Restock(Shop& shop) {
    auto row = Row<Blueprint::Shop>(shop.ShopRef);
    std::map<int, int> lastShown; // keyed by the stand's Display
    std::set<int> replaced;
    for (auto& item : shop.ItemList) {
        lastShown[Row<Blueprint::ShopSchedule>(item->SlotNo)->Display] = item->ItemRef;
        replaced.insert(item->ItemRef);
    }
    SendOwnersShares(shop);
    shop.ItemList.clear();
    shop.ItemExpireAt = Now() + Minutes(Constant(Blueprint::ConstantType::ShopItemUpdateCoolTimeMinute));
    for (auto [slotNo, stand] : Table<Blueprint::ShopSchedule>()) {
        auto first = Row<Blueprint::Shop>(stand->ShopID);
        auto goods = GoodsFor(shop, *stand);
        if (first->GroupID != row->GroupID || first->Grade > row->Grade || goods.empty()) continue;
        int& last = lastShown[stand->Display];
        last = NextItemForStand(last, goods, shop, replaced);
        Add(shop.ItemList, Make<ShopItem>(shop.ShopNo, slotNo, last));
    }
}

static bool IsLeftToBuy(const Shop& shop, const ShopItem& item) {
    if (item.State != ShopItemState::Selling) return false;
    return !SellsFurniture(shop) || !IsOneEnough(item.ItemRef) || OwnedCount(Stock::Furniture, item.ItemRef) == 0;
}

// If everything is sold out, new goods come soon. Otherwise a quest to buy something could take hours.
static void RestockSoonIfSoldOut(Ref<Shop> shop) {
    const DateTime soon = Now() + Minutes(10);
    auto isLeft = [&](auto& item) { return IsLeftToBuy(*shop, *item); };
    if (shop->ItemExpireAt <= soon || std::ranges::any_of(shop->ItemList, isLeft)) return;
    shop->ItemExpireAt = soon;
    TellTown(From<ShopChangeItemUpdate>(shop));
}

static void RestockDueShops() {
    for (auto& shop : Town().ShopList) {
        if (Row<Blueprint::Shop>(shop->ShopRef)->Dummy) continue;
        if (Now() < shop->ItemExpireAt) {
            RestockSoonIfSoldOut(shop);
            continue;
        }
        Restock(*shop);
        TellTown(From<ShopChangeItemUpdate>(shop));
    }
}

ON(Arrival) { RestockDueShops(); }
ON(Meanwhile) { RestockDueShops(); }

// ---- the buildings

ON(NewPlayer) {
    auto shops = MyTown().ShopList;
    for (auto& preset : Presets(Blueprint::PresetType::Shop))
        Add(shops, Make<Shop>(NextNo(shops, &Shop::ShopNo), preset->ID, MainTownRef, preset->Pos, preset->Dirction));
}

static Ref<Shop> ShopOf(int shopNo) {
    return Need(Find(MyTown().ShopList, &Shop::ShopNo, shopNo), ShopResult::BadShopNo);
}

static Ref<Blueprint::Shop> NextGradeOf(const Shop& shop) { // null: this is the highest
    auto present = Row<Blueprint::Shop>(shop.ShopRef);
    return FindRow<Blueprint::Shop>(
        [&](auto& row) { return row.ShopType == present->ShopType && row.Grade == present->Grade + 1; });
}

RULE(ShopMove) {
    auto shop = ShopOf(req.ShopNo);
    Place(*shop, req);
    TellTown(From<ShopChangeMove>(shop));
}

RULE(ShopUpgrade) {
    auto shop = ShopOf(req.ShopNo);
    auto next = Need(NextGradeOf(*shop), ShopResult::BadShopGrade);
    NeedLevel(next->LevLimit);
    Pay(Coin, next->Price);
    SpendMaterials(next);
    shop->ShopRef = next->ID;
    Restock(*shop);
    TellTown(From<ShopChangeState>(shop));
    TellTown(From<ShopChangeItemUpdate>(shop));
    AnnounceDeed(Blueprint::MainQuestActionType::ShopPossess, next->ID);
}

ON(GrownPlayer) {
    for (auto& shop : MyTown().ShopList)
        for (auto next = NextGradeOf(*shop); next && next->LevLimit <= MyLevel(); next = NextGradeOf(*shop))
            shop->ShopRef = next->ID;
}

// ---- the displays

static Ref<Shop> VisitedShop(int shopNo) {
    return Need(Find(Town().ShopList, &Shop::ShopNo, shopNo), ShopResult::BadShopNo);
}

RULE(ShopItemUpdate) {
    auto shop = VisitedShop(req.ShopNo);
    Need(shop->ItemExpireAt <= Now(), ShopResult::BadShopSchedule);
    Restock(*shop);
    TellTown(From<ShopChangeItemUpdate>(shop));
}

RULE(ShopItemUpdateNow) {
    auto shop = ShopOf(req.ShopNo);
    int hoursLeft = int((shop->ItemExpireAt - Now()).Hours()) % 24; // whole days aren't counted
    int price = std::max(1, hoursLeft * Constant(Blueprint::ConstantType::ShopItemUpdateCostCrystal));
    Need(price <= req.CostCrystal, ShopResult::BadCrystalCost);
    Pay(Crystal, price);
    Restock(*shop);
    TellTown(From<ShopChangeItemUpdate>(shop));
}

template<class R> static void BuyDisplayed(Ref<R> row, Stock stock) {
    NeedLevel(row->LevLimit);
    auto price = PriceOnDisplay(row);
    Pay(price.money, price.amount);
    Gain(stock, row->ID, 1);
}

RULE(ShopItemBuy) {
    auto shop = VisitedShop(req.ShopNo);
    auto item = Need(Find(shop->ItemList, &ShopItem::SlotNo, req.SlotNo), ShopResult::BadSlotNo);
    Need(item->ItemRef == req.ItemRef, ShopResult::ExpiredShopItem);
    Need(item->State == ShopItemState::Selling, ShopResult::AlreadySoldOut);
    if (SellsFurniture(*shop)) {
        BuyDisplayed(Row<Blueprint::Furniture>(item->ItemRef), Stock::Furniture);
        AnnounceDeed(Blueprint::MainQuestActionType::FurnitureBuy, item->ItemRef);
    } else {
        BuyDisplayed(Row<Blueprint::Equipment>(item->ItemRef), Stock::Equipment);
        AnnounceDeed(Blueprint::MainQuestActionType::EquipmentBuy, item->ItemRef);
    }
    item->State = ShopItemState::SoldOut;
    item->BuyerInfo = TownId() == MyId() ? Make<AvatarBaseInfo>() : InfoOf(MyId());
    RestockSoonIfSoldOut(shop); // before the buyer is shown on the roof, because new goods remove them from there
    TellTown(From<ShopChangeItemState>(item));
}

RULE(ShopItemRewardCollect) {
    auto shop = ShopOf(req.ShopNo);
    auto item = Need(Find(shop->ItemList, &ShopItem::SlotNo, req.SlotNo), ShopResult::BadSlotNo);
    Need(WaitsForOwner(*item), ShopResult::BadBuyerId);
    auto [money, amount] = OwnersShare(*shop, *item);
    Earn(money, amount);
    item->BuyerInfo = nullptr;
    TellTown(From<ShopChangeItemRewardCollect>(item));
}
}
