/*
 * Checks which highlight effects a model gets when it is selected or tapped, depending on its
 * kind. The fixture stores a ranch and a farm record, builds a bare model with an identity, and
 * boils the visible effects down to a short string that the tests compare. Effects are started and
 * stopped through SceneHelper::SelectVFX, and a frame has to run before their result is read.
 */
#include "engine/animation/clip_player.h"
#include "engine/object/template.h"
#include "protocol/ranch.h"
#include "records.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "town_map_test.h"
#include "world/effects/select_vfx.h"
#include "world/effects/vfx_select.h"
#include "world/grid/grid_overlays.h"
#include "world/objects/identity.h"
#include <set>
#include <span>

namespace {
class SelectVFXTest : public TownMapTest {
protected:
    // Both records are stored under 1, the number that NewModel puts into each identity.
    SelectVFXTest() {
        auto& data = DataManager::Instance();
        AddRow<Blueprint::Ranch>(9, "'Area':{'Width':2,'Height':2}");
        (data.Ranches[1] = New<RanchData>())->Set(1, 9, MainMap);
        (data.Farms[1] = New<FarmData>())->Set(1, 1009, MainMap);
    }
    static Ptr<SceneObject> NewModel(IdentifierType kind) {
        auto thing = Instantiate(ParseTemplate("Thing\n  DRT  @MeshFilter mesh=TouchPoint  @MeshRenderer"));
        thing->Add<Identity>()->Set({kind, 1}, 0);
        return thing;
    }
    // Focus grids are counted in the whole effects group, not under the model, so one left over
    // from an earlier case would show up in the next. The order is fixed: "# hop" means one grid,
    // no glow and a playing hop clip.
    std::string EffectsOn(Ptr<SceneObject> thing) {
        RunFrames(1, 0.01f);
        auto glow = thing->GetInChildren<VFXSelect>();
        auto clips = thing->GetInChildren<ClipPlayer>();
        std::string effects(scene.FXGroup->GetAllInChildren<FocusGrid>().size(), '#');
        if (glow && glow->IsPlaying()) effects += " glow";
        if (clips && clips->IsPlaying("SelectTarget_Focus")) effects += " hop";
        return effects;
    }
};
}

TEST_F(SelectVFXTest, EachKindShowsItsOwnEffectWhileItIsSelected) {
    using enum IdentifierType;
    std::tuple<IdentifierType, bool, std::string> cases[] = {{Shop, false, " glow hop"}, {CraftShop, false, " glow"},
        {Farm, false, "#"}, {Farm, true, " glow hop"}, {Ranch, false, "# hop"}, {AquariumTank, false, ""}};
    for (auto& [kind, multiSelect, expected] : cases) {
        auto thing = NewModel(kind);
        SceneHelper::SelectVFX::Play(thing, multiSelect);
        EXPECT_EQ(EffectsOn(thing), expected) << Name(kind);
        Run(2);
        SceneHelper::SelectVFX::Stop(thing);
        EXPECT_EQ(EffectsOn(thing), "") << Name(kind);
    }
}

TEST_F(SelectVFXTest, EveryKindOfThingHopsWhenTappedExceptThoseListedHere) {
    using enum IdentifierType;
    // A kind missing from this set is expected to hop, so a newly added kind fails here until it
    // either hops or is listed.
    const std::set still = {Undefined, Avatar, Npc, Creature, Animal, Livestock, Fish, FishFlock, FishingSpot, PondFish,
        WildFish, WildFishFlock, AquaFish, AquaFishGroup, DeliveryDragon, HouseInterior, ShopInterior, BuildingInterior,
        AquariumInterior, BeautyShopInterior, CraftShopInterior, WallPaper, Linoleum, Partition, AquariumTank,
        AquariumTool, AquariumFeed, Pond, PondFishing, CraftShop, PrepareBuilding, Facility, BrokenBridge, Tent,
        TownSign, FameStatue, GuildNotice, ArtifactMixer, TreasureBox, Display, Mannequin, Prop, Processor, Item,
        FactoryProduct, Warp};
    auto& kinds = TypeOf(IdentifierType());
    for (auto& kind : std::span(kinds.values, kinds.count)) {
        auto thing = NewModel(IdentifierType(kind.number));
        SceneHelper::SelectVFX::PlayAnim(thing);
        EXPECT_EQ(EffectsOn(thing), still.contains(IdentifierType(kind.number)) ? "" : " hop")
            << kind.name << ": see AddFocusClipFor in world/effects/select_vfx.cpp";
    }
}

TEST_F(SelectVFXTest, ASelectedRanchHasOneFrameWhichDisappearsWithIt) {
    auto ranch = NewModel(IdentifierType::Ranch);
    SceneHelper::SelectVFX::Play(ranch, false);
    // Selecting the same ranch twice must not add a second grid, which would read "## hop".
    SceneHelper::SelectVFX::Play(ranch, false);
    EXPECT_EQ(EffectsOn(ranch), "# hop");
    DestroyNow(ranch);
    SceneHelper::SelectVFX::Stop(ranch);
    RunFrames(1);
    EXPECT_FALSE(scene.FXGroup->GetInChildren<FocusGrid>());
}
