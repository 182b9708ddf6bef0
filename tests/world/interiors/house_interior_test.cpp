/*
 * Checks how a house interior applies records of wallpaper, flooring and partitions to the pieces
 * of a room. A Set call gives the pieces their identity and material, fills slots without a usable
 * record from the defaults of the house, and then combines the pieces of a wall or floor into one
 * mesh, unless the current UI state is choosing coverings. Partitions also mark cells in the grid
 * system, so their test loads a grid first.
 */
#include "core/game/world_scene_data.h"
#include "engine/render/mesh_renderer.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "records.h"
#include "screen_test.h"
#include "ui/states/manager/ui_manager.h"
#include "world/grid/grid_system.h"
#include "world/interiors/house_interior.h"
#include "world/objects/identity.h"

namespace {
// Slots are numbered through the walls in the order of the walls attribute: Left has 1 and 2, so
// Front/001 is slot 3. The two partitions share a position and differ in their angle.
constexpr char SmallRoom[] = R"(
piece Slab
  .  @MeshFilter mesh=Fence  @MeshRenderer
Room  @HouseInterior walls=Left,Front floors=Floor partitions=Partitions
  Left  @MeshCombiner
    001  +Slab
    002  +Slab
  Front  @MeshCombiner
    001  +Slab
  Floor  @MeshCombiner
    001  +Slab
    002  +Slab
  Partitions
    001  0.4,0,1.1  angles=0,90,0
    002  0.4,0,1.1
)";

struct ChoosingCoverings : UIStateBase {
    ChoosingCoverings() : UIStateBase(UIState::PlaceIndoorSelect) {}
    bool IsChoosingCoverings() const override { return true; }
};

struct HouseInteriorTest : ScreenTest {
    // The room must be declared before interior, since members are initialized in this order and
    // the second is looked up in the first.
    Ptr<SceneObject> room = Instantiate(ParseTemplate(SmallRoom));
    Ptr<HouseInterior> interior = room->Get<HouseInterior>();

    HouseInteriorTest() { // the coverings have the names of built-in materials
        AddRow<Blueprint::House>(7, "'WallPaperID':1, 'LinoleumID':2");
        AddRow<Blueprint::Furniture>(1, "'Name':'Model'");
        AddRow<Blueprint::Furniture>(2, "'Name':'Cobbles'");
        AddRow<Blueprint::Furniture>(3, "'Name':'Grass'");
        AddRow<Blueprint::Furniture>(4, "'Name':'FT_Screen'");
        DataManager::Instance().GetWorldScene()->InteriorRefID = 7;
    }

    std::string Covering(const char* piece) const {
        auto identity = room->Find(piece)->Get<Identity>();
        return identity->ID().ToString() + " " + room->Find(piece)->Get<MeshRenderer>()->materials[0]->name;
    }
    GridOccupants OccupantsAt(int x, int y) const {
        return GridSystem::Instance().GetPlaceGridByGridPos(x, y)->Occupants();
    }
};
}

TEST_F(HouseInteriorTest, WallSlotsCountAcrossWallsAndUnknownPaperShowsTheDefault) {
    interior->SetWallpaper({});
    EXPECT_EQ(Covering("Front/001"), "WallPaper(3) Model");
    // Slot 1 comes twice, and the later record counts: furniture 99 has no row, so the default
    // returns. Slot 9 has no piece and must do no harm.
    interior->SetWallpaper(MakeRecords<Orvo::WallPaper>({"'SlotNo':1, 'FurnitureRef':3", "'SlotNo':3, 'FurnitureRef':3",
        "'SlotNo':1, 'FurnitureRef':99", "'SlotNo':9"}));
    EXPECT_EQ(Covering("Left/001"), "WallPaper(1) Model");
    EXPECT_EQ(Covering("Front/001"), "WallPaper(3) Grass");
    // The combined mesh has its own renderer, which must take over the new material, while the
    // separate pieces are switched off.
    EXPECT_EQ(room->Find("Front")->Get<MeshRenderer>()->materials[0]->name, "Grass") << "combined again";
    EXPECT_FALSE(room->Find("Front/001")->Active());
}

TEST_F(HouseInteriorTest, PiecesStaySeparateWhileThePlayerChoosesCoverings) {
    UIManager::Instance().ChangeState(New<ChoosingCoverings>());
    interior->SetWallpaper({});
    interior->SetLinoleum({});
    EXPECT_EQ(Covering("Floor/002"), "Linoleum(2) Cobbles");
    EXPECT_TRUE(room->Find("Left/001")->Active() && room->Find("Floor/001")->Active());
}

TEST_F(HouseInteriorTest, AFloorChangedWhileMovingFurnitureIsCombinedAgain) {
    // This state has the same UIState value as ChoosingCoverings but doesn't override
    // IsChoosingCoverings, so the pieces are combined.
    struct MovingFurniture : UIStateBase {
        MovingFurniture() : UIStateBase(UIState::PlaceIndoorSelect) {}
    };
    UIManager::Instance().ChangeState(New<MovingFurniture>());
    interior->SetLinoleum({});
    // The first call has already combined the floor and switched its pieces off, so this one must
    // build the mesh anew from hidden pieces.
    interior->SetLinoleum(
        MakeRecords<Orvo::Linoleum>({"'SlotNo':1, 'FurnitureRef':3", "'SlotNo':2, 'FurnitureRef':3"}));
    EXPECT_EQ(room->Find("Floor")->Get<MeshRenderer>()->materials[0]->name, "Grass");
    EXPECT_FALSE(room->Find("Floor/001")->Active());
}

TEST_F(HouseInteriorTest, PartitionsMarkTheEdgeThatTheyStandOn) {
    auto floor = New<CData::GridByteData>();
    floor->Initialize(3, 3);
    // Without an offset, the cells run from 0 to 2 in both directions.
    GridSystem::Instance().LoadIndoor(floor, {}, floor, {});
    interior->SetPartition(
        MakeRecords<Orvo::Partition>({"'SlotNo':1, 'FurnitureRef':4", "'SlotNo':2, 'FurnitureRef':4"}));
    // From the same position, the turned partition marks (1,2) with PartitionV and the other one
    // (1,1) with PartitionR.
    EXPECT_EQ(OccupantsAt(1, 2), GridOccupants::PartitionV);
    EXPECT_EQ(OccupantsAt(1, 1), GridOccupants::PartitionR);
    EXPECT_EQ(interior->FindPartitionBySlot(2)->Get<Identity>()->ID().ToString(), "Partition(2)");

    // A slot that is no longer in the records loses its partition and its mark on the grid. Slot 2
    // is set for the second time and must still have a single child, so the old model may not stay
    // beside the new one.
    interior->SetPartition(MakeRecords<Orvo::Partition>({"'SlotNo':2, 'FurnitureRef':4"}));
    EXPECT_FALSE(interior->FindPartitionBySlot(1));
    EXPECT_EQ(OccupantsAt(1, 2), GridOccupants::None);
    EXPECT_EQ(room->Find("Partitions/002")->Children().size(), 1u);
}
