/*
 * Checks the helpers that search a tree of scene objects, measure it and change how it is drawn.
 * Each test starts from the same small tree and adds just the renderers, colliders and traits it
 * needs. Many helpers come in pairs, such as making things transparent and opaque again, so the
 * tests look at the state after both halves, also when a call is repeated or an object is switched
 * off or destroyed in between.
 */
#include "core/resources/layer_def.h"
#include "engine/physics/collider.h"
#include "engine/render/mesh_renderer.h"
#include "foundation/widget_kit_extensions.h"
#include "game_test.h"
#include "world/effects/touchable_fx.h"
#include "world/objects/go_helper.h"
#include "world/objects/identity.h"
#include "world/traits/trait_touchable.h"

namespace {
struct GOHelperTest : GameTest {
    // The leaf hangs on the trunk and the fruit directly on the root. Both names end in "leaf",
    // which shows the order of a search.
    Ptr<SceneObject> root = SceneObject::Create("tree"), trunk = SceneObject::Create("trunk", root),
                     leaf = SceneObject::Create("leaf", trunk), fruit = SceneObject::Create("red leaf", root);

    // Returns the renderer's own material, on which the helpers' changes can be seen. Each call
    // adds another renderer, even to the same object.
    static Ref<Material> Draw(Ptr<SceneObject> o, const char* shader) {
        auto renderer = o->Add<MeshRenderer>();
        renderer->materials = {New<Material>(shader)};
        return renderer->OwnMaterial();
    }
};

TEST_F(GOHelperTest, ObjectsAreFoundDepthFirst) {
    EXPECT_EQ(GOHelper::FindChild(root, "tree"), root);
    EXPECT_EQ(GOHelper::FindChildEndsWith(root, "leaf"), leaf) << "before the child of the root";
    trunk->SetActive(false);
    EXPECT_EQ(GOHelper::FindChild(root, "leaf"), leaf);
    // With true as the last argument, objects below a switched-off parent are passed over.
    EXPECT_FALSE(GOHelper::FindChild(root, "leaf", true));
    auto touchable = root->Add<TraitTouchable>();
    // This search goes on through the switched-off trunk, unlike the one below.
    EXPECT_EQ(GOHelper::FindTouchableObject(leaf), root);
    EXPECT_FALSE(GOHelper::GetComponentInParent<TraitTouchable>(leaf)) << "an object between them is off";
    EXPECT_EQ(GOHelper::GetComponentInParent<TraitTouchable>(fruit), touchable);
}

TEST_F(GOHelperTest, AMarkRepresentsItsThingButIsNotPartOfItsBody) {
    auto tree = root->Add<TraitTouchable>()->object, padlock = SceneObject::Create("padlock");
    // The padlock isn't a child of the tree; only the proxy leads from it to its thing.
    padlock->Add<TouchProxy>()->thing = tree;
    trunk->Add<BoxCollider>();
    leaf->position = {0, 5, 0};
    for (auto& mark : {leaf, padlock}) {
        mark->layer = LayerDef::touch_only;
        mark->Add<SphereCollider>();
        EXPECT_EQ(GOHelper::FindTouchableObject(mark), tree);
        EXPECT_EQ(GOHelper::FindWholeObstacle(mark), mark) << "the tree isn't in the way";
    }
    EXPECT_EQ(GOHelper::FindWholeObstacle(trunk), tree);
    Bounds bounds;
    EXPECT_TRUE(GOHelper::GetBounds(root, bounds));
    // The trunk's box reaches from -0.5 to 0.5. The mark at height 5 has a collider too, but must
    // not enlarge the bounds.
    EXPECT_NEAR(bounds.max.y, 0.5, 0.05);
}

TEST_F(GOHelperTest, ModelsBecomeTransparentAndBack) {
    auto bark = Draw(trunk, "Custom/Prop - Normal Rim"), other = Draw(leaf, "Custom/Character");
    GOHelper::EnableAlpha(root, 10);
    GOHelper::EnableAlpha(root, 0);
    // Values above 1 are cut to 1, as the check of _Alpha shows.
    GOHelper::SetAlpha(root, 1.7f);
    EXPECT_EQ(bark->ShaderName(), "Custom/Prop - Transparent");
    EXPECT_EQ(other->ShaderName(), "Custom/Character");
    EXPECT_EQ(bark->GetFloat("_Alpha"), 1);
    int queue = other->RenderQueue();
    GOHelper::SetRenderQueue(root, 10);
    // The offsets add up, so two calls with 10 give 20. DisableAlpha takes back the whole sum at
    // once.
    GOHelper::SetRenderQueue(root, 10);
    EXPECT_EQ(other->RenderQueue(), queue + 20);
    GOHelper::DisableAlpha(root);
    EXPECT_EQ(other->RenderQueue(), queue);
    // The way back leads to the plain shader and not to the rim variant that the bark started
    // with.
    EXPECT_EQ(bark->ShaderName(), "Custom/Prop");
    GOHelper::SetAs3DGUIObject(trunk);
    EXPECT_EQ(bark->ShaderName(), "Custom/GUI/Prop");
}

TEST_F(GOHelperTest, AModelIsMadeOpaqueEvenWhereItIsSwitchedOff) {
    auto bark = Draw(trunk, "Custom/Prop"), green = Draw(leaf, "Custom/Tree");
    GOHelper::EnableAlpha(root, 1);
    GOHelper::SetAlpha(root, 0.5f);
    // Both the leaf and the root are off, so the restoring has to visit inactive objects as well.
    leaf->SetActive(false);
    root->SetActive(false);
    GOHelper::MakeOpaque(root);
    for (auto& [material, shader] : {std::pair{bark, "Custom/Prop"}, {green, "Custom/Tree"}}) {
        EXPECT_EQ(material->GetFloat("_Alpha"), 1);
        EXPECT_EQ(material->ShaderName(), shader);
    }
}

TEST_F(GOHelperTest, TheShadowFadesWithTrunkAndLeavesAndComesBack) {
    auto renderer = trunk->Add<MeshRenderer>();
    renderer->materials = {New<Material>("Custom/Shadow"), New<Material>("Custom/Prop"), New<Material>("Custom/Tree")};
    // Both ways back to opaque must restore the shadow's share, or it would stay at half strength.
    for (auto* makeWhole : {GOHelper::DisableAlpha, GOHelper::MakeOpaque}) {
        GOHelper::SetAlpha(root, 0.5f);
        EXPECT_FALSE(renderer->materials[0]->Has("_Alpha")) << "a shadow's _Alpha is its own strength";
        EXPECT_EQ(renderer->materials[0]->GetFloat("_Share"), 0.5f);
        EXPECT_EQ(renderer->materials[1]->GetFloat("_Alpha"), 0.5f);
        EXPECT_EQ(renderer->materials[2]->GetFloat("_Alpha"), 0.5f);
        makeWhole(root);
        EXPECT_EQ(renderer->materials[0]->GetFloat("_Share"), 1);
    }
}

TEST_F(GOHelperTest, AThingThatIsBeingPlacedIsDrawnOverTheOthers) {
    Draw(trunk, "Custom/Prop");
    // The trunk has two renderers but one layer. If that were saved for each renderer, the second
    // entry would hold the overlay layer and could be the one restored.
    Draw(trunk, "Custom/Prop");
    Draw(leaf, "Custom/Prop");
    trunk->layer = LayerDef::touchable;
    GOHelper::SavedLayers saved;
    GOHelper::EnableOverlayRendering(root, saved);
    EXPECT_EQ(trunk->layer, LayerDef::overlay_touchable);
    EXPECT_EQ(leaf->layer, LayerDef::overlay);
    EXPECT_EQ(fruit->layer, 0) << "it has nothing to draw";
    // The saved list still names the leaf. Restoring must skip it and go on with the trunk.
    DestroyNow(leaf);
    GOHelper::DisableOverlayRendering(saved);
    EXPECT_EQ(trunk->layer, LayerDef::touchable);
    EXPECT_TRUE(saved.empty());
}

TEST_F(GOHelperTest, CharactersKnowWhatTheyStandOn) {
    root->Add<Identity>();
    trunk->layer = LayerDef::mountable;
    trunk->Add<BoxCollider>();
    auto character = SceneObject::Create("character");
    // Slightly above the top of the trunk's box, which lies at 0.5.
    character->position = {0, 0.7f, 0};
    RunFrames(1);
    EXPECT_EQ(GOHelper::DetectBelowObject(character), root);
    Bounds bounds;
    EXPECT_TRUE(GOHelper::GetBounds(root, bounds));
    EXPECT_NEAR(bounds.max.y, 0.5, 0.05);
    // Without its collider the trunk neither carries a character nor has any bounds.
    GOHelper::DisableMoutableColliders(root);
    EXPECT_FALSE(GOHelper::DetectBelowObject(character));
    EXPECT_FALSE(GOHelper::GetBounds(root, bounds));
}

TEST_F(GOHelperTest, AnAnimationReportsItsEndUnlessItIsSwitchedOff) {
    int ended = 0;
    auto play = [&](Ptr<SceneObject> o) {
        o->Add<SpriteView>()->spriteName = "of one picture";
        // The callback is bound to the object. The fruit is switched off before its first frame,
        // so only the leaf reports its end.
        PlayOnce(o->Add<SpriteLoop>(), GOAction<>::New(o)->OnLive([&] { ++ended; }));
    };
    play(leaf);
    play(fruit);
    fruit->SetActive(false);
    Run(1);
    EXPECT_EQ(ended, 1);
    // An animation that has played to its end switches its object off.
    EXPECT_FALSE(leaf->ActiveSelf());
}
}
