// The shops, the stores and the laboratory as buildings. The house has house_rules.cpp.
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/order.h"
#include "protocol/outfit.h"
#include "protocol/quest.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/buildings.h"

namespace Rules {
using Blueprint::Direction;

RULE(WareHouseMove) {
    auto store =
        Need(Find(MyTown().WareHouseList, &WareHouse::WareHouseNo, req.WareHouseNo), WareHouseResult::BadWareHouseNo);
    MoveBuilding(*store, req);
    Show(From<WareHouseChangeMove>(store));
}

// ---- the shops

static constexpr int displayHours = 6;

// In a furniture shop, the goods depend on the stand: only furniture with the same Display fits.
// Other shops offer all equipment for Body and HeadAcc on each stand.
static std::vector<int> GoodsFor(const Blueprint::Shop& shop, const Blueprint::ShopSchedule& stand) {
    using enum Blueprint::Socket;
    std::vector<int> goods;
    if (shop.ShopType == Blueprint::ShopType::FurnitureShop) {
        for (auto [id, row] : Table<Blueprint::Furniture>())
            if (row->Display == stand.Display) goods.push_back(id);
    } else
        for (auto [id, row] : Table<Blueprint::Equipment>())
            if (row->Socket == Body || row->Socket == HeadAcc) goods.push_back(id);
    return goods;
}

// The goods take their turns from one display to the next.
static void Restock(Shop& shop) {
    auto row = Row<Blueprint::Shop>(shop.ShopRef);
    // Counts the periods of six hours since the zero of DateTime and moves on by StandCount in
    // each. If four stands share a list of 10 goods, period 1000 begins at 4000 % 10 = 0 and shows
    // goods 0 to 3, and period 1001 begins at 4004 % 10 = 4. Restocking again in the same period
    // at the same grade therefore shows the same goods.
    auto turn = size_t((Now() - DateTime()).Seconds() / 3600 / displayHours) * size_t(row->StandCount);
    shop.ItemList.clear();
    // Six hours from now, not the end of the period counted above.
    shop.ItemExpireAt = Now() + Minutes(60 * displayHours);
    for (auto [slotNo, stand] : Table<Blueprint::ShopSchedule>()) {
        auto first = Row<Blueprint::Shop>(stand->ShopID);
        // A shop keeps the stands of the lower grades in its group: at grade 2 it fills those of
        // grades 1 and 2.
        if (first->GroupID != row->GroupID || first->Grade > row->Grade) continue;
        // A stand without suitable goods stays empty and uses up no turn. The test also prevents a
        // remainder by zero.
        if (auto goods = GoodsFor(*row, *stand); !goods.empty())
            Add(shop.ItemList, Make<ShopItem>(shop.ShopNo, slotNo, goods[turn++ % goods.size()]));
    }
}

ON(Arrival) {
    for (auto& shop : Town().ShopList)
        if (shop->ItemExpireAt <= Now() && !Row<Blueprint::Shop>(shop->ShopRef)->Dummy) Restock(*shop);
}

ON(NewPlayer) {
    auto shops = MyTown().ShopList;
    // NextNo looks at the shops already in the list, so each shop must be added before the next
    // one gets its number.
    for (auto& preset : Presets(Blueprint::PresetType::Shop))
        Add(shops, Make<Shop>(NextNo(shops, &Shop::ShopNo), preset->ID, MainTownRef, preset->Pos, preset->Dirction));
}

static Ref<Shop> ShopOf(int shopNo) {
    return Need(Find(MyTown().ShopList, &Shop::ShopNo, shopNo), ShopResult::BadShopNo);
}

static Ref<Blueprint::Shop> NextGradeOf(const Shop& shop) { // null: it has the highest
    auto present = Row<Blueprint::Shop>(shop.ShopRef);
    return FindRow<Blueprint::Shop>(
        [&](auto& row) { return row.ShopType == present->ShopType && row.Grade == present->Grade + 1; });
}

// Unlike MoveBuilding, this leaves the TownRef alone: a shop moves only within its town.
RULE(ShopMove) {
    auto shop = ShopOf(req.ShopNo);
    shop->Pos = req.Pos;
    shop->Direction = req.Direction;
    Show(From<ShopChangeMove>(shop));
}

RULE(ShopUpgrade) {
    auto shop = ShopOf(req.ShopNo);
    auto next = Need(NextGradeOf(*shop), ShopResult::BadShopGrade);
    NeedLevel(next->LevLimit);
    Pay(Coin, next->Price);
    SpendMaterials(next);
    // Must come before Restock, which reads the grade and the stands from ShopRef. Restocking at
    // once fills the stands of the new grade without waiting for the old goods to expire.
    shop->ShopRef = next->ID;
    Restock(*shop);
    Show(From<ShopChangeState>(shop));
    Show(From<ShopChangeItemUpdate>(shop));
    Did(Blueprint::MainQuestActionType::ShopPossess, next->ID);
}

// ---- the laboratory

static Laboratory& MyLaboratory() { return *Need(MyTown().Laboratory, LaboratoryResult::LaboratoryNotExsist); }

// Both ways to complete the laboratory end here. The state must still be WaitForBuild, so a second
// completion is refused. The skills gain experience only once the state is Normal.
static void FinishLaboratory() {
    Need(MyLaboratory().State == LaboratoryState::WaitForBuild, LaboratoryResult::BadBuildingState);
    MyLaboratory().State = LaboratoryState::Normal;
    Show(From<LaboratoryChangeState>(MyTown().Laboratory));
}

RULE(LaboratoryAdd) {
    auto row = Need(Row<Blueprint::Laboratory>(req.LaboratoryRef), LaboratoryResult::BadLaboratoryRef);
    Need(!MyTown().Laboratory, LaboratoryResult::BadBuildingState);
    NeedLevel(row->LevLimit);
    Pay(Coin, row->Price);
    auto laboratory = MyTown().Laboratory = Make<Laboratory>(row->ID);
    MoveBuilding(*laboratory, req);
    // BuildAt is the time when the building will be finished, not when the work began.
    laboratory->BuildAt = Now() + Minutes(row->BuildTime);
    Show(From<LaboratoryChangeAdd>(laboratory));
}

RULE(LaboratoryMove) {
    MoveBuilding(MyLaboratory(), req);
    Show(From<LaboratoryChangeMove>(MyTown().Laboratory));
}

RULE(LaboratoryComplete) {
    Need(MyLaboratory().BuildAt <= Now(), LaboratoryResult::BadBuildTime);
    FinishLaboratory();
}

RULE(LaboratoryCompleteNow) {
    // The price depends on the wait that is left until BuildAt, so it must be computed before
    // BuildAt is set to the present.
    PayCrystals(PriceOfWait(MyLaboratory().BuildAt, &Blueprint::TimeCost::BuildTime), req.CostCrystalSum);
    MyLaboratory().BuildAt = JustNow();
    FinishLaboratory();
}

// ---- a grown town

template<class R, class Building> static void BuildBest(Ref<Building>& building, Land& land) {
    // If the player's level allows no row, the building stays as it is and no land is taken.
    // Otherwise it is put up in its finished state.
    if (auto row = BestRow<R>())
        building = Make<Building>(row->ID, MainTownRef, land.Take(row->Area, District::HighStreet), Direction::South,
            decltype(building->State)::Normal, Now());
}

ON(Grown) {
    auto& town = MyTown();
    // Climbs one grade at a time and stops at the first that needs a higher level. NextGradeOf
    // starts from ShopRef, so each step must store the new grade before the next is looked up.
    // Nothing is paid here.
    for (auto& shop : town.ShopList)
        for (auto next = NextGradeOf(*shop); next && next->LevLimit <= MyLevel(); next = NextGradeOf(*shop))
            shop->ShopRef = next->ID;
    BuildBest<Blueprint::BeautyShop>(town.BeautyShop, event.land);
    BuildBest<Blueprint::Laboratory>(town.Laboratory, event.land);
    BuildBest<Blueprint::CraftShop>(town.CraftShop, event.land);
}
}
