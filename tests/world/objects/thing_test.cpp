// What all kinds of placed things have in common, tested with farm plots.
#include "built_town_test.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/render/renderer.h"
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "state/production/farm_data.h"
#include "world/objects/identity.h"
#include "world/production/farms/farm_manager.h"
#include "world/production/farms/farm_object.h"
#include "world/traits/trait_delay_loading.h"
#include <map>

namespace {
class ThingTest : public BuiltTownTest {
protected:
    // A plot is two cells wide and two deep. It reaches from its grid position towards smaller x
    // and y, so a plot at (-24, 30) also takes (-25, 29).
    static constexpr int Soil = 1009, CellsOfPlot = 4;
    FarmManager& farms = FarmManager::Instance();

    // Number 0 makes a placeholder, as the server hasn't numbered it yet. An unknown row can be
    // passed to provoke a failure.
    static Ref<FarmData> Plot(int no, GridPos pos, int row = Soil) {
        auto plot = New<FarmData>();
        plot->Set(no, row, MainMap);
        plot->GridPos = pos;
        plot->Direction = Blueprint::Direction::South;
        return plot;
    }
    bool IsTaken(int x, int y) { return grids.GetGrid(true, x, y)->TestOccupant(GridOccupants::Farm); }
};

TEST_F(ThingTest, APlaceholderOccupiesCellsOnlyOnceTheServerHasGivenItANumber) {
    auto placeholder = farms.Show(Plot(0, {-30, 30}));
    EXPECT_TRUE(placeholder->GetSceneObject()->Active());
    EXPECT_EQ(CountCellsWith(GridOccupants::Farm), 0);

    // The numbered plot must take over the placeholder's controller, with its new position and ID,
    // instead of adding a second one beside it.
    EXPECT_EQ(farms.Show(Plot(7, {-24, 30})), placeholder);
    EXPECT_EQ(farms.Ctrls.Count(), 1);
    EXPECT_EQ(farms.Find(InstanceID{IdentifierType::Farm, 7}), placeholder);
    EXPECT_FALSE(farms.Find(InstanceID{IdentifierType::Tree, 7}));
    EXPECT_EQ(placeholder->Object->identity()->ID().No, 7);
    EXPECT_EQ(placeholder->Placement.OriginPos, GridPos(-24, 30));
    EXPECT_TRUE(IsTaken(-24, 30) && IsTaken(-25, 29));
    EXPECT_EQ(CountCellsWith(GridOccupants::Farm), CellsOfPlot);
}

TEST_F(ThingTest, ItStandsInTheMiddleOfItsCellsAndFloatsWhileItIsDragged) {
    auto plot = farms.Show(Plot(1, {54, 24})); // on the terrace
    // The middle of the four cells lies half a cell before (54, 24) on both axes, and the terrace
    // is at height 2.
    EXPECT_LT(Length(plot->GetSceneObject()->position - Vec3{53.5f, 2, 23.5f}), 0.01f);

    // While it is dragged, the thing follows the exact place without snapping to cells and floats
    // 0.5 above the ground, at 2.5.
    plot->Placement.SetPlacePos({50.2f, 20});
    plot->UpdatePhysics(/*floatingInPlaceMode=*/true);
    EXPECT_LT(Length(plot->GetSceneObject()->position - Vec3{50.2f, 2.5f, 20}), 0.01f);
}

TEST_F(ThingTest, ThingsAddedOrMovedWhileThePlayerIsIndoorsAreThereAfterwards) {
    auto moved = Plot(1, {-30, 30});
    farms.Show(moved);
    GoIndoors();
    // The controller was given this same data object, so Move has to compare with what it had
    // placed, not with the data. Indoors it must neither load the plot nor take cells.
    moved->GridPos = {-24, 30};
    EXPECT_FALSE(farms.Move(moved)->Loaded);
    EXPECT_FALSE(farms.Show(Plot(2, {-20, 30}))->Loaded);
    EXPECT_EQ(CountCellsWith(GridOccupants::Farm), 0);

    GoOutdoors();
    RunFrames(1);
    EXPECT_TRUE(IsTaken(-24, 30) && IsTaken(-20, 30));
    for (auto& [no, plot] : farms.Ctrls) EXPECT_TRUE(plot->Object->IsLoaded()) << no;
}

TEST_F(ThingTest, AThingMovedToAnotherAreaLeavesNothingBehind) {
    auto leaving = Plot(1, {-30, 30});
    leaving->SetHelper(MakeRecord<Orvo::AvatarBaseInfo>("'AvatarID':7"));
    auto plot = farms.Show(leaving);
    EXPECT_EQ(MarkNames(), Texts{"ICON_3D_Profile"});
    // Asking twice must not create a second sign that would survive the removal below.
    plot->MovingPropSign(true);
    plot->MovingPropSign(true);
    RunFrames(1);
    ASSERT_TRUE(Scene::Find("Moving Sign"));

    // Another area's number makes Move remove the plot and return nothing. The helper's mark, the
    // sign and the cells must go with it, while the model is kept in the pool for reuse.
    leaving->TownRefID = 2;
    EXPECT_FALSE(farms.Move(leaving));
    RunFrames(1);
    EXPECT_EQ(MarkNames(), Texts());
    EXPECT_EQ(CountCellsWith(GridOccupants::Farm), 0);
    EXPECT_TRUE(scene.OutdoorPropGroup->Children().empty());
    EXPECT_FALSE(Scene::Find("Moving Sign"));
    EXPECT_TRUE(ResourceHelper::ContainsInPool(E_POOL_TYPE::Farm, Soil));
}

TEST_F(ThingTest, AModelThatLoadsLateIsDrawnOnTopAndReturnsToItsNormalLayer) {
    auto plot = farms.Show(Plot(1, {-30, 30}));
    // The mode is set before the model exists, so it has to be remembered and applied when the
    // model arrives.
    plot->SetOverlayRenderMode(true);
    RunFrames(1);
    auto drawn = plot->Object->Model()->Find("off");
    EXPECT_EQ(drawn->layer, LayerDef::overlay);
    farms.Despawn(1);
    // The pool may hand this model to another plot, which would otherwise be drawn on top as well.
    EXPECT_NE(drawn->layer, LayerDef::overlay);
}

TEST_F(ThingTest, AFaultyThingIsLoggedAndDoesNotBlockOthers) {
    constexpr int noSuchRow = 4711;
    // Plot 1 lies outside the map and plot 2 has an unknown row. The map is walked in the order of
    // its keys, so their errors come in this order, and plot 3 must still be shown.
    farms.ShowAll(std::map<int, Ref<FarmData>>{
        {1, Plot(1, {500, 30})}, {2, Plot(2, {-30, 30}, noSuchRow)}, {3, Plot(3, {-24, 30})}});

    auto errors = TakeErrors();
    ASSERT_EQ(errors.size(), 2u) << testing::PrintToString(errors);
    EXPECT_NE(errors[0].find("Farm(1) is outside the map"), std::string::npos);
    EXPECT_NE(errors[1].find("Farm(2)"), std::string::npos);
    EXPECT_EQ(farms.Ctrls.Count(), 1);
    EXPECT_EQ(CountCellsWith(GridOccupants::Farm), CellsOfPlot);
}

TEST_F(ThingTest, AHolderWithAProxyLoadsItsModelLaterUnlessItIsFreed) {
    ResourceManager::Instance().Activate();
    auto newHolder = [] {
        auto holder =
            Instantiate(ParseTemplate("Holder @TraitDelayLoading @ModelHolder\n  default"))->Get<ModelHolder>();
        holder->SetResourceInfo({.kind = ModelKinds::farm, .name = "Soil", .id = Soil});
        return holder;
    };
    // Three holders cover the three ways out of the queue: one is loaded on demand before its
    // turn, one waits for it, and one is freed first and must stay empty when the queue is
    // flushed.
    auto needed = newHolder(), waiting = newHolder(), freed = newHolder();
    RunFrames(1);
    needed->EnsureModelLoaded();
    EXPECT_TRUE(needed->IsLoaded());
    EXPECT_FALSE(waiting->IsLoaded());

    freed->Free();
    ResourceManager::Instance().Flush();
    EXPECT_FALSE(freed->IsLoaded());
    RunFrames(1);
    EXPECT_TRUE(waiting->IsLoaded());
    // The template's "default" child stands in for the model and has to go once the model is
    // there.
    EXPECT_FALSE(waiting->Find("default"));
}

TEST_F(ThingTest, ALampIsSwitchedOffWhenItReturnsToThePool) {
    auto holder = Instantiate(ParseTemplate("Holder @ModelHolder"))->Get<ModelHolder>();
    holder->SetResourceInfo({.kind = ModelKinds::fieldDeco, .name = "Moon Lamp"});
    holder->EnsureModelLoaded();
    holder->ApplyLuminance(1, 1);
    // The halo is fetched before Free, because the test needs it after the holder has given its
    // model back.
    auto halo = holder->Model()->Find("DRT/Halo")->Get<Renderer>();
    EXPECT_TRUE(halo->Enabled());
    holder->Free();
    EXPECT_FALSE(halo->Enabled()) << "a shop may show it next";
}
}
