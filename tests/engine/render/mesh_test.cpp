/*
 * Checks meshes from their triangles up to whole models: how they are combined, trimmed, read from
 * text, given materials and bound to bones. Most expected values are bounds or numbers of
 * triangles that follow from a box one unit wide that stands on its origin. Materials are shared
 * between renderers until one asks for its own, so several tests make sure that a change stays
 * with its owner. Where a message is expected, TakeErrors fetches it, and a repeated mistake must
 * not add a second one.
 */
#include "engine/assets/assets.h"
#include "engine/object/template.h"
#include "engine/render/library.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/meshes/mesh_trim.h"
#include "engine/render/meshes/model.h"
#include "engine/render/meshes/shapes.h"
#include "game_test.h"

namespace {
using Indices = std::vector<uint32_t>;

// Combines two copies of a box, one of them moved and one mirrored. All triangles must still face outwards.
TEST_F(GameTest, CombinedMeshesFaceOutwards) {
    auto box = Shapes::Box();
    Matrix aside, mirrored;
    aside.origin = {5, 0, 0};
    // The negative scale mirrors the box and would turn its triangles inside out if Combine kept
    // their order. The copy reaches from -1 to 1, and the other one from 4.5 to 5.5.
    mirrored.x = {-2, 0, 0};
    for (bool intoOne : {true, false}) {
        auto both = Mesh::Combine({{box, 0, aside}, {box, 0, mirrored}}, intoOne);
        EXPECT_EQ(both->triangles.size(), intoOne ? 1u : 2u);
        EXPECT_EQ(both->vertices.size(), 2 * box->vertices.size());
        EXPECT_EQ(both->LocalBounds(), (Bounds{{-1, 0, -0.5f}, {5.5f, 1, 0.5f}}));
        auto normals = both->normals;
        // The new normals follow from the order of the triangles' corners. They match the old ones
        // only if that order was turned along with the mirroring.
        both->RecomputeNormals();
        for (size_t i = 0; i < normals.size(); ++i) EXPECT_LT(Length(normals[i] - both->normals[i]), 1e-4f) << i;
    }
    box->triangles[0].push_back(99);
    EXPECT_THROW(box->Apply(), std::runtime_error) << "a triangle refers to a missing vertex";
}

TEST_F(GameTest, ARendererCopiesItsSharedMaterialOnRequest) {
    auto shared = New<Material>("Custom/Tree - Transparent");
    shared->SetFloat("_Alpha", 0.5f);
    auto make = [&] { return SceneObject::Create("x")->Add<MeshRenderer>([&](auto& r) { r.materials = {shared}; }); };
    auto one = make(), other = make();
    // The first call puts a copy into the renderer's list, and later calls return this copy
    // instead of making another.
    auto own = one->OwnMaterial();
    own->SetFloat("_Alpha", 1);
    EXPECT_EQ(one->OwnMaterial(), own);
    EXPECT_EQ(one->materials[0], own);
    EXPECT_EQ(other->materials[0]->GetFloat("_Alpha"), 0.5f);
    one->materials[0] = shared; // back to the shared one
    // The renderer must notice that its list holds the shared material again. Otherwise it would
    // return that one, and changes would reach the other renderer.
    EXPECT_NE(one->OwnMaterial(), shared);
}

TEST_F(GameTest, MaterialsKeepTheirValuesWhenTheirShaderChanges) {
    Material m("Custom/Prop - Transparent");
    EXPECT_EQ(m.RenderQueue(), 3000);
    // A queue that was set by hand stays when the shader changes. With -1, the material goes back
    // to its shader's own queue, which is then 2000.
    m.SetRenderQueue(m.RenderQueue() + 10);
    m.SetColor("_Color", Color::Of(0xff0000));
    m.SetVector("_Anything", {1, 2, 3, 4});
    m.SetKeyword("SELECTVFX_ON", true);
    m.SetShader("Custom/Prop");
    EXPECT_EQ(m.RenderQueue(), 3010);
    m.SetRenderQueue(-1);
    EXPECT_EQ(m.RenderQueue(), 2000);
    Material copy;
    copy.CopyValues(m);
    EXPECT_EQ(copy.GetVector("_Anything"), (Vec4{1, 2, 3, 4}));
    EXPECT_TRUE(copy.GetKeyword("SELECTVFX_ON"));
    EXPECT_EQ(copy.CurrentLook().color, Color::Of(0xff0000));
    // If a look were kept and compared only by the number of changes, red would still look red
    // after it has taken over the values of blue.
    Material red, blue; // changed equally often
    red.SetColor("_Color", Color::Of(0xff0000));
    blue.SetColor("_Color", Color::Of(0x0000ff));
    EXPECT_EQ(red.CurrentLook().color, Color::Of(0xff0000));
    red.CopyValues(blue);
    EXPECT_EQ(red.CurrentLook().color, Color::Of(0x0000ff));
    // The opacity set here has to show up in the colour of the look, though the colour itself was
    // not set again.
    copy.SetFloat("_Alpha", 0.25f);
    EXPECT_EQ(copy.CurrentLook().color.a, 0.25f);
    Material unknown("Custom/Nowhere"), again("Custom/Nowhere");
    EXPECT_EQ(again.ShaderName(), "Custom/Nowhere");
    EXPECT_EQ(TakeErrors().size(), 1u) << "reported only once";
}

TEST_F(GameTest, OnlyTrianglesThatASolidHidesAreDropped) {
    // The solid reaches from -0.5 to 0.5 in x and from 0 to 1 in y. Against its side, the box
    // begins at x = 0.5, so the 2 triangles that touch the solid vanish and 8 remain. Flush with
    // it, the box ends at x = 0.5: that side faces the same way as the solid's, and only its 2
    // triangles stay.
    const struct {
        const char* where;
        Vec3 at;
        // How many of the box's 10 triangles remain. The box is half as large as the solid, and open at the bottom.
        size_t left;
    } cases[] = {
        {"within", {0, 0.25f, 0}, 0},
        {"half through its side", {0.5f, 0.25f, 0}, 8},
        {"flush with its side", {0.25f, 0.25f, 0}, 2},
        {"against its side", {0.75f, 0.25f, 0}, 8},
        {"right below it", {0, -0.5f, 0}, 8},
        {"far below it", {0, -2, 0}, 10},
    };
    for (auto& c : cases) {
        auto box = Mesh::Combine({{Shapes::Box(), 0, {{0.5f, 0, 0}, {0, 0.5f, 0}, {0, 0, 0.5f}, c.at}}}, true);
        MeshTrim::DropTrianglesInside(*box, *Shapes::Box(), {}, {0, 1, 0});
        EXPECT_EQ(box->triangles[0].size() / 3, c.left) << c.where;
    }
}

// All models can be read, and those that aren't attached to anything stand on the ground.
TEST_F(GameTest, ModelsStandOnTheGround) {
    for (auto& name : Assets::Names("models")) {
        auto model = Library::Model(name);
        ASSERT_TRUE(model) << name;
        bool onlyAShadow = name.ends_with("Shadow");
        EXPECT_TRUE(onlyAShadow || !model->far->vertices.empty()) << name << " vanishes in the distance";
        // A model whose first bone has a name hangs on a skeleton, so its height above the ground
        // says nothing.
        if (!model->bones.front().empty()) continue;
        std::string file = *Assets::Find("models", name);
        bool isPlaced = file.find("/parts/") != file.npos || file.find("/accessories/") != file.npos ||
                        file.starts_with("models/marks/"); // by its template, or by its socket
        if (isPlaced) continue;
        // Scenery may reach below the ground, but it still must not float above it.
        bool mayHaveFoundations = file.starts_with("models/scenery/");
        EXPECT_TRUE(mayHaveFoundations || model->LocalBounds().min.y > -0.3f) << name;
        bool isLitInAWall = name.ends_with(" Windows");
        EXPECT_TRUE(isLitInAWall || model->LocalBounds().min.y < 0.4f) << name;
    }
    EXPECT_NE(Library::Model("House@Anna")->colors, Library::Model("House")->colors);
    // Both fields get the same mesh, which has triangles, so a missing model can be seen in the
    // game and is made only once.
    Ref<Mesh> missing, again;
    Loader none;
    ReadField(missing, "Nothing", none);
    ReadField(again, "Nothing", none);
    EXPECT_EQ(missing, again);
    EXPECT_FALSE(missing->triangles[0].empty());
    EXPECT_EQ(TakeErrors().size(), 1u) << "reported only once";
}

TEST_F(GameTest, ShapesInheritCommonSettingsAndThoseOfTheirGroup) {
    // The first box is 2 wide around x = 5 and is mirrored to -5, which gives -6 and 6. The second
    // group has no settings and so ends the mirroring. Its box overrides the common size and
    // stands on y = 3, so it reaches up to 4.
    auto model = ParseModel(
        ParseSettings("all size=2,2,2\ngroup center=5,0,0 mirrored\nbox\ngroup\nbox at=0,3,7 size=1,1,1", "model"));
    EXPECT_EQ(model->LocalBounds(), (Bounds{{-6, -1, -1}, {6, 4, 7.5f}}));
}

TEST_F(GameTest, PlantedShapesAreCentredOnTheirBed) {
    auto model = ParseModel(ParseSettings("box size=1,1,1 planted=3,2 pitch=4", "model"));
    // Three columns at -4, 0 and 4 and two rows at -2 and 2, each widened by half a box, give 4.5
    // and 2.5.
    EXPECT_EQ(model->LocalBounds(), (Bounds{{-4.5f, 0, -2.5f}, {4.5f, 1, 2.5f}}));
}

// Returns a model of two limbs of the same material, leaves, and a shadow, which comes first.
Ref<Mesh> LimbsWithShadow() {
    return ParseModel(
        ParseSettings("shadow\nbox bone=Arm\nbox bone=Leg\nball bone=Leg material=Leaves at=0,2,0", "model"));
}

TEST_F(GameTest, OwnMaterialsIncludeAllButTheShadow) {
    auto asleep = SceneObject::Create("Figure");
    // The object is switched off before the renderer is added, so its materials have to work
    // without it ever having been active.
    asleep->SetActive(false);
    auto figure = asleep->Add<SkinnedMeshRenderer>([](auto& r) { r.mesh = LimbsWithShadow(); });
    figure->OwnMaterial()->SetFloat("_Alpha", 0.5f);
    auto alphas = [&] {
        std::vector<float> all;
        // A material without this value counts as 1, which tells the untouched ones from those
        // that were changed.
        for (auto& material : figure->materials) all.push_back(material->GetFloat("_Alpha", 1));
        return all;
    };
    // The limbs share a material, so both must get the same copy. The shadow comes last here,
    // although it is first in the text.
    EXPECT_EQ(alphas(), (std::vector{0.5f, 0.5f, 1.f, 1.f})) << "both limbs";
    ASSERT_EQ(figure->OwnMaterials().size(), 2u);
    for (auto& material : figure->OwnMaterials()) material->SetFloat("_Alpha", 0.25f);
    EXPECT_EQ(alphas(), (std::vector{0.25f, 0.25f, 0.25f, 1.f}));
    // The materials in the library are used by other models too and must not have received the
    // value.
    EXPECT_FALSE(Library::MaterialNamed("Model")->Has("_Alpha") || Library::MaterialNamed("Leaves")->Has("_Alpha"));
}

TEST_F(GameTest, APartCanBeBoundToASkeletonLater) {
    auto part = SceneObject::Create("Part")->Add<SkinnedMeshRenderer>([](auto& r) { r.mesh = LimbsWithShadow(); });
    auto skeleton = Instantiate(ParseTemplate("Skeleton\n  Arm 0,10,0"));
    // The skeleton has no Leg. BindTo returns the names of such bones instead of failing, and the
    // arm is bound all the same.
    EXPECT_EQ(part->BindTo(skeleton), Texts{"Leg"});
    // The box of the arm is 1 high and stands on its bone at y = 10.
    EXPECT_NEAR(part->WorldBounds().max.y, 11, 0.01f);
}

TEST_F(GameTest, PartsOfAModelFollowItsBones) {
    auto person = Instantiate(ParseTemplate("Person +Bone_human\n  Body @SkinnedMeshRenderer mesh=Hands"));
    auto body = person->Find("Body")->Get<SkinnedMeshRenderer>();
    // With both arms in the same position, the hands are at the same height, so this is little
    // more than the height of one hand.
    float height = body->WorldBounds().Size().y;
    EXPECT_NEAR(body->WorldBounds().Center().x, 0, 0.01f) << "the file contains one hand, which is mirrored";
    auto arm = person->First([](auto& o) { return o.name == "Bip001 L UpperArm"; });
    // Only the left arm turns. Its hand leaves the other one behind, so the bounds grow in height
    // if the vertices really follow the bones.
    arm->SetAngles({0, 0, 180}); // raised
    EXPECT_GT(body->WorldBounds().Size().y, height + 0.2f);
}
}
