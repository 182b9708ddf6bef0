/*
 * Checks the rules for a player's house, the furniture shop, the laboratory and the texts in a
 * town. The tests send requests as the client would and compare the names of the results, while
 * AtHome() changes or reads the stored state directly where a request would be a detour. Refusals
 * are tested in stages: a level, coins or goods are added, and the same request must then fail for
 * the next reason or succeed. Other tests let time pass to see the shop restock, or enlarge the
 * house and look at what became of its interior.
 */
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/town.h"
#include "services/rule_test.h"
#include "state/town/room_layout.h"
#include <cmath>

namespace Rules {
class HouseRulesTest : public RuleTest {
protected:
    // Manor follows Farmhouse and is therefore 103. Requests get these values through int(),
    // because their fields are numbers.
    enum Rows { Farmhouse = 102, Manor, Laboratory = 901 };
    enum Pieces { Bed = 80001, Sofa = 80004, Window = 80020, DaisyPaper = 81002, TiledFloor = 82002, Screen = 83001 };
    static constexpr int furnitureShop = 2;

    static Ref<Record> Placing(int piece) { return Make<DecoItemAddReq>(piece, Make<GrPos3>(1, 1, 0)); }
    static Ref<Record> Laying(int slotNo, int covering) {
        auto request = Make<LinoleumReplaceReq>();
        Add(request->LinoleumList, Make<Linoleum>(slotNo, covering));
        return request;
    }
    static Ref<Record> BuyingLaboratory() {
        return Make<LaboratoryAddReq>(int(Laboratory), MainTownRef, Make<GrPos>(0, 0));
    }
};

TEST_F(HouseRulesTest, RejectedRequestsCostNothing) {
    // No level, coins or pieces have been added yet. Where several things are lacking, the level
    // is reported first: the same house, shop and laboratory requests name other reasons once the
    // level is 20.
    ExpectRefusals({
        {Placing(Sofa), "UnderflowFurnitureItem"},
        {Placing(DaisyPaper), "BadFurnitureType"},
        {Make<DecoItemRemoveReq>(99), "BadDecoItemNo"},
        {Laying(26, TiledFloor), "BadSlotNo"},
        {Laying(1, DaisyPaper), "BadFurnitureType"},
        {Laying(1, TiledFloor + 1), "UnderflowFurnitureItem"},
        {Make<FurnitureCollectionRewardCollectReq>(1), "NotCollectedAll"},
        {Make<HouseUpgradeReq>(int(Farmhouse)), "BadAvatarLevel"},
        {Make<ShopUpgradeReq>(furnitureShop), "BadAvatarLevel"},
        {BuyingLaboratory(), "BadAvatarLevel"},
        {Make<LaboratoryCompleteReq>(), "LaboratoryNotExsist"},
    });

    BeOfLevel(20);
    // Succeeds and uses up coins, so the next upgrade and the laboratory fail for lack of them.
    ASSERT_EQ(ResultOf(Make<ShopUpgradeReq>(furnitureShop)), "Success");
    // Manor is refused because the house would skip Farmhouse, which in turn lacks only its
    // materials.
    ExpectRefusals({
        {Make<HouseUpgradeReq>(int(Manor)), "BadHouseGrade"},
        {Make<HouseUpgradeReq>(int(Farmhouse)), "UnderflowMaterial"},
        {Make<ShopUpgradeReq>(furnitureShop), "UnderflowCoin"},
        {BuyingLaboratory(), "UnderflowCoin"},
    });

    AtHome([] {
        Earn(Coin, 8000);
        // One of every piece completes each collection, so the reward that was refused above can
        // be collected.
        for (auto [id, row] : Table<Blueprint::Furniture>()) Gain(Stock::Furniture, id, 1);
    });
    ASSERT_EQ(ResultOf(BuyingLaboratory()), "Success");
    ASSERT_EQ(ResultOf(Make<FurnitureCollectionRewardCollectReq>(1)), "Success");
    // What has just succeeded must not work twice: the laboratory is still being built and the
    // reward has been handed out.
    ExpectRefusals({
        {BuyingLaboratory(), "BadBuildingState"},
        {Make<LaboratoryCompleteReq>(), "BadBuildTime"},
        {Make<FurnitureCollectionRewardCollectReq>(1), "AlreadyClosed"},
    });
}

TEST_F(HouseRulesTest, ASoldOutShopHasNewGoodsTenMinutesLater) {
    BeOfLevel(20);
    ASSERT_EQ(ResultOf(Make<ShopUpgradeReq>(furnitureShop)), "Success");
    AtHome([] { Earn(Coin, 10000); });
    // Enters anew on each call, so it shows the shop as it is now, while `first` keeps the goods
    // from the beginning.
    auto shop = [this] { return Find(Enter()->TownBag->ShopList, &Shop::ShopNo, furnitureShop); };
    auto minutesLeft = [&](Ref<Shop> seen) { return std::lround((seen->ItemExpireAt - service->Now()).Minutes()); };
    const auto first = shop();
    EXPECT_EQ(minutesLeft(first), 360);
    for (auto& item : first->ItemList) {
        const auto kind = Row<Blueprint::Furniture>(item->ItemRef)->Type;
        // The regular time of six hours must stay as long as a single item is left.
        EXPECT_EQ(minutesLeft(shop()), 360);
        if (kind == Blueprint::FurnitureType::Wallpaper)
            AtHome([&] { Gain(Stock::Furniture, item->ItemRef, 1); }); // the screen doesn't sell a second one
        else
            EXPECT_EQ(ResultOf(Make<ShopItemBuyReq>(furnitureShop, item->SlotNo, item->ItemRef)), "Success");
    }
    // Everything is gone, so the remaining 360 minutes are shortened to 10.
    EXPECT_EQ(minutesLeft(shop()), 10);
    service->Skip(Minutes(10));
    EXPECT_EQ(minutesLeft(shop()), 360);
    EXPECT_EQ(shop()->ItemList[0]->State, ShopItemState::Selling);
}

TEST_F(HouseRulesTest, TheShopDisplaysCoveringsThatTheHouseLacks) {
    BeOfLevel(20);
    Enter();
    ASSERT_EQ(ResultOf(Make<ShopUpgradeReq>(furnitureShop)), "Success");
    // Looks at four stocks in a row. Six hours are the 360 minutes after which the goods change.
    for (int restocked = 0; restocked < 4; ++restocked, service->Skip(Hours(6))) {
        auto town = Enter()->TownBag;
        auto house = Row<Blueprint::House>(town->House->HouseRef);
        auto shop = Find(town->ShopList, &Shop::ShopNo, furnitureShop);
        for (auto& item : shop->ItemList) {
            auto row = Row<Blueprint::Furniture>(item->ItemRef);
            // Ordinary furniture can be useful more than once, so only coverings are checked.
            if (row->Type == Blueprint::FurnitureType::Furniture) continue;
            // A covering that belongs to the house itself isn't in the player's stock, so both
            // places have to be checked.
            EXPECT_TRUE(row->ID != house->WallPaperID && row->ID != house->LinoleumID) << row->Name;
            AtHome([&] { EXPECT_EQ(OwnedCount(Stock::Furniture, row->ID), 0) << row->Name; });
        }
    }
}

TEST_F(HouseRulesTest, TextsInATownHaveALimitedLengthAndNoForbiddenWords) {
    constexpr int sign = 50301;
    BeOfLevel(20);
    AtHome([=] { Gain(Stock::Artifact, sign, 1); });
    ASSERT_EQ(ResultOf(Make<NamePlateAddReq>(sign, MainTownRef, Make<GrPos>(0, 0))), "Success");
    int plate = 0;
    // The service chooses the number of the new plate. It's the last one in the list.
    AtHome([&] { plate = MyTown().NamePlateList.back()->NamePlateNo; });
    auto repeated = [](const char* letter, int times) {
        std::string text;
        while (times-- > 0) text += letter;
        return text;
    };
    // Both limits count characters, not bytes: 17 and 21 are one too many, and 16 and 20 are
    // accepted below. Forbidden words are also found inside a longer text.
    ExpectRefusals({
        {Make<TownNameChangeReq>(""), "BadTownNameLength"},
        {Make<TownNameChangeReq>(repeated("镇", 17)), "BadTownNameLength"},
        {Make<TownNameChangeReq>("Idiots End"), "BadTownName"},
        {Make<NamePlateTextChangeReq>(plate, repeated("牌", 21)), "BadUnicodeLength"},
        {Make<NamePlateTextChangeReq>(plate, "Idiots only"), "BadText"},
    });
    EXPECT_EQ(ResultOf(Make<TownNameChangeReq>(repeated("镇", 16))), "Success");
    EXPECT_EQ(ResultOf(Make<NamePlateTextChangeReq>(plate, repeated("牌", 20))), "Success");
}

TEST_F(HouseRulesTest, ALargerRoomKeepsItsLook) {
    using enum Blueprint::Direction;
    constexpr RoomLayout small{2}, large{3};
    // The same edge has different slot numbers in the two rooms, because the numbering depends on
    // the size. NumberOf() translates it for each layout.
    constexpr RoomLayout::Slot edge{1, -1, East};
    BeOfLevel(6);
    AtHome([&] {
        auto next = Row<Blueprint::House>(Farmhouse);
        for (auto material : {next->Material1, next->Material2, next->Material3})
            Gain(material->ItemRef, material->Count);
        // The screen is put directly into the stored house, with its number in the small room.
        Add(MyTown().House->PartitionList,
            Make<Partition>(RoomLayout::NumberOf(small.Partitions(), edge), int(Screen)));
    });
    ASSERT_EQ(ResultOf(Make<WallPaperAddAllReq>(int(DaisyPaper))), "Success");
    ASSERT_EQ(ResultOf(Laying(1, TiledFloor)), "Success"); // in a corner
    ASSERT_EQ(ResultOf(Make<HouseUpgradeReq>(int(Farmhouse))), "Success");

    AtHome([&] {
        auto& house = *MyTown().House;
        std::vector<int> tiled;
        for (auto& slot : house.LinoleumList) tiled.push_back(slot->SlotNo);
        // The single tile in the corner has grown to two by two slots. A row of the larger room
        // has 7 slots, so below 1 and 2 lie 8 and 9.
        EXPECT_EQ(tiled, (std::vector{1, 2, 8, 9}));
        // The walls that have been added must be papered too, not only those of the small room.
        EXPECT_EQ(house.WallPaperList.size(), large.Walls().size());
        ASSERT_EQ(house.PartitionList.size(), 1u);
        EXPECT_EQ(house.PartitionList[0]->SlotNo, RoomLayout::NumberOf(large.Partitions(), edge));
        // The wall has moved outwards, and the window must move with it or it would hang in the
        // room.
        EXPECT_EQ(Find(house.DecoItemList, &DecoItem::ItemRef, int(Window))->Pos->Y, -3) << "on its wall";
    });
}
}
