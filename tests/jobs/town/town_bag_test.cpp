/*
 * Feeds town bags, written as JSON-like text, to Jobs::SetDataFromTownBag and checks which town
 * models appear in data. LoadTables supplies the table rows that the bag's references point to,
 * Arrive replaces the current town with the one from a bag, and Held and Counted condense the
 * result into values that are easy to compare. The rows have to be there before Arrive, because an
 * object whose row is missing is logged and dropped. Later tests read the same models through the
 * timers, prices and catalogue, or let DataHelper::GetNpcTown fill the bag from a preset first.
 */
#include "core/game/world_scene_data.h"
#include "foundation/text/format.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/craft.h"
#include "protocol/dweller.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/outfit.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_helper.h"
#include "state/orders/raft_data.h"
#include "state/production/facility_data.h"
#include "state/production/factory_data.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/production/specialty_maker_data.h"
#include "state/production/tree_data.h"
#include "state/production/wildlife_data.h"
#include "state/social/chat_data.h"
#include "state/town/aquarium_data.h"
#include "state/town/field_object_data.h"
#include "state/town/house_data.h"
#include "state/town/name_plate_data.h"
#include "state/town/npc_town.h"
#include "state/town/prop_manage_data.h"
#include "state/town/resident_data.h"
#include "state/town/shop_data.h"
#include "state/town/site_data.h"
#include "state/town/town_flower_data.h"
#include "state/town_test.h"
#include <regex>

namespace TownBagTests {
using enum IdentifierType;
using Sizes = std::map<std::string, size_t>;

// One of everything. Each row has the ID 5. The timers differ in their minutes.
const std::string fullBag = std::regex_replace(R"(
    'Resident':{'AvatarId':42,'LevelPoint':7}, 'TownName':'Home', 'TownRefList':[1,2], 'SiteList':[8],
    'House':{'HouseRef':5,@,'InteriorPoint':30,'LinoleumList':[{'SlotNo':1,'FurnitureRef':9}]},
    'ShopList':[{'ShopNo':1,'ShopRef':5,@,'ItemExpireAt':'2026-01-02 12:01:00'}],
    'WareHouseList':[{'WareHouseNo':1,'WareHouseRef':5,@}],
    'SlotBuildingList':[{'SlotBuildingNo':1,'SlotBuildingRef':5,'State':'Normal'}],
    'Aquarium':{'AquariumRef':5,@,'FishTankList':[{'Habitat':'Sea'}],'FishList':[{'FishNo':1}]},
    'BeautyShop':{'BeautyShopRef':5,@}, 'Laboratory':{'LaboratoryRef':5,@},
    'CraftShop':{'CraftShopRef':5,@,'BuildAt':'2026-01-02 12:30:00'},
    'FarmList':[{'FarmNo':1,'FarmRef':5,@,'CropRef':5,'GrowAt':'2026-01-02 12:02:00','HelperInfo':{'AvatarID':43}}],
    'RanchList':[{'RanchNo':1,'RanchRef':5,@,'State':'Normal',
        'LivestockList':[{'LivestockNo':3,'LivestockRef':5,'RanchNo':1,'ProduceAt':'2026-01-02 12:03:00'}]}],
    'FactorySkinList':[{'SkinRef':5,'Apply':true}],
    'FactoryList':[{'FactoryNo':1,'FactoryRef':5,@,'Capacity':3,'ProductList':[{'FinishAt':'2026-01-02 12:04:00'}]}],
    'SpecialtyMakerList':[{'SpecialtyMakerNo':1,'SpecialtyRef':5,@,'FinishAt':'2026-01-02 12:05:00'}],
    'FieldDecoList':[{'FieldDecoNo':1,'ArtifactRef':5,@}],
    'TreeList':[{'TreeNo':1,'TreeRef':5,@,'FruitAt':'2026-01-02 12:06:00'}],
    'FacilityList':[{'FacilityNo':1,'FacilityRef':5,@,'MaterialCount2':4}],
    'NamePlateList':[{'NamePlateNo':1,'ArtifactRef':5,@,'Text':'Hello'}],
    'LetterList':[{'LetterNo':1,@}], 'PackageList':[{'PackageNo':1,@}], 'PosyList':[{'PosyNo':1,@}],
    'FriendGiftList':[{'FriendGiftNo':1,@}],
    'ShellfishList':[{'ShellfishNo':1,'CreatedAt':'2026-01-02 12:07:00'}],
    'AnimalList':[{'AnimalNo':1,'AnimalRef':5,'CreatedAt':'2026-01-02 12:08:00'}],
    'FlowerInfo':{'FlowerSlotRef':1}, 'FlowerSlotList':[{'SlotNo':1,'GrowAt':'2026-01-02 12:09:00'}],
    'Raft':{'RaftState':'Playing'}, 'BoatList':[{'BoatRef':1}],
    'ArtifactMixerList':[{'ArtifactMixerNo':1,'FinishAt':'2026-01-02 12:10:00'}],
    'DwellerInfo':{'DwellerList':[{'DwellerGroupRef':1,'DwellerRef':5}]},
    'DwellerOrderList':[{'RewardAt':'2026-01-02 12:11:00'}])",
    std::regex("@"), "'TownRef':1,'Pos':{'X':3,'Y':4}");

class TownBagTest : public TownTest {
protected:
    // The fold expression calls SetRows once for each type in the pack, for tables where an ID
    // alone is enough.
    template<class... R> static void SetPlainRows() { (SetRows<R>({"'ID':5"}), ...); }
    static void LoadTables() {
        namespace B = Blueprint;
        SetPlainRows<B::WareHouse, B::Farm, B::Crop, B::Specialty, B::Artifact, B::Laboratory, B::CraftShop, B::Dweller,
            B::ArtifactMixer, B::Flower>();
        // ID and GroupID differ on purpose: the building is filed under {House, 50}, while its
        // room is found under row ID 5. The beauty shop below works the same way.
        SetRows<B::House>({"'ID':5,'GroupID':50,'BGM':'Cosy'"});
        SetRows<B::Shop>({"'ID':5,'ShopType':'FurnitureShop'"});
        // The bag sends no position for this building, so its place has to come from this row.
        SetRows<B::SlotBuilding>({"'ID':5,'TownID':1,'Position':{'X':3,'Y':4}"});
        // Two grades of one group. The catalogue test still expects one possible aquarium, not
        // two.
        SetRows<B::Aquarium>({"'ID':5,'GroupID':5,'Grade':1", "'ID':6,'GroupID':5,'Grade':2"});
        SetRows<B::BeautyShop>({"'ID':5,'GroupID':50"});
        // The limits allow one ranch from level 1 and a second from level 9. MaxLivestockQty is
        // also the step at which the price of livestock rises.
        SetRows<B::Ranch>({"'ID':5,'Type':'Milk','MaxLivestockQty':2,'LevLimit1':1,'LevLimit2':9"});
        SetRows<B::Livestock>({"'ID':5,'Type':'Milk','Price1':10,'Price2':20,'Price3':30"});
        // Both factories are allowed at level 1, but the second costs crystals, which keeps it out
        // of the count of new items.
        SetRows<B::Factory>({"'ID':5,'LevLimit1':1,'LevLimit2':1,'CrystalPrice2':9"});
        SetRows<B::FactorySkin>({"'ID':5,'Factory':5"});
        SetRows<B::Tree>({"'ID':5,'QuantityMax':3,'LevLimit':2"});
        SetRows<B::Facility>({"'ID':5,'MaxQty':3"});
        SetRows<B::Shellfish>({"'ID':1000"});
        SetRows<B::Animal>({"'ID':5,'LevLimit':8"});
        // Keyed by Lv instead of ID. A level between or above the rows uses the nearest lower one:
        // level 9 has no row and gets 9 plots from the row of level 5.
        SetRows<B::FarmQty>({"'Lv':1,'MaxQty':6", "'Lv':5,'MaxQty':9"}, &B::FarmQty::Lv);
    }
    // Can be called repeatedly in a test: the old town is unloaded first, so nothing from an
    // earlier bag is counted. The town must exist before the bag's lists are applied to it. A bag
    // without a resident, such as an empty one, creates none.
    void Arrive(Ref<Orvo::TownBag> bag, int64_t townID = myID) {
        data.UnloadTown(/*switchTown=*/false);
        data.NewTown(townID, 1, *bag);
        if (bag->Resident) data.NewResident(bag->Resident);
        Jobs::SetDataFromTownBag(*bag);
    }
    void ArriveInFullTown(int64_t townID = myID) {
        LoadTables();
        Arrive(MakeRecord<Orvo::TownBag>(fullBag), townID);
    }
    // Maps each kind of model to its number, so that one comparison covers the whole town. Town
    // and TownFlower may be null after unloading and then count as 0; the raft counts as 0 or 1.
    Sizes Held() const { // leaves out empty lists
        Sizes sizes = {{"Buildings", data.Buildings.size()}, {"Farms", data.Farms.size()},
            {"Ranches", data.Ranches.size()}, {"Livestocks", data.Livestocks.size()},
            {"Factories", data.Factories.size()}, {"Products", data.FactoryProducts.size()},
            {"Skins", data.FactorySkins.size()}, {"Makers", data.SpecialtyMakers.size()},
            {"Decos", data.FieldDecos.size()}, {"Trees", data.Trees.size()}, {"Facilities", data.Facilities.size()},
            {"Plates", data.NamePlates.size()}, {"Letters", data.Letters.size()}, {"Packages", data.Packages.size()},
            {"Posies", data.Posies.size()}, {"Gifts", data.FriendGifts.size()}, {"Shellfish", data.Shellfishes.size()},
            {"Animals", data.Animals.size()}, {"Flowers", data.TownFlower ? data.TownFlower->FlowerSlots.size() : 0},
            {"Raft", bool(data.Raft.Get())}, {"Boats", data.Boats.size()}, {"Mixers", data.ArtifactMixers.size()},
            {"Dwellers", data.Town ? data.Town->Dwellers.size() : 0}, {"Sites", data.Sites.size()},
            {"Boxes", data.TreasureBoxes.size()}, {"Slots", data.FieldSlots.size() + data.AnimalSlots.size()}};
        // Without the zeros, an expected value names only the kinds that exist, and an unloaded
        // town equals Sizes().
        std::erase_if(sizes, [](auto& entry) { return entry.second == 0; });
        return sizes;
    }
    // The row is taken from the first catalogue entry of the type, so RefreshDataList must have
    // run; at(0) throws on an empty list. Both counts are computed at the time of the call.
    std::string Counted(IdentifierType type) const { // "in the field/possible"
        int32_t row = data.PropInfo->GetPropDataList(type).at(0)->refId;
        return Format("{0}/{1}", PropManageData::InFieldCount(type, row), PropManageData::PossibleCount(type, row));
    }
};

TEST_F(TownBagTest, EveryListFillsItsModels) {
    SetRows<Blueprint::FactorySkill>({"'ID':1,'Factory':5"});
    // The skill belongs to the avatar and not to the bag. It is tied to the factory only through
    // row 5, and factory 1 is expected to find it there.
    me->FactorySkills = {
        New<FactorySkillData>(MakeRecord<Orvo::FactorySkill>("'SkillRef':1,'EndAt':'2026-01-03 00:00:00'"))};
    ArriveInFullTown();
    EXPECT_EQ(TakeLog(), Texts());
    // Held knows 26 kinds. Sites, Boxes and Slots are missing here, which leaves 23.
    EXPECT_EQ(Held().size(), 23u) << "all except those that the scene creates";
    // House, shop, warehouse, slot building, aquarium, beauty shop, laboratory and craft shop
    // share one map, keyed by kind and number.
    ASSERT_EQ(data.Buildings.size(), 8u);
    for (auto& [id, building] : data.Buildings) {
        EXPECT_EQ(building->BuildingId, id);
        EXPECT_EQ(building->LocalGridPos, GridPos(3, 4)) << id.ToString();
        EXPECT_EQ(building->BuildState, BuildingBuildState::FIRSTPLACE) << id.ToString();
    }
    // Must be the same object as in the map, not a copy, and is filed under GroupID 50.
    EXPECT_EQ(data.MyHouse, At(data.Buildings, {House, 50}));
    EXPECT_EQ(data.MyHouse->BGM, "Cosy");
    EXPECT_EQ(data.MyHouse->InteriorPoint, 30);
    EXPECT_EQ(me->HouseInteriorRef, 5);
    // Three stages of building: the craft shop has a BuildAt of 12:30 and is still under
    // construction, the laboratory has no BuildAt and only waits to be completed, and the slot
    // building was sent as 'Normal'.
    EXPECT_TRUE(data.GetBuilding<CraftShopData>()->IsWaitForBuild());
    EXPECT_TRUE(data.GetBuilding<LaboratoryData>()->IsWaitForBuildComplete());
    EXPECT_FALSE(data.GetBuilding<SlotBuildingData>()->IsWaitForBuildComplete());
    // Livestock is identified by its ranch and its own number together, so number 3 exists in
    // ranch 1 but not in ranch 2.
    EXPECT_TRUE(data.Ranches.at(1)->HasLivestock(3) && data.GetLivestock(1, 3) && !data.GetLivestock(2, 3));
    EXPECT_EQ(data.Factories.at(1)->ActiveSkinRef->ID, 5);
    EXPECT_TRUE(data.Factories.at(1)->GetActiveSkill(1));
    EXPECT_EQ(data.Factories.at(1)->Capacity, 3);
    EXPECT_EQ(data.BoatUpdatedAt.Get(), LocalClock::Now());
    for (GridPos pos : {data.Farms.at(1)->GridPos, data.Ranches.at(1)->GridPos, data.Factories.at(1)->GridPos,
             data.SpecialtyMakers.at(1)->GridPos, data.FieldDecos.at(1)->GridPos, data.Trees.at(1)->GridPos,
             data.Facilities.at(1)->GridPos, data.NamePlates.at(1)->GridPos, data.Letters.at(1)->GridPos,
             data.Packages.at(1)->GridPos, data.Posies.at(1)->GridPos, data.FriendGifts.at(1)->GridPos})
        EXPECT_EQ(pos, GridPos(3, 4));
    EXPECT_EQ(data.Facilities.at(1)->Material2Qty, 4);
    EXPECT_EQ(data.NamePlates.at(1)->NamePlateDesc, "Hello");
    // The state is not taken over as sent: the bag says 'Playing'.
    EXPECT_EQ(data.Raft.Get()->RaftState, RaftState::Anchored);
    // Comes from the HelperInfo of the farm, which names the avatar that helped.
    EXPECT_EQ(data.GetFarmHelpedCount(otherID), 1);
}

TEST_F(TownBagTest, ARoomIsFoundByItsIdAndKind) {
    ArriveInFullTown();
    EXPECT_EQ(data.GetInterior<HouseInteriorData>({HouseInterior, 5})->LinoleumList.size(), 1u);
    // All rooms here have the ID 5, so only the kind tells them apart. Asking for a room as the
    // wrong type gives null.
    EXPECT_FALSE(data.GetInterior<ShopInteriorData>({HouseInterior, 5}));
    // A shop's room points back to its building by ShopNo 1, whereas the beauty shop's below uses
    // GroupID 50.
    EXPECT_EQ(data.GetInterior<ShopInteriorData>({ShopInterior, 5})->BuildingId, InstanceID(Shop, 1));
    EXPECT_EQ(
        data.GetInterior<BeautyShopInteriorData>({BeautyShopInterior, 5})->BuildingId, InstanceID(BeautyShop, 50));
    EXPECT_TRUE(data.GetInterior<CraftShopInteriorData>({CraftShopInterior, 5}));
    auto aquarium = data.GetInterior<AquariumInteriorData>({AquariumInterior, 5});
    // The only tank sent has the habitat 'Sea', so the river tank stays null.
    EXPECT_TRUE(aquarium->SeaFishTank && !aquarium->RiverFishTank && aquarium->FishList.size() == 1);

    EXPECT_FALSE(data.IsInHome());
    // Owning a loaded house is not enough; the scene must currently show its room.
    data.SceneInfo->InteriorID = {HouseInterior, 5};
    EXPECT_TRUE(data.IsInHome());
}

TEST_F(TownBagTest, TheTownReportsWhenTheLastTimerOfEachKindEnds) {
    // Collects the end of each timer as minutes after noon and skips the default DateTime, which
    // means that no such timer exists. The last three queries ask for things the bag lacks (a
    // cloth shop, animal 6, egg livestock), so a wrong match would add an extra number.
    auto minutes = [this] {
        std::vector<double> all;
        for (DateTime last : {data.GetFurnitureShopItemsExpireAt(), data.GetLastCropGrowAt(),
                 data.GetLastLivestockProductAt(Blueprint::RanchType::Milk), data.GetLastFactoryProductAt(),
                 data.GetLastSpecialtyMakerAt(), data.GetLastTreeFruitAt(), data.GetLastShellfishCreateAt(),
                 data.GetLastWildAnimalAt(5), data.GetLastTownFlowerAt(), data.GetLastArtifactMixerAt(),
                 data.GetLastDwellerOrderAt(), data.GetClothShopItemsExpireAt(), data.GetLastWildAnimalAt(6),
                 data.GetLastLivestockProductAt(Blueprint::RanchType::Egg)})
            if (last != DateTime()) all.push_back((last - noon).Minutes());
        return all;
    };
    EXPECT_TRUE(minutes().empty());
    ArriveInFullTown();
    // This crop is ready at 12:01, before the 12:02 of farm 1. The second value must stay 2, which
    // shows that the latest time counts and not the one added last.
    Jobs::SetFarmData(MakeRecords<Orvo::Farm>({"'FarmNo':2,'FarmRef':5,'Pos':{},'GrowAt':'2026-01-02 12:01:00'"}));
    EXPECT_EQ(minutes(), (std::vector<double>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}));
}

TEST_F(TownBagTest, LeavingTheTownRemovesAllItsData) {
    ArriveInFullTown();
    // Indexing creates empty entries for the kinds that no bag fills, so that their removal is
    // tested too.
    data.Sites[1];
    data.TreasureBoxes[1];
    data.FieldSlots[1];
    data.AnimalSlots[1];
    data.SceneInfo->InteriorID = {HouseInterior, 5};
    for (Ref<ChatData> chat : {Ref<ChatData>(data.TownChat), {data.GuildChat}, {data.GlobalChat}})
        chat->lastUpdatedAt = noon;
    data.TownLoadFinished = true;
    Sizes before = Held();
    // With switchTown set, the call must leave every count as it was.
    data.UnloadTown(/*switchTown=*/true);
    EXPECT_EQ(Held(), before) << "another area of the same town";

    data.UnloadTown(/*switchTown=*/false);
    EXPECT_EQ(Held(), Sizes());
    EXPECT_FALSE(data.Town || data.Resident || data.MyHouse || data.IsInMyTown() || data.TownLoadFinished);
    // The room ID set above has to be reset as well, or the player would still count as indoors.
    EXPECT_TRUE(data.IsOutdoor());
    // The town and guild chats forget when they were last updated; the global chat is not tied to
    // a town and keeps its time.
    EXPECT_EQ(data.TownChat->lastUpdatedAt, DateTime());
    EXPECT_EQ(data.GuildChat->lastUpdatedAt, DateTime());
    EXPECT_EQ(data.GlobalChat->lastUpdatedAt, noon);
    EXPECT_EQ(data.MyAvatar, me);
}

TEST_F(TownBagTest, AnotherPlayersHouseIsNotMine) {
    // The same bag under another town ID: the house is created, but neither MyHouse nor the
    // avatar's own house reference may follow it.
    ArriveInFullTown(otherID);
    EXPECT_TRUE(data.GetHouse());
    EXPECT_FALSE(data.MyHouse);
    EXPECT_EQ(me->HouseInteriorRef, 0);
}

TEST_F(TownBagTest, AnEmptyBagCreatesAnEmptyTown) {
    Arrive(New<Orvo::TownBag>());
    EXPECT_EQ(Held(), Sizes());
    EXPECT_EQ(TakeLog(), Texts());
    // Equals the 1 that Arrive passes to NewTown, as the empty bag lists no town rows.
    EXPECT_EQ(data.Town->TownRefID, 1);
    EXPECT_TRUE(data.Town->OpenedSiteIDs.empty() && data.Town->DwellerMissions.empty());
    EXPECT_FALSE(data.Town->HasNewDwellerOrderReward());
}

TEST_F(TownBagTest, AnObjectWithoutItsRowIsLoggedAndLeftOut) {
    // LoadTables has not run yet, so only the kinds that can do without a table row survive.
    Arrive(MakeRecord<Orvo::TownBag>(fullBag));
    EXPECT_EQ(Held(), (Sizes{{"Letters", 1}, {"Packages", 1}, {"Posies", 1}, {"Gifts", 1}, {"Flowers", 1}, {"Raft", 1},
                          {"Boats", 1}}));
    // Matches the 8 buildings plus 13 other objects with a missing row. Livestock and products add
    // no line of their own, since their ranch and factory are already gone.
    EXPECT_EQ(TakeLog().size(), 21u);

    LoadTables();
    // Tree 1 has an unknown row, tree 2 has no position, and tree 3 is sent twice. The farm and
    // the ranch are valid themselves, but what they hold refers to the unknown row 6.
    Arrive(MakeRecord<Orvo::TownBag>(
        R"('TownRefList':[9,2], 'TreeList':[{'TreeNo':1,'TreeRef':6,'Pos':{}}, {'TreeNo':2,'TreeRef':5},
        {'TreeNo':3,'TreeRef':5,'Pos':{'X':1}}, {'TreeNo':3,'TreeRef':5,'Pos':{'X':2}}],
        'FarmList':[{'FarmNo':1,'FarmRef':5,'Pos':{},'CropRef':6}],
        'RanchList':[{'RanchNo':1,'RanchRef':5,'Pos':{},'LivestockList':[{'LivestockRef':6}]}])"));
    // An unknown crop or animal costs only itself; its farm or ranch stays.
    EXPECT_EQ(Held(), (Sizes{{"Trees", 1}, {"Farms", 1}, {"Ranches", 1}}));
    EXPECT_EQ(data.Trees.at(3)->GridPos.gridX, 1) << "the first one with this number";
    EXPECT_EQ(data.Town->TownRefID, 2);
    // The order counts: farms and ranches are handled before trees, although the bag lists the
    // trees first. The repeated tree 3 is skipped without a message.
    EXPECT_EQ(TakeLog(), (Texts{"TownRef is null: 9", "CropRef is null: 6", "LivestockRef is null: 6",
                             "TreeRef is null: 6", "Tree has no position"}));
}

TEST_F(TownBagTest, AWildAnimalWaitsForItsTimeAndForTheOwnersLevel) {
    ArriveInFullTown();
    auto animal = data.Animals.at(1);
    // Exactly at CreatedAt the time condition is already met, so only the level still holds the
    // animal back: the resident has 7 points and the row's LevLimit is 8.
    ServerClock->Set(animal->CreatedAt);
    EXPECT_EQ(animal->State(), AnimalData::AnimalState::NotYet);
    data.Resident->ChangeLevelPoint(8);
    EXPECT_EQ(animal->State(), AnimalData::AnimalState::Normal);
    // One tick earlier the time condition fails again, although the level is now sufficient.
    ServerClock->Set(animal->CreatedAt - tick);
    EXPECT_EQ(animal->State(), AnimalData::AnimalState::NotYet);
}

TEST_F(TownBagTest, LivestockGetsMoreExpensiveWithEachFullRanch) {
    ArriveInFullTown();
    std::vector<int32_t> prices;
    // The bag brings one cow and a ranch has room for two. With 1 cow the price is 10, with 2 or 3
    // it is 20, and with 4 it is 30. Numbers from 10 up avoid the cow numbered 3.
    for (int16_t no = 10; no < 14; ++no) {
        prices.push_back(DataHelper::CalcCurrentLivestockPrice(Row<Blueprint::Livestock>(5)));
        auto cow = New<LivestockData>();
        cow->Set(no, 5, /*ranchNo=*/1, {});
        data.AddLivestock(cow);
    }
    EXPECT_EQ(prices, (std::vector{10, 20, 20, 30}));
    // Without a ranch the first price applies again, although the cows are still in data.
    data.Ranches.clear();
    EXPECT_EQ(DataHelper::CalcCurrentLivestockPrice(Row<Blueprint::Livestock>(5)), 10);
}

// ---- the catalogue
TEST_F(TownBagTest, TheCatalogueCountsPlacedItemsAndThoseThatTheLevelAllows) {
    ArriveInFullTown();
    // The dead tree must not count as placed, so trees stay at 1. The ranch below is still waiting
    // to be built and does count, which makes 2.
    Jobs::SetTreeData(MakeRecords<Orvo::Tree>({"'TreeNo':2,'TreeRef':5,'Pos':{},'State':'Dead'"}));
    Jobs::SetRanchAndLivestockData(
        MakeRecords<Orvo::Ranch>({"'RanchNo':2,'RanchRef':5,'Pos':{},'State':'WaitForBuild'"}));
    struct {
        IdentifierType type;
        // A count in the field may exceed the possible one: at level 1 the tree gives "1/0", as
        // its LevLimit is 2. Livestock stays at 2 possible, the capacity of a single ranch,
        // although two ranches are counted. A beauty shop and a decoration are in the bag, but
        // these kinds give "0/0".
        std::string atLevel1, atLevel9;
    } cases[] = {{Farm, "1/6", "1/9"}, {Tree, "1/0", "1/3"}, {Ranch, "2/1", "2/2"}, {Livestock, "1/2", "1/2"},
        {Factory, "1/2", "1/2"}, {Facility, "1/3", "1/3"}, {Aquarium, "1/1", "1/1"}, {Laboratory, "1/1", "1/1"},
        {CraftShop, "1/1", "1/1"}, {BeautyShop, "0/0", "0/0"}, {FieldDeco, "0/0", "0/0"}};
    for (int level : {1, 9}) {
        me->Level = level;
        data.PropInfo->RefreshDataList();
        for (auto& c : cases) EXPECT_EQ(Counted(c.type), level == 1 ? c.atLevel1 : c.atLevel9) << Name(c.type);
    }
    EXPECT_EQ(data.PropInfo->GetPropDataList(Tree).at(0)->sortKey, 20005);
    EXPECT_EQ(data.PropInfo->GetPropDataList(SpecialtyMaker).at(0)->sortKey, 15'000'000);

    // No refresh is needed after this: the count follows data directly. The level is still 9 from
    // the loop.
    data.Farms.clear();
    EXPECT_EQ(Counted(Farm), "0/9");
}

TEST_F(TownBagTest, ItemsAreNewIfTheyCostNoCrystalsAndAreNotInStorage) {
    ArriveInFullTown();
    me->Level = 1;
    auto catalogue = data.PropInfo;
    catalogue->RefreshDataList();
    // Possible minus placed: plots 6 - 1, cows 2 - 1, facilities 3 - 1. The second factory is
    // possible too, but costs crystals and is left out.
    EXPECT_EQ(catalogue->GetAllNewCount(), 5 + 1 + 2) << "plots, a cow, facilities";
    me->Facility->SetCount(5, 1);
    EXPECT_EQ(catalogue->GetNewCount(Facility), 1);
    // More in storage than could be placed must give 0 for facilities. A negative number would
    // lower the total below 6.
    me->Facility->SetCount(5, 9);
    EXPECT_EQ(catalogue->GetAllNewCount(), 5 + 1) << "a full store hides nothing else";

    data.Factories.clear();
    EXPECT_EQ(catalogue->GetNewCount(Factory), 2) << "the first one costs coins";
}

TEST_F(TownBagTest, TheCatalogueIsEmptyInAnotherPlayersTown) {
    ArriveInFullTown();
    me->Level = 1;
    // Fills the catalogue at home first, so that the second refresh has something to clear.
    data.PropInfo->RefreshDataList();
    Arrive(New<Orvo::TownBag>(), otherID);
    data.PropInfo->RefreshDataList();
    EXPECT_TRUE(data.PropInfo->GetPropDataList(Farm).empty());
}

// ---- the NPC's town
static Ref<CData::NpcTownData> PresetOf(const Texts& keys, int32_t rowID) {
    // Builds a preset with one collection for each key, in the given order, and one object in
    // each. Id and SubData are always 5, so the objects get the number 5; only the table row
    // varies. Doubled braces are literal ones in Format.
    auto preset = MakeRecord<CData::NpcTownData>("'Name':'Zodu'");
    preset->ObjectCollections = New<List<Ref<CData::TownObjectCollection>>>();
    for (auto& key : keys)
        preset->ObjectCollections.push_back(MakeRecord<CData::TownObjectCollection>(
            Format("'Key':'{0}','Objects':[{{'Id':5,'Ref':{1},'Pos':{{'X':3,'Y':4}},'SubData':5}}]", key, rowID)));
    return preset;
}

TEST_F(TownBagTest, APresetFurnishesTheNpcsTown) {
    LoadTables();
    ServerClock->Set(LocalClock::Now() - Days(2)); // the device's clock is ahead
    // Shows what a preset replaces: the sent name and letter survive, while the sent farm, which
    // has no row, gives way to the preset's farm without a message.
    auto bag = MakeRecord<Orvo::TownBag>("'TownName':'Sent','FarmList':[{'FarmNo':1}],'LetterList':[{'Pos':{}}]");
    // The order of the keys matters, because furnishings go into a house that is already there.
    // "Linoleum" comes too early and is dropped; "WallPaper" and "Partition" follow the house and
    // are kept. The unknown key "Castle" is ignored without a message.
    DataHelper::GetNpcTown(bag,
        *PresetOf({"Linoleum", "House", "HouseDeco", "WallPaper", "Partition", "Factory", "FieldDeco", "Facility",
                      "Tree", "Shop", "BeautyShop", "Aquarium", "Farm", "Site", "Ranch", "Livestock", "SlotBuilding",
                      "WareHouse", "SpecialtyMaker", "CraftShop", "Laboratory", "NamePlate", "Castle"},
            5));
    // Set after GetNpcTown and before Arrive, so the nickname and hair checked below are looked up
    // no earlier than on arrival.
    SetRows<Blueprint::Npc>({"'ID':2007,'Hair':11,'SkinColorID':2"});
    SetRows<Blueprint::L10N::Npc>({"'ID':2007,'ExtName':'Zodu the Kind'"});
    SetRows<Blueprint::Equipment>({"'ID':11,'Socket':'Hair'"});
    Arrive(bag, /*townID=*/-1);
    EXPECT_EQ(TakeLog(), Texts());
    EXPECT_EQ(Held(),
        (Sizes{{"Buildings", 8}, {"Farms", 1}, {"Ranches", 1}, {"Livestocks", 1}, {"Factories", 1}, {"Products", 1},
            {"Makers", 1}, {"Decos", 1}, {"Trees", 1}, {"Facilities", 1}, {"Plates", 1}, {"Letters", 1}}));
    EXPECT_EQ(bag->Relation, Orvo::TownRelation::NpcTown);
    EXPECT_EQ(data.Town->Name.Get(), "Sent");
    EXPECT_EQ(data.Town->OpenedSiteIDs[0], 5);
    EXPECT_EQ(data.Resident->Level, 60);
    EXPECT_EQ(data.Resident->Nickname, "Zodu the Kind");
    EXPECT_TRUE(data.Resident->Appearence->IsEquipped(11));

    auto room = data.GetHouse()->InteriorData;
    EXPECT_EQ(Text(*room->DecoList[0]->Pos), "{X: 3, Y: 4, Z: 5}");
    EXPECT_EQ(room->WallpaperList.size() + room->PartitionList.size(), 2u);
    EXPECT_TRUE(room->LinoleumList.empty()) << "it was listed before the house";
    // The next checks must hold although the two clocks differ by two days: fruit is ripe, while
    // factory and livestock are idle with nothing to collect.
    EXPECT_EQ(data.Trees.at(5)->State(), TreeData::TreeState::HasFruit);
    EXPECT_FALSE(data.Factories.at(5)->IsProcessing() || data.Factories.at(5)->HasCompleteProduct());
    EXPECT_FALSE(data.GetLivestock(5, 5)->IsHungry() || data.GetLivestock(5, 5)->HasProduct());
    EXPECT_EQ(data.GetBuilding<AquariumData>()->BuildingState, Orvo::AquariumState::Normal);
}

TEST_F(TownBagTest, UnknownObjectsOfAPresetAreLeftOut) {
    auto bag = MakeRecord<Orvo::TownBag>("'CraftShop':{'CraftShopRef':1}");
    // No Arrive here: the bag itself is inspected. Row 6 is unknown, so the shop and name plate
    // are logged and left out, while the sent craft shop keeps its row 1 and causes no message.
    DataHelper::GetNpcTown(bag, *PresetOf({"Shop", "CraftShop", "NamePlate"}, 6));
    EXPECT_TRUE(bag->ShopList.empty() && bag->NamePlateList.empty());
    EXPECT_EQ(bag->CraftShop->CraftShopRef, 1);
    EXPECT_EQ(TakeLog(), (Texts{"ShopRef is invalid. ShopRef:6", "ArtifactRef is invalid. ArtifactRef :6"}));
}
}
