/*
 * Builds the inside of a house, a shop or an aquarium from protocol records and checks what then
 * stands in the scene, on the indoor grid and among the sent requests. The entering helpers store
 * the record through the town's jobs, spawn the building's interior and load its grids, in that
 * order, so that furniture has cells to occupy. Furniture and interiors are held by singletons,
 * which is why leaving is tested as well: unloading has to clear pieces, cells and signs. Several
 * checks wait a frame first, because objects that were removed may still be counted until then.
 */
#include "built_town_test.h"
#include "characters/looks/equip_parts.h"
#include "core/resources/layer_def.h"
#include "engine/animation/clip_player.h"
#include "engine/physics/physics.h"
#include "engine/render/mesh_renderer.h"
#include "foundation/text/format.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/shop.h"
#include "state/avatar/character_appearence_data.h"
#include "state/town/aquarium_data.h"
#include "state/town/house_data.h"
#include "state/town/shop_data.h"
#include "world/action_points/trait_prop_action_point_lie.h"
#include "world/action_points/trait_prop_action_point_sit.h"
#include "world/interiors/aquarium_interior_controller.h"
#include "world/interiors/furniture_manager.h"
#include "world/interiors/house_interior_controller.h"
#include "world/interiors/indoor_aquarium.h"
#include "world/interiors/interior_manager.h"
#include "world/interiors/shop_display.h"
#include "world/interiors/shop_interior_controller.h"
#include "world/objects/identity.h"

namespace {
class InteriorTest : public BuiltTownTest {
protected:
    // Rows of the furniture tables. The number 4711 in the records below stands for a row that
    // doesn't exist.
    static constexpr int Bed = 80001, Table = 80002, Chair = 80003, Vase = 80008, Picture = 80010, Screen = 83001;
    // Ends with a comma, so that a caller can append the members of its own record directly.
    const std::string place = "'TownRef':1,'Pos':{},";
    FurnitureManager& furniture = FurnitureManager::Instance();

    // The grids are read from the spawned room, so the spawn has to come first. Room must be the
    // controller type that the building's interior really has, as the result is only cast to it.
    template<class Room> Ref<Room> Enter(Ref<BuildingData> building) {
        GoIndoors();
        auto room = InteriorManager::Instance().Spawn(building->Interior());
        auto floor = room->GetIndoorGridData(), edges = room->GetIndoorEdgeData();
        grids.LoadIndoor(floor.cells, floor.offset, edges.cells, edges.offset);
        return As<Room>(room);
    }
    // The decoration is applied after the grids are loaded, because its furniture marks cells
    // there.
    Ref<HouseInteriorController> EnterHouse(const std::string& members = "'InteriorPoint':0") {
        Jobs::SetHouseData(MakeRecord<Orvo::House>(place + "'HouseRef':101," + members));
        auto house = Enter<HouseInteriorController>(data.GetHouse());
        house->ApplyRoomDeco();
        return house;
    }
    // The items are the inside of the list, without brackets. The place is joined outside of the
    // format call, since its empty braces are no placeholder.
    Ref<ShopInteriorController> EnterShop(int row, const std::string& items) {
        Jobs::SetShopData(
            {MakeRecord<Orvo::Shop>(place + Format("'ShopNo':3,'ShopRef':{0},'ItemList':[{1}]", row, items))});
        // The test of the next display counts on these ten minutes.
        data.GetBuilding<ShopData>()->DpExpireAt = Now() + Minutes(10);
        return Enter<ShopInteriorController>(data.GetBuilding<ShopData>());
    }
    Ref<AquariumInteriorController> EnterAquarium(const std::string& members) {
        Jobs::SetAquariumData(MakeRecord<Orvo::Aquarium>(place + "'AquariumRef':801," + members));
        return Enter<AquariumInteriorController>(data.GetBuilding<AquariumData>());
    }

    // Position and height are set before the spawn, which places the piece by them. A height above
    // 0 lifts the piece off the floor, for example onto a table.
    Ref<FurnitureController> Put(int no, int row, GridPos pos, float height = 0) {
        auto piece = New<FurnitureData>();
        piece->Set({IdentifierType::Furniture, no}, row);
        piece->SetPos(pos, Blueprint::Direction::South);
        piece->PlaceHeight = height;
        return furniture.Spawn(piece);
    }
    // Counts what is noted on one cell, whereas Obstacles() counts the blocked cells of the whole
    // indoor grid.
    size_t RecordsAt(int x, int y) { return grids.GetPlaceGridByGridPos(x, y)->GridObjAttibute().size(); }
    int Obstacles() { return CountCellsWith(GridOccupants::PathObstacle, /*outdoor=*/false); }
    // Needs a room: it takes the first child of the group without asking whether there is one.
    Ptr<SceneObject> InRoom(const std::string& path) const { return scene.InteriorGroup->Children().at(0)->Find(path); }
    size_t Signs() const { return scene.FXGroup->Children().size(); } // in the room
};

// ---- the house

TEST_F(InteriorTest, TheHouseIsFurnishedExceptForThingsMissingInTheTables) {
    auto house = EnterHouse("'WallPaperList':[{'SlotNo':6,'FurnitureRef':81002}],"
                            "'PartitionList':[{'SlotNo':2,'FurnitureRef':83001}],"
                            "'DecoItemList':[{'ItemNo':1,'ItemRef':4711,'Pos':{}},"
                            "{'ItemNo':2,'ItemRef':80001,'Pos':{'X':1,'Y':-2},'Direction':'South'}]");
    // The one error is for item 4711. The bed comes after it in the list and still has to be
    // placed.
    EXPECT_EQ(TakeErrors().size(), 1u);
    RunFrames(1);
    auto covering = [&](const char* piece) { return InRoom(piece)->Get<Identity>()->refID; };
    EXPECT_EQ(covering("Indoor/front_wall/001"), 81002);
    EXPECT_EQ(covering("Indoor/floor/025"), 82001) << "the house's default floor";
    EXPECT_EQ(house->FindPartitionBySlot(2)->name, "FT_Screen");
    EXPECT_EQ(furniture.Ctrls.size(), 1u);
    // The bed covers the cells (1, -2) and (1, -1), so its object stands midway between them: z =
    // (-2 - 1) / 2 = -1.5.
    EXPECT_EQ(furniture.FindByRefID(Bed)->GetSceneObject()->position, (Vec3{1, 0, -1.5f}));
    EXPECT_TRUE(!grids.IsWalkable(false, 1, -2) && !grids.IsWalkable(false, 1, -1));
    // Both are the bed's cells; the partition adds none.
    EXPECT_EQ(Obstacles(), 2);

    // A furniture ref of 0 takes the chosen paper off, and the wall falls back to its default.
    house->SetWallpaperBySlot(6, /*furnitureRef=*/0);
    EXPECT_EQ(covering("Indoor/front_wall/001"), 81001);
}

TEST_F(InteriorTest, ATouchAnywhereOnTheFloorHitsAPiece) {
    // The rays cover the floor in a raster of about 49 by 49 points, dense enough to find gaps
    // between neighbouring pieces.
    constexpr float BesideTheEdge = 2.4f, Step = 0.1f;
    EnterHouse()->ReleaseLinoleumWallpaper();
    const Vec3 eye{2, 9, 9};
    int missed = 0;
    for (float x = -BesideTheEdge; x <= BesideTheEdge; x += Step)
        for (float z = -BesideTheEdge; z <= BesideTheEdge; z += Step) {
            auto hit =
                Physics::Raycast({eye, Normalized(Vec3{x, 0, z} - eye)}, /*length=*/100, LayerDef::maskForGround);
            // A hit on something without an Identity counts as missed too, because it doesn't tell
            // which piece was touched.
            missed += !hit || !hit->collider->object->Get<Identity>();
        }
    EXPECT_EQ(missed, 0);
}

TEST_F(InteriorTest, FurnitureOccupiesCellsOnlyWithANumberAndOnlyWhereItStands) {
    EnterHouse();
    // Number 0 means that the piece has no number yet: it is shown, but leaves no trace on the
    // grid.
    auto chair = Put(0, Chair, {1, 1});
    RunFrames(1);
    EXPECT_EQ(RecordsAt(1, 1) + Obstacles(), 0u);

    // The chair that is already standing there takes over the number instead of getting a twin,
    // and from now on it occupies its cell.
    EXPECT_EQ(Put(5, Chair, {1, 1}), chair);
    EXPECT_EQ(furniture.Ctrls.size(), 1u);
    EXPECT_TRUE(RecordsAt(1, 1) > 0 && Obstacles() == 1);

    // The old cell has to be released with the move, or the obstacle count would become 2.
    chair->Relocate({-1, 1}, Blueprint::Direction::East);
    EXPECT_TRUE(RecordsAt(1, 1) == 0 && RecordsAt(-1, 1) > 0 && Obstacles() == 1);

    // The same number comes again with another place. Whichever cell the chair then holds,
    // unloading must leave both of them empty.
    Put(5, Chair, {2, 2}); // reported twice
    furniture.UnloadIndoor();
    RunFrames(1);
    EXPECT_EQ(RecordsAt(-1, 1) + RecordsAt(2, 2) + Obstacles(), 0u);
    EXPECT_TRUE(scene.IndoorPropGroup->Children().empty());
}

TEST_F(InteriorTest, ATableKnowsWhatStandsOnItAndOnlyFurnitureOnTheFloorCanBeUsed) {
    using Pieces = std::vector<Ref<FurnitureController>>;
    EnterHouse();
    auto table = Put(1, Table, {0, -2});
    // The table stands at (0, -2) and reaches over this cell too, so the chair counts as standing
    // on it.
    auto chairOnTable = Put(2, Chair, {1, -2}, 0.5f);
    auto chair = Put(3, Chair, {0, 1});
    auto bed = Put(4, Bed, {-2, 0});
    Put(5, Picture, {0, -2}, 1.5f);
    Put(6, Vase, {0, 1}, 1);

    // The picture shares the table's cell at height 1.5 but isn't listed, and neither is the vase
    // above the other chair.
    EXPECT_EQ(table->FindLoadedCtrls(), Pieces{chairOnTable});
    EXPECT_EQ(chair->FindLoadedCtrls(), Pieces());
    // The chair on the table is left out, though it has the same trait.
    EXPECT_EQ(furniture.FindWith<TraitPropActionPointSit>(), Pieces{chair});
    EXPECT_EQ(furniture.FindWith<TraitPropActionPointLie>(), Pieces{bed});

    // A partition belongs to the room, so it stays visible when the furniture is hidden.
    auto screen = Put(7, Screen, {2, 2});
    furniture.HideAllFurniture();
    EXPECT_TRUE(screen->GetSceneObject()->Active() && !bed->GetSceneObject()->Active());
}

// ---- shops

TEST_F(InteriorTest, TheFurnitureShopShowsEachKindOfGoodsAndItsBuyers) {
    // The picture in slot 3 comes after slot 99 and the unknown item 4711, so it is shown only if
    // neither of them stops the loading.
    auto shop =
        EnterShop(601, "{'SlotNo':1,'ItemRef':80003},{'SlotNo':5,'ItemRef':81002},{'SlotNo':7,'ItemRef':80009},"
                       "{'SlotNo':99,'ItemRef':80003},{'SlotNo':2,'ItemRef':4711},{'SlotNo':3,'ItemRef':80010}");
    auto display = InRoom("SocketDisplay/1/FT_Chair")->Get<ShopDisplay>();
    EXPECT_TRUE(display->slotNo == 1 && display->refId == Chair && display->storageType == StorageType::Furniture);
    // Wallpaper has no model of its own to show; the socket's frame gets its material.
    EXPECT_EQ(InRoom("SocketDisplay/5/Frame")->Get<MeshRenderer>()->materials.at(0)->name, "FT_DaisyPaper_Goods");
    EXPECT_TRUE(InRoom("SocketDisplay/7/FT_Rug_Goods"));
    EXPECT_TRUE(InRoom("SocketDisplay/3/FT_Picture_dp/DRT/Wall")) << "it would hang in the air";

    // Slot 1 is refreshed twice. Its second refresh must replace the sign and not add one, so two
    // slots give two signs.
    for (int slotNo : {1, 5, 1}) {
        auto buyer = MakeRecord<Orvo::AvatarBaseInfo>("'AvatarID':77");
        // The state is changed before the refresh, which builds the display from it.
        data.GetBuilding<ShopData>()->SetShopDpItemState(slotNo, Orvo::ShopItemState::SoldOut, buyer);
        shop->ChageDisplayItem(slotNo);
    }
    RunFrames(1);
    EXPECT_EQ(InRoom("SocketDisplay/1")->Children().size(), 1u);
    EXPECT_EQ(InRoom("SocketDisplay/1/SoldOutA01")->Get<ShopDisplay>()->BuyerId(), 77);
    EXPECT_FALSE(InRoom("SocketDisplay/5/Frame")->Active());
    EXPECT_EQ(Signs(), 2u);

    InteriorManager::Instance().UnloadIndoor();
    RunFrames(1);
    EXPECT_EQ(Signs() + scene.InteriorGroup->Children().size(), 0u);
}

TEST_F(InteriorTest, AMannequinWearsItsPieceUntilThatIsSold) {
    // Set before the shop is entered, because the mannequins are dressed on entering.
    me->Appearence->Gender = Blueprint::Gender::Male;
    auto shop = EnterShop(501, "{'SlotNo':101,'ItemRef':10310},{'SlotNo':102,'ItemRef':10400},"
                               "{'SlotNo':103,'ItemRef':10500}");
    auto dress = InRoom("SocketDisplay/101/Character"), hat = InRoom("SocketDisplay/102/Character");
    EXPECT_EQ(dress->Get<EquipParts>()->templateCloth->root.name, "W_ApronDress");
    EXPECT_EQ(dress->Get<EquipParts>()->templateFace->root.name, "Face_Cheerful");
    EXPECT_EQ(hat->Get<EquipParts>()->templateCloth->root.name, "M_Dungarees") << "chosen by the player's gender";
    auto rucksack = InRoom("SocketDisplay/103/Acc_Rucksack");
    EXPECT_TRUE(rucksack->Get<ShopDisplay>());
    Run(1.2f);
    EXPECT_FLOAT_EQ(rucksack->Up().y, 1) << "it turns upright";
    Vec3 besideStand = rucksack->Get<Renderer>()->WorldBounds().Center() - rucksack->Parent()->WorldPosition();
    EXPECT_LT(std::hypot(besideStand.x, besideStand.z), 0.05f) << "it would circle around its stand";

    // Sold without a known buyer. The mannequin stays, but it loses both its clothes and the
    // component that offers them for sale.
    data.GetBuilding<ShopData>()->SetShopDpItemState(101, Orvo::ShopItemState::SoldOut, nullptr);
    shop->ChageDisplayItem(101);
    EXPECT_FALSE(dress->Get<EquipParts>()->templateCloth || dress->Get<ShopDisplay>());
}

TEST_F(InteriorTest, AShopRequestsItsNextDisplayOnceWhenItIsDue) {
    // Entering has already loaded the goods. Loading them again must not lead to a second request.
    EnterShop(601, "")->LoadDisplayItems();
    AdvanceTime(Minutes(9));
    EXPECT_EQ(sent, Texts());
    AdvanceTime(Minutes(1));
    EXPECT_EQ(sent, Texts{"Orvo.ShopItemUpdateReq {ShopNo: 3}"});
}

// ---- the aquarium

TEST_F(InteriorTest, VisitorsCarryExactlyTheCoinsThatTheFishHaveEarned) {
    for (int id : {9001, 9002, 9003}) AddRow<Blueprint::Npc>(id, "'DefaultAgentState':'AquariumVisitor_Inactive'");
    auto room = EnterAquarium("'FishRewardInfo':{'RemainFishReward':35}");
    auto& visitors = room->lData->VisitorList;
    // Checks the visitors from entering first and then each new group. The sum stays 35 only if a
    // spawn replaces the old group and shares out the whole reward.
    for (int visit = 0; visit < 20; ++visit) {
        int carried = 0;
        for (auto& visitor : visitors) carried += visitor->Coin;
        EXPECT_EQ(carried, 35);
        EXPECT_TRUE(visitors.size() == 1 || (visitors.size() == 2 && visitors[0]->NpcRef != visitors[1]->NpcRef));
        room->SpawnVisitors();
    }
    // Nine coins are too few for even one visitor, and the old ones have to go as well.
    room->lData->FishRewardInfo->RemainFishReward = 9;
    room->SpawnVisitors();
    EXPECT_TRUE(visitors.empty());
}

TEST_F(InteriorTest, AVisitorCanFeedATankUntilItsFeedingHasEnded) {
    using enum Blueprint::FishHabitat;
    BecomeVisitor();
    auto room = EnterAquarium("'FishList':[{'FishRef':15000,'Habitat':'River'}]");
    auto river = room->GetIndoorAquarium()->CurrentTank(River);
    EXPECT_TRUE(river->feedObj->Active());
    EXPECT_FALSE(room->GetIndoorAquarium()->CurrentTank(Sea)->feedObj->Active()) << "it has no fish";

    room->lData->RiverFishTank = MakeRecord<Orvo::FishTank>("'HelperInfo':{'AvatarID':77}");
    river->feedAnim->Play();
    // The helper's sign appears at once, but the feeding object stays until the animation is over:
    // it is still there after one second and gone after two.
    room->SpawnHelper(River);
    Run(1);
    EXPECT_TRUE(river->feedObj->Active() && Signs() == 1);
    Run(1);
    EXPECT_FALSE(river->feedObj->Active());

    // Choosing one tank's view has to switch the other one off.
    room->ActiveCamera(Sea);
    EXPECT_TRUE(InRoom("Views/Sea1")->Active() && !InRoom("Views/River1")->Active());
    InteriorManager::Instance().UnloadIndoor();
    RunFrames(1);
    EXPECT_EQ(Signs(), 0u);
}
}
