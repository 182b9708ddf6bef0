/*
 * Checks how the storages are filled from the login data and how the server's count changes alter
 * them. A change carries the new count, not a difference, and a count of zero takes the item off
 * the list. Rows of the blueprint tables decide what an item is, so the fixture loads them before
 * it builds the storages. The later tests cover what depends on the counts: free space, locks,
 * news about tickets, checks for new sites, orders and warnings about the last seeds.
 */
#include "core/config/entry_meta_info.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "jobs/changes/storage_counts.h"
#include "protocol/artifact.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "state/avatar/storage_data.h"
#include "state/data_helper.h"
#include "state/production/farm_data.h"
#include "state/session/player_local_data.h"
#include "state/town_test.h"
#include "world/effects/tip_icon_manager.h"

namespace StorageTests {
using namespace DataHelper;
using namespace Orvo;

// Starts with 3 wheat and 3 apples in the silo and 5 planks in the barn, 2 of them locked.
class StorageTest : public TownTest {
protected:
    // These are the IDs of the rows below. ID 4 and the unknown 9 are written out where they are
    // used.
    static constexpr int32_t wheat = 1, apple = 2, plank = 3;

    StorageTest() {
        // The rows have to be there before the storages are created, as the constructors leave out
        // items without a row.
        SetRows<Blueprint::Stuff>({"'ID':1,'Type':'Silo'", "'ID':2,'Type':'Silo'", "'ID':3,'Type':'Barn'",
            "'ID':4,'Type':'Barn','Rare':'ExpandRare'"});
        SetRows<Blueprint::Ticket>(
            {"'ID':1,'Type':'Lightning'", "'ID':2,'Type':'Lightning'", "'ID':3,'Type':'RandomBox'"});
        // The silo's fill level comes from TypeCount, 48 of 50, and isn't the sum of the 6 items
        // listed.
        me->Seed = New<StorageStuffData>(MakeRecord<SiloInfo>(R"('SiloCapacity':50,'TypeCount':48,
            'SiloItemList':[{'SiloItemRef':1,'SiloItemCount':3},{'SiloItemRef':2,'SiloItemCount':3}])"));
        me->Stuff = New<StorageStuffData>(
            MakeRecord<BarnInfo>("'BarnItemList':[{'BarnItemRef':3,'BarnItemCount':5,'BarnItemLockedCount':2}]"));
    }
};

TEST_F(StorageTest, UnknownItemsInTheLoginDataAreLeftOut) {
    EXPECT_TRUE(
        StorageStuffData(MakeRecord<BarnInfo>("'BarnItemList':[{'BarnItemRef':9,'BarnItemCount':1}]")).Items.empty());
    EXPECT_TRUE(StorageSpecialtyData(MakeRecords<SpecialtyItem>({"'SpecialtyRef':9,'ItemCount':1"})).Items.empty());
    EXPECT_TRUE(StorageArtifactData(MakeRecord<ArtifactInfo>("'ArtifactItemList':[{'ArtifactRef':9,'ItemCount':1}]"))
            .Items.empty());
    EXPECT_TRUE(
        StorageFurnitureData(MakeRecord<FurnitureInfo>("'FurnitureItemList':[{'FurnitureRef':9,'ItemCount':1}]"))
            .Items.empty());
    StorageTicketData tickets(MakeRecords<TicketItem>(
        {"'TicketRef':9,'Count':1", "'TicketRef':1,'Count':3", "'TicketRef':2,'Count':4", "'TicketRef':3,'Count':5"}));
    // Adds up the tickets of one type: 3 of ticket 1 and 4 of ticket 2. Ticket 3 has another type
    // and ticket 9 has no row.
    EXPECT_EQ(tickets.FindItemByRefType(Blueprint::TicketType::Lightning), 7);
    // The reports come in the order in which the storages were built above, and their wording is
    // compared letter by letter.
    EXPECT_EQ(TakeLog(), (Texts{"ItemRef is null: ItemRefID=9", "speicaltyRef is null: speicaltyRefID=9",
                             "artifactRef is null: artifactRefID=9", "ItemRef is null: ItemRefID=9",
                             "ticketRef is null: ticketRefID=9"}));
}

TEST_F(StorageTest, TheSiloTakesWhatFits) {
    // 48 + 2 just reaches the capacity of 50, and 48 + 3 exceeds it.
    EXPECT_TRUE(me->Seed->CanInsertToStorage(2));
    EXPECT_FALSE(me->Seed->CanInsertToStorage(3));
    me->Seed->SetTotalCount(51);
    // A silo that is already over its capacity, 51 of 50, still accepts an insertion of nothing.
    EXPECT_TRUE(me->Seed->CanInsertToStorage(0));
}

TEST_F(StorageTest, LocksOnGoodsApplyOnlyIfMaterialsAreBound) {
    // Without the entry data, binding is off and all 5 planks count, the 2 locked ones included.
    EXPECT_TRUE(me->Stuff->HasUnlockItem(plank, 5));
    GameManager->EntryMeta = New<EntryMetaInfo>();
    GameManager->EntryMeta->BindMaterial = true;
    // With binding on, locked planks still belong to the player, but only 5 - 2 = 3 are free to
    // use. One lock less makes it 4 below.
    EXPECT_TRUE(me->Stuff->HasItem(plank, 5) && me->Stuff->HasUnlockItem(plank, 3));
    EXPECT_FALSE(me->Stuff->HasUnlockItem(plank, 4));
    ChangeBarnCount(me, MakeRecord<BarnItemChangeCount>("'BarnItemRef':3,'NewItemCount':5,'NewItemLockedCount':1"));
    EXPECT_TRUE(me->Stuff->HasUnlockItem(plank, 4));
}

TEST_F(StorageTest, AChangeSetsTheNewCountAndIsReportedOnce) {
    int told = 0;
    auto listener = me->Seed->ChangedAt.Changes().Subscribe(nullptr, [&](DateTime) { ++told; });
    // The count of 0 removes the wheat, so HasItem fails even when asked for 0.
    ChangeSiloCount(me, MakeRecord<SiloItemChangeCount>("'SiloItemRef':1,'NewItemCount':0,'NewTypeCount':45"));
    // Unlike the login data, a change keeps an item without a row.
    ChangeSiloCount(me, MakeRecord<SiloItemChangeCount>("'SiloItemRef':9,'NewItemCount':2,'NewTypeCount':47"));
    // The subscription has no owner to end it and refers to a local variable, so it must end here.
    // The later change isn't counted either.
    listener->Dispose();
    EXPECT_EQ(told, 2);
    EXPECT_FALSE(me->Seed->HasItem(wheat, 0));
    EXPECT_TRUE(me->Seed->HasItem(9, 2)) << "even without a row";
    EXPECT_EQ(me->Seed->TotalCount(), 47);
    // Wheat was taken off the list before, so its new entry has to find its row again.
    ChangeSiloCount(me, MakeRecord<SiloItemChangeCount>("'SiloItemRef':1,'NewItemCount':3,'NewTypeCount':50"));
    EXPECT_TRUE(me->Seed->Items.at(wheat)->StuffRef);
}

TEST_F(StorageTest, StoragesDoNotListItemsWhoseCountIsZero) {
    // Sends the same count to four storages and returns how many entries they hold together. The
    // changes name no item, so each of them concerns item 0.
    auto itemsAfter = [&](int count) {
        std::string newCount = "'NewItemCount':" + std::to_string(count);
        ChangeFurnitureCount(me, MakeRecord<FurnitureItemChangeCount>(newCount));
        ChangeArtifactCount(me, MakeRecord<ArtifactItemChangeCount>(newCount));
        ChangeSpecialtyCount(me, MakeRecord<SpecialtyItemChangeCount>(newCount));
        ChangeClothBagItemCount(me, MakeRecord<ClothBagChangeItemCount>(newCount));
        return me->Furniture->Items.size() + me->Artifact->Items.size() + me->Specialty->Items.size() +
               Count(me->ClothBagList[0]->ItemList);
    };
    me->ClothBagList = MakeRecords<ClothBag>({""});
    EXPECT_EQ(itemsAfter(0), 0u);
    EXPECT_EQ(itemsAfter(2), 4u);
    // The entries from the previous call are updated in place; adding new ones would give 8.
    EXPECT_EQ(itemsAfter(3), 4u);
    // The artifact storage and the clothes bag hold 3 each.
    EXPECT_EQ(me->Artifact->GetCount(0) + me->GetEquipmentCountInClothBag(0), 6);
    EXPECT_EQ(itemsAfter(0), 0u);
    EXPECT_EQ(me->Artifact->ChangedAt.Get(), LocalClock::Now());
    EXPECT_EQ(me->Specialty->ChangedAt.Get(), LocalClock::Now());
}

TEST_F(StorageTest, OnlyANewRandomBoxTicketIsNews) {
    auto newsAfter = [&](std::string change) {
        ChangeTicketCount(me, MakeRecord<TicketItemChangeCount>(change));
        return data.Local->GetTime(PlayerLocalData::Key::Timestamp_NewRandomTicket);
    };
    // Ticket 1 has another type, ticket 9 has no row and the first change of ticket 3 brings a
    // count of 0. None of them may set the time of the news.
    EXPECT_EQ(newsAfter("'TicketRef':1,'NewCount':1"), DateTime());
    EXPECT_EQ(newsAfter("'TicketRef':9,'NewCount':1"), DateTime());
    EXPECT_EQ(newsAfter("'TicketRef':3,'NewCount':0"), DateTime());
    EXPECT_EQ(newsAfter("'TicketRef':3,'NewCount':1"), noon);
    EXPECT_EQ(me->Ticket->FindItemByRefType(Blueprint::TicketType::RandomBox), 1);
}

TEST_F(StorageTest, MaterialsForNewLandAndNewLevelsCauseACheckOfTheSites) {
    // Must be a reference, since the assignment below resets the manager's own flag between the
    // two causes.
    auto& isDirty = TipIconManager::Instance().DirtySiteOpen;
    ChangeBarnCount(me, MakeRecord<BarnItemChangeCount>("'BarnItemRef':3,'NewItemCount':1"));
    EXPECT_FALSE(isDirty.Get());
    ChangeBarnCount(me, MakeRecord<BarnItemChangeCount>("'BarnItemRef':4,'NewItemCount':1"));
    EXPECT_TRUE(isDirty.Get());
    isDirty = false;
    auto& events = WorldEventManager::Instance();
    events.Awake();
    // The event is queued here and takes effect when the events are flushed.
    events.SendEvent(E_WORLD_EVENT::PLAYER_LEVEL_UP, {int16_t(2)});
    events.FlushEvents();
    EXPECT_TRUE(isDirty.Get());
}

TEST_F(StorageTest, MaterialsInDifferentStoragesAreNotAddedUpForAnOrder) {
    auto isEnough = [&](Texts items) { return IsEnoughOrder(me->Seed, me->Stuff, MakeRecords<MaterialItem>(items)); };
    // Wheat is looked for in the silo and planks in the barn. The last material names no item and
    // is passed over, although 9 of it are asked for.
    EXPECT_TRUE(isEnough({"'ItemRef':1,'Count':3", "'ItemRef':3,'Count':5", "'Count':9"}));
    // Now 3 wheat lie in each storage. An order for 5 still fails, because neither has enough
    // alone, though together they have 6.
    ChangeBarnCount(me, MakeRecord<BarnItemChangeCount>("'BarnItemRef':1,'NewItemCount':3"));
    EXPECT_FALSE(isEnough({"'ItemRef':3,'Count':1", "'ItemRef':1,'Count':5"}));
}

TEST_F(StorageTest, UsingTheLastSeedsOfACropDeservesAWarning) {
    SetRows<Blueprint::Crop>({"'ID':1", "'ID':2"});
    SetRows<Blueprint::Tree>({"'ID':1,'FruitID':2"});
    // Of 3 wheat, 2 are used and 1 is reserved, which leaves none. Without the reservation one
    // seed remains and there is no warning.
    EXPECT_TRUE(IsEmptyCropAfterSupply(wheat, 2, /*reservedCount=*/1));
    EXPECT_FALSE(IsEmptyCropAfterSupply(wheat, 2, /*reservedCount=*/0));
    // Using all 3 apples is fine because they are the fruit of tree 1, even though a crop row
    // exists for them.
    EXPECT_FALSE(IsEmptyCropAfterSupply(apple, 3, /*reservedCount=*/0));
    // Planks have no crop row, so the question doesn't arise.
    EXPECT_FALSE(IsEmptyCropAfterSupply(plank, 0, /*reservedCount=*/0));
    (data.Farms[1] = New<FarmData>())->SetCrop(wheat, noon);
    EXPECT_FALSE(IsEmptyCropAfterSupply(wheat, 3, /*reservedCount=*/0)) << "it is growing in one of the town's areas";
}
}
