/*
 * Checks the rules of the player's town: its areas, dwellers, shops, house interiors and flower
 * garden. A test first sets the table rows it needs and, where the town matters, enters it with a
 * record; then it applies changes and reads back counts, lists or signs. Many expectations sit on
 * a boundary, such as the exact moment an order ends or a level above the last row. The garden
 * tests send their changes through ChangeTownFlowerData, which acts on whichever part the record
 * contains.
 */
#include "foundation/text/format.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "state/avatar/storage_data.h"
#include "state/town/dweller_data.h"
#include "state/town/house_data.h"
#include "state/town/shop_data.h"
#include "state/town/town_flower_data.h"
#include "state/town_test.h"

namespace {
class TownDataTest : public TownTest {
protected:
    template<class Slot> static std::string Slots(List<Ref<Slot>> slots) { // "slot:row "
        std::string text;
        for (auto& slot : slots) text += Format("{0}:{1} ", slot->SlotNo, slot->FurnitureRef);
        return text;
    }
    // The rows must be set before the garden is made from them. There are three flowers and two
    // levels each for slots and time. The seeds deliberately don't match the flowers: 99 isn't in
    // the table, and 1 and 30209 aren't among the seeds.
    static Ref<TownFlowerData> Garden(std::string info) {
        SetRows<Blueprint::Flower>({"'ID':1,'Special':true", "'ID':2", "'ID':30209"});
        SetRows<Blueprint::FlowerSlot>({"'ID':1,'SlotQty':4", "'ID':2,'SlotQty':6,'CostSlotCrystal':20"});
        SetRows<Blueprint::FlowerTime>({"'ID':1,'CoolTime':60", "'ID':2,'CoolTime':40,'CostTimeCrystal':30"});
        auto seeds = MakeRecords<Orvo::FlowerSeed>({"'FlowerRef':2,'SeedOpen':true", "'FlowerRef':99,'SeedOpen':true"});
        return New<TownFlowerData>(MakeRecord<Orvo::FlowerInfo>(info), seeds, nullptr);
    }
    // Each call makes a new ShopData, so what the player has already seen must be remembered
    // outside it. SetShopChanged(false) is the act of seeing the display, which is why a second
    // call with the same time has no news.
    bool IsNewsInShop(DateTime expireAt) {
        auto shop = New<ShopData>()->Set(1, 5, 1, New<Orvo::GrPos>(), {});
        shop->SetShopDpItems(nullptr, expireAt);
        bool isNews = shop->ShopChanged();
        shop->SetShopChanged(false);
        return isNews;
    }
};
}

TEST_F(TownDataTest, AClosedAreaIsReplacedByTheFirstOpenOne) {
    EnterTownOf(myID, "'TownRefList':[3,2]");
    // Area 2 is chosen although 3 comes first in the server's list.
    EXPECT_EQ(data.Town->TownRefID, 2);
    data.Town->SetTownRefID(3);
    EXPECT_EQ(data.Town->TownRefID, 3);
}

TEST_F(TownDataTest, AnIdleDwellerAsksForGoodsThatAreInStock) {
    SetRows<Blueprint::Dweller>({"'ID':5,'DwellerOrderStuff':[7,8]"});
    // The dweller may ask for 7 or 8, but only 7 has an order row, so 8 in the barn doesn't raise
    // the sign.
    SetRows<Blueprint::DwellerOrder>({"'ID':7"});
    SetRows<Blueprint::Stuff>({"'ID':7", "'ID':8"});
    auto barnWith = [](int id) {
        return New<StorageStuffData>(
            MakeRecord<Orvo::BarnInfo>(Format("'BarnItemList':[{{'BarnItemRef':{0},'BarnItemCount':1}}]", id)));
    };
    EnterTownOf(myID, R"('DwellerInfo':{'DwellerList':[{'DwellerGroupRef':1,'DwellerRef':5}]},
        'DwellerOrderList':[{'DwellerGroupRef':1,'RewardAt':'2026-01-02 12:00:00'}])");
    auto town = data.Town;
    EXPECT_TRUE(town->IsNewDwellerOrderSign(barnWith(7)));
    EXPECT_FALSE(town->IsNewDwellerOrderSign(barnWith(8))) << "no order needs this";
    // At exactly RewardAt the sign for a new order is already allowed, but the reward isn't
    // reported as new until a tick later.
    EXPECT_FALSE(town->HasNewDwellerOrderReward());

    ServerClock->Set(noon - tick);
    EXPECT_FALSE(town->IsNewDwellerOrderSign(barnWith(7))) << "the last order isn't finished yet";
    ServerClock->Set(noon + tick);
    EXPECT_TRUE(town->HasNewDwellerOrderReward());
    // The goods are in stock and the last order is over, so it is the running dweller alone that
    // turns the sign off.
    town->Dwellers[0]->ActionState = Orvo::DwellerActionState::Running;
    EXPECT_FALSE(town->IsNewDwellerOrderSign(barnWith(7)));
}

TEST_F(TownDataTest, TicketsCountForANewDwellerOrForTheNextGrade) {
    SetRows<Blueprint::Dweller>({"'ID':1,'GroupID':1,'Grade':'B','TicketID':1,'TicketAmount':2",
        "'ID':2,'GroupID':1,'Grade':'A','TicketID':2,'TicketAmount':2",
        "'ID':3,'GroupID':1,'Grade':'S','TicketID':3,'TicketAmount':2",
        "'ID':4,'GroupID':4,'Grade':'S','TicketID':4,'TicketAmount':2"});
    EnterTownOf(myID, "'DwellerInfo':{'DwellerList':[{'DwellerGroupRef':1,'DwellerRef':1}]}");
    // The town has the dweller of group 1 at grade B. Ticket 1 is for the grade it already has and
    // ticket 3 skips grade A, so neither counts; ticket 2 needs two pieces. Nobody of group 4
    // lives here, so its ticket 4 brings a new dweller.
    for (auto [ticket, count, isEnough] :
        {std::tuple(1, 2, false), {2, 1, false}, {2, 2, true}, {3, 2, false}, {4, 2, true}}) {
        auto tickets = New<StorageTicketData>();
        tickets->SetCount(ticket, count);
        EXPECT_EQ(data.Town->HasEnoughTicketToAddDweller(tickets), isEnough) << count << " of " << ticket;
    }
}

TEST_F(TownDataTest, AShopHasNewsUntilThePlayerHasSeenItsDisplay) {
    SetRows<Blueprint::Shop>({"'ID':5"});
    DateTime evening = noon + Hours(6) + tick;
    EXPECT_FALSE(IsNewsInShop(DateTime()));
    EXPECT_TRUE(IsNewsInShop(evening));
    // A display that expires just one tick later isn't taken for a new one.
    EXPECT_FALSE(IsNewsInShop(evening + tick));

    EnterTownOf(otherID);
    // In another player's town nothing is news, and nothing is remembered either: back home the
    // display seen before is still known.
    EXPECT_FALSE(IsNewsInShop(noon + Days(1)));
    EnterTownOf(myID);
    EXPECT_FALSE(IsNewsInShop(evening)) << "the visit has changed nothing";
    // Once the clock reaches the time at which the display expires, the shop has news again, even
    // with the same expireAt.
    ServerClock->Set(evening);
    EXPECT_TRUE(IsNewsInShop(evening));
}

TEST_F(TownDataTest, RemovedFloorsLeaveEmptySlotsAndRemovedPartitionsDisappear) {
    SetRows<Blueprint::House>({"'ID':5,'LinoleumSlotCount':3,'WallPaperSlotCount':1"});
    HouseInteriorData room;
    room.Set(50, 5);
    room.AddLinoleums(MakeRecords<Orvo::Linoleum>({"'SlotNo':9,'FurnitureRef':1"}));
    // This fills slots 1 to 3, the number in the house's row, and drops slot 9 that was added
    // before.
    room.SetAllLinoleumByRef(12);
    // Slot 2 is overwritten, while slot 5 is appended although the house has three. Removing 12
    // then turns slots 1 and 3 to 0 but keeps them in the list.
    room.AddLinoleums(MakeRecords<Orvo::Linoleum>({"'SlotNo':2,'FurnitureRef':7", "'SlotNo':5,'FurnitureRef':8"}));
    room.RemoveLinoleumByRef(12);
    EXPECT_EQ(Slots(room.LinoleumList), "1:0 2:7 3:0 5:8 ");
    room.SetAllWallpaperByRef(4);
    EXPECT_EQ(Slots(room.WallpaperList), "1:4 ");

    room.SetParitions(nullptr);
    // The last record names slot 2 without furniture, which removes the partition there. Removing
    // 7 takes slots 1 and 3, so only slot 4 is left.
    room.AddParitions(MakeRecords<Orvo::Partition>({"'SlotNo':1,'FurnitureRef':7", "'SlotNo':2,'FurnitureRef':8",
        "'SlotNo':3,'FurnitureRef':7", "'SlotNo':4,'FurnitureRef':9", "'SlotNo':2"}));
    room.RemoveParitionByRef(7);
    EXPECT_EQ(Slots(room.PartitionList), "4:9 ");
}

TEST_F(TownDataTest, TheSeedBookListsEveryFlowerOfTheTable) {
    auto garden = Garden("");
    auto book = [&] {
        std::string text;
        for (auto& seed : garden->FlowerSeeds)
            text += Format("{0}{1}{2} ", seed->FlowerRef, seed->SeedOpen ? "o" : "", seed->SeedActive ? "a" : "");
        return text;
    };
    auto change = [&](std::string kind) { garden->ChangeTownFlowerData(MakeRecord<Orvo::FlowerChangeBase>(kind)); };
    change("'FlowerChangeSeedActive':{}");
    // The book follows the flower table, so 99 is missing. Flower 30209 is open without being
    // among the seeds, and with no list of active flowers the special flower 1 is active.
    EXPECT_EQ(book(), "1a 2o 30209o ");
    SetRows<Blueprint::FlowerSeedOpen>(
        {"'ID':1,'SeedQty':2,'CostFlowerQty':5", "'ID':2,'SeedQty':3,'CostFlowerQty':8"});
    EXPECT_EQ(garden->GetNextSeedDeliveryCount(), 5);

    change("'FlowerChangeSeedActive':{'ActiveFlowerRefList':[2]}");
    // A list of active flowers replaces the former choice: 2 becomes active and 1 no longer is.
    // What is open doesn't change.
    EXPECT_EQ(book(), "1 2oa 30209o ");
    change("'FlowerChangeSeedState':{'FlowerRef':1,'SeedOpen':true}");
    // One more open flower moves on to the next row, and the price rises from 5 to 8.
    EXPECT_EQ(garden->GetNextSeedDeliveryCount(), 8);
}

TEST_F(TownDataTest, AFlowerSlotIsListedOnceAndBloomsAfterItsTime) {
    auto garden = Garden("");
    // Slot 4 comes twice, and the later record replaces the first: otherwise there would be five
    // slots, and 12:10 would be the next time to wait for.
    for (auto slot : {"'SlotNo':1,'GrowAt':'2026-01-02 13:00:00'", "'SlotNo':2,'GrowAt':'2026-01-02 12:00:00'",
             "'SlotNo':3,'GrowAt':'2026-01-02 12:30:00'", "'SlotNo':4,'GrowAt':'2026-01-02 12:10:00'",
             "'SlotNo':4,'GrowAt':'2026-01-02 11:00:00'"})
        garden->ChangeTownFlowerData(MakeRecord<Orvo::FlowerChangeBase>(Format("'FlowerChangeSlotAdd':{{{0}}}", slot)));
    EXPECT_EQ(garden->FlowerSlots.size(), 4u);
    // Slot 4 has bloomed since 11:00. Slot 2 is due exactly at noon and isn't counted yet.
    EXPECT_EQ(garden->GetFlowerSlotCount(), 1);
    // The nearest time still ahead is that of slot 3, at 12:30, before slot 1 at 13:00.
    EXPECT_EQ(garden->GetGrowingFlowerTime(), noon + Minutes(30));
}

TEST_F(TownDataTest, TheGardensNextLevelIsNeverAboveTheTopLevel) {
    auto garden = Garden("'FlowerSlotRef':1,'FlowerTimeRef':1");
    auto levels = [&] {
        return std::vector{garden->GetMaxSlotCount(), garden->GetNextLevelSlotCountRef(),
            garden->GetNextLevelSlotCount(), garden->GetNextCostSlotCrystal(), garden->GetFlowerCoolTime(),
            garden->GetNextLevelFlowerCoolTimeRef(), garden->GetNextLevelFlowerCoolTime(),
            garden->GetNextCostTimeCrystal()};
    };
    EXPECT_EQ(levels(), (std::vector{4, 2, 6, 20, 60, 2, 40, 30}));
    garden->ChangeTownFlowerData(
        MakeRecord<Orvo::FlowerChangeBase>("'FlowerChangeInfoUpgrade':{'FlowerSlotRef':2,'FlowerTimeRef':3}"));
    // Slot level 2 is the top, so the next level is 2 again, with the same 6 slots and price of
    // 20. Time level 3 has no row and is treated as 2, which gives 40 for both the present and the
    // next cool time.
    EXPECT_EQ(levels(), (std::vector{6, 2, 6, 20, 40, 2, 40, 30}));
}
