// The house and the other buildings that a town has, with what stands in their rooms.
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
using Blueprint::Direction;

// ---- the house

enum FurnitureID { Bed = 80001, DiningTable, Chair, Sofa, Plant, Shelf, Lamp, Vase, Rug, Picture, Closet = 80018 };

static void PutIntoHouse(FurnitureID piece, int x, int y, Direction direction = Direction::South, int tenthsHigh = 0) {
    auto& house = *MyTown().House;
    Add(house.DecoItemList, Make<DecoItem>(NextNo(house.DecoItemList, &DecoItem::ItemNo), int(piece),
                                Make<GrPos3>(x, y, tenthsHigh), direction));
    house.InteriorPoint += Row<Blueprint::Furniture>(piece)->InteriorPoint;
}

ON(NewPlayer) {
    for (auto& preset : Presets(Blueprint::PresetType::House))
        MyTown().House = Make<House>(preset->ID, MainTownRef, preset->Pos, preset->Dirction);
    PutIntoHouse(Rug, 0, 0);
    PutIntoHouse(DiningTable, -2, 0, Direction::West);
    PutIntoHouse(Vase, -2, 0, Direction::South, /*tenthsHigh=*/5);
    PutIntoHouse(Chair, -2, -2);
    Gain(Stock::Furniture, Bed, 1); // the player learns to place things with these two
    Gain(Stock::Furniture, Closet, 1);
}

// ---- the shops

static constexpr int displayHours = 6;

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
    auto turn = size_t((Now() - DateTime()).Seconds() / 3600 / displayHours);
    auto row = Row<Blueprint::Shop>(shop.ShopRef);
    shop.ItemList.clear();
    shop.ItemExpireAt = Now() + Minutes(60 * displayHours);
    for (auto [slotNo, stand] : Table<Blueprint::ShopSchedule>()) {
        auto first = Row<Blueprint::Shop>(stand->ShopID);
        if (first->GroupID != row->GroupID || first->Grade > row->Grade) continue;
        if (auto goods = GoodsFor(*row, *stand); !goods.empty())
            Add(shop.ItemList, Make<ShopItem>(shop.ShopNo, slotNo, goods[turn++ % goods.size()]));
    }
}

ON(Arrival) {
    for (auto& shop : Town().ShopList)
        if (shop->ItemExpireAt <= Now()) Restock(*shop);
}

// ---- a grown town

// The highest row that the player's level allows; null when there is none.
template<class R> static Ref<R> BestRow() {
    Ref<R> best;
    for (auto [id, row] : Table<R>())
        if (row->LevLimit <= MyLevel()) best = row;
    return best;
}

template<class R, class Building> static void BuildBest(Ref<Building>& building, Land& land) {
    if (auto row = BestRow<R>())
        building = Make<Building>(row->ID, MainTownRef, land.Take(row->Area, District::HighStreet), Direction::South,
            decltype(building->State)::Normal, Now());
}

ON(Grown) {
    auto& town = MyTown();
    town.House->HouseRef = BestRow<Blueprint::House>()->ID;
    PutIntoHouse(Bed, 2, -3);
    PutIntoHouse(Closet, 3, -3);
    PutIntoHouse(Lamp, 1, -3);
    PutIntoHouse(Sofa, -1, -3);
    PutIntoHouse(Picture, 0, -3, Direction::South, /*tenthsHigh=*/15);
    PutIntoHouse(Shelf, -3, -3);
    PutIntoHouse(Plant, 3, 2);

    for (auto [id, row] : Table<Blueprint::Shop>())
        if (row->Grade == 1 && row->LevLimit <= MyLevel())
            Add(town.ShopList, Make<Shop>(NextNo(town.ShopList, &Shop::ShopNo), id, MainTownRef,
                                   event.land.Take(row->Area, District::HighStreet), Direction::South));
    BuildBest<Blueprint::BeautyShop>(town.BeautyShop, event.land);
    BuildBest<Blueprint::Laboratory>(town.Laboratory, event.land);
    BuildBest<Blueprint::CraftShop>(town.CraftShop, event.land);
}
}
