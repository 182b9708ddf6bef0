/*
 * Tests how the world scene is hidden, unloaded and rebuilt, and how single scene components
 * behave over time. The scene tests call the cached scene directly and compare its objects before
 * and after. The component tests mostly build a small object from a text template, let frames or
 * seconds pass and read its state back. The waits are part of the checks: a door, a clip or an
 * exit must be in one state before a certain moment and in another after it.
 */
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/resources/resource_helper.h"
#include "core/resources/resource_manager.h"
#include "engine/animation/clip_player.h"
#include "engine/render/mesh_renderer.h"
#include "jobs/session/scene_helper.h"
#include "town_map_test.h"
#include "ui/framework/overlays/ui_scene_transition.h"
#include "ui/states/manager/ui_manager.h"
#include "world/scene/door.h"
#include "world/scene/ground_deco.h"
#include "world/scene/mesh_combiner.h"
#include "world/scene/warp.h"
#include "world/traits/trait_touchable.h"

namespace {
struct SceneComponentsTest : ScreenTest {
    CachedSceneObjects& scene = *GameManager->Scene;
    // In the text, the first line is the root and indented lines are its children; a position may
    // follow the name, "off" makes an object inactive and @ adds a component.
    static Ptr<SceneObject> Make(const std::string& text) { return Instantiate(ParseTemplate(text)); }
};
}

TEST_F(TownMapTest, TheGroundIsHiddenIndoorsAndReusedAfterUnloading) {
    scene.SetIndoorMode(true);
    EXPECT_FALSE(scene.Ground->Active() || scene.FieldSlot->Active() || scene.OutdoorPropGroup->Active());
    EXPECT_TRUE(scene.InteriorGroup->Active() && scene.CharacterGroup->Active() && scene.FXGroup->Active());

    // Keeps pointers across the unloading: the ground must come back as the same object, while
    // those to the markers and the movie must turn null.
    auto ground = scene.Ground, markers = scene.FieldSlot, movie = SceneObject::Create("Movie");
    scene.AttachMovie(movie);
    scene.UnloadWorldScene();
    RunFrames(1);
    EXPECT_FALSE(scene.GetGround() || scene.GetGroundDeco() || markers || movie);
    ShowSampleMap(MainMap, Newcomer);
    EXPECT_EQ(scene.Ground, ground);
    EXPECT_FALSE(grids.IsWalkable(true, -27, -28)) << "the crossing is closed again";
}

TEST_F(SceneComponentsTest, ARebuildUsesADecorationThatIsStillBeingPreloaded) {
    ResourceHelper::Initialize();
    auto& resources = ResourceManager::Instance();
    resources.Activate();
    // The steps below need loads that are still pending, which loading at once would never give.
    ASSERT_TRUE(GameConfig::IsSupportedAsyncLoading());
    auto finishLoads = [&] {
        for (int frame = 0; frame < 5; ++frame) {
            RunFrames(1);
            resources.Update();
        }
    };
    auto isPooled = [](const char* name) {
        return ResourceHelper::ContainsInPool(E_POOL_TYPE::World, ResourceHelper::GetResourceHash(name));
    };
    scene.PreloadWorldInObjectPool(2);
    // Starts while the preload is unfinished: the ground is there at once, but the scene isn't
    // ready until its decoration arrives.
    scene.RebuildWorldScene(2);
    EXPECT_TRUE(scene.GetGround() && !scene.GetGroundDeco() && !scene.IsWorldReady());
    finishLoads();
    EXPECT_TRUE(scene.GetGroundDeco() && scene.IsWorldReady());
    // The decoration went to the waiting scene instead of the pool, where the ground's preloaded
    // copy remains.
    EXPECT_TRUE(isPooled("ground02") && !isPooled("ground_deco02"));

    scene.PreloadWorldInObjectPool(13);
    finishLoads();
    EXPECT_TRUE(scene.IsWorldReady()) << "a map that doesn't exist isn't waited for";
    EXPECT_THROW(scene.RebuildWorldScene(13), SystemResultException);
}

TEST_F(SceneComponentsTest, CombinedPiecesKeepTheirPlacesAndHaveOnePartPerMaterial) {
    // The shelf is moved and turned, so pieces combined without regard to its own transform would
    // end up elsewhere.
    auto shelf = Make("Shelf 5,0,0 angles=0,90,0  @MeshCombiner\n"
                      "  A 1,0,0  @MeshFilter mesh=Fence  @MeshRenderer materials=Model\n"
                      "  B 0,2,0  @MeshFilter mesh=Fence  @MeshRenderer materials=Water\n"
                      "  C 0,0,3  @MeshFilter mesh=Fence  @MeshRenderer materials=Model\n"
                      "  D 9,9,9 off  @MeshFilter mesh=Fence  @MeshRenderer materials=Glow");
    Bounds pieces;
    // Measured before combining and without D, which is off; its Glow is also why two materials
    // are expected, not three.
    for (auto& piece : shelf->GetAllInChildren<MeshRenderer>(/*activeOnly=*/true)) pieces.Include(piece->WorldBounds());
    shelf->Get<MeshCombiner>()->Combine();
    // A second call must change nothing.
    shelf->Get<MeshCombiner>()->Combine();
    auto combined = shelf->Get<MeshRenderer>();
    EXPECT_EQ(combined->materials.size(), 2u);
    EXPECT_LT(
        Length(combined->WorldBounds().min - pieces.min) + Length(combined->WorldBounds().max - pieces.max), 1e-3f);
    EXPECT_FALSE(shelf->Find("A")->Active());

    shelf->Get<MeshCombiner>()->Release();
    // Release turns D on too, although it was off at the start.
    EXPECT_TRUE(shelf->Find("A")->Active() && shelf->Find("D")->Active() && !combined->On());
}

TEST_F(SceneComponentsTest, ADoorOpensLetsThePlayerInAfterTwoSecondsAndCloses) {
    auto door = Make("Door  @Door");
    int entered = 0;
    door->Get<Door>()->OpenTheDoor([&] { ++entered; });
    Run(1.8f);
    // 270 degrees is a quarter turn backwards, so the door is fully open before the player is let
    // in.
    EXPECT_NEAR(door->Angles().y, 270, 0.01f);
    EXPECT_EQ(entered, 0);
    Run(1);
    EXPECT_EQ(entered, 1);
    EXPECT_EQ(door->rotation, Quat());
}

TEST_F(SceneComponentsTest, AClipContinuesWhereItWasWhenHidden) {
    auto sails = Make("Sails  @ClipPlayer clips=Windmill  @OutdoorAnimationKeeper playAutomatically");
    Run(3);
    sails->SetActive(false);
    Run(5);
    sails->SetActive(true);
    RunFrames(1);
    // A restart would give about 0, and counting the hidden time about 8.
    EXPECT_NEAR(sails->Get<ClipPlayer>()->State("turn")->time, 3, 0.25f);
}

TEST_F(SceneComponentsTest, TheTargetsFlagLandsBeforeItsSoilAppears) {
    auto marker = Instantiate(LoadTemplate("FX_MoveTarget"));
    // The second round shows that hiding and showing the marker starts it over: the soil is gone
    // at 0.09 seconds and back by 0.59.
    for (int shown = 0; shown < 2; ++shown) {
        RunFrames(3, 0.03f);
        EXPECT_FALSE(marker->Find("Soil")->Active());
        Run(0.5f);
        EXPECT_TRUE(marker->Find("Soil")->Active());
        marker->SetActive(false);
        marker->SetActive(true);
    }
}

TEST_F(SceneComponentsTest, OnlyThePlayerLeavesByTheDoorButNotRightAfterEntering) {
    UIManager::Instance().ChangeState(New<UIStateBase>(UIState::Normal));
    auto door = Make("Exit 2,0,3  @Warp exitIndicator=.\n  DRT");
    // The point lies one unit in front of the exit along Z.
    EXPECT_EQ(door->Get<Warp>()->GetPhysicPos(), (Vec3{2, 0, 4}));
    auto walker = Make("Walker tag=Player  @RigidBody kinematic  @SphereCollider");
    walker->Add<TraitTouchable>();
    // Starts away from the door each time, so that every call is a new approach. The DRT child
    // moving forward in Z is the sign that the exit has reacted.
    auto walksOut = [&] {
        walker->position = {2, 0, 6};
        RunFrames(2);
        walker->position = {2, 0, 3};
        RunFrames(4);
        return door->Find("DRT")->position.z > 0;
    };
    EXPECT_FALSE(walksOut());
    // After this second the exit no longer ignores the walker for having just entered, so the next
    // refusal is due to the missing tag.
    Run(1);
    walker->tag = "";
    EXPECT_FALSE(walksOut());
    EXPECT_FALSE(SceneHelper::FindSceneTransition());
    walker->tag = "Player";
    EXPECT_TRUE(walksOut());
    EXPECT_TRUE(SceneHelper::FindSceneTransition()) << "the curtain closes";
}
