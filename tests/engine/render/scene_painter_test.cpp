/*
 * Draws small scenes and compares single pixels with the colours that light, blending, fog and
 * shaders should give. The fixture sets up a white surrounding light, a black background and a
 * camera with a simple scale, and tests place cards or parsed models in front of it. A change
 * shows only after the next display.Draw(), and Pixel then reads that frame. Expected colours are
 * written as 0xRRGGBB, so an intensity of 0.2 appears as 0x33 and 0.4 as 0x66. Tests also change
 * shared state such as Atmosphere, Screen and GlobalValues, which affects everything drawn
 * afterwards.
 */
#include "engine/render/atmosphere.h"
#include "engine/render/camera.h"
#include "engine/render/display.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/meshes/model.h"
#include "engine/render/meshes/shapes.h"
#include "engine/render/post_effect.h"
#include "engine/render/screen.h"
#include "game_test.h"

#ifdef __SANITIZE_ADDRESS__
// Only builds with AddressSanitizer replace this function. The program's own definition is found
// before the one in the system library, and 0 is what callers expect on success.
extern "C" int dlclose(void*);

int dlclose(void*) { return 0; } // keeps drivers loaded, otherwise the leak check can't name their memory
#endif

namespace {
// This is a base class of its own so that the size is set before PainterTest creates its members,
// among them the display.
struct SmallScreen : GameTest {
    SmallScreen() { Screen->width = Screen->height = 64; }
};

// With white light from all sides and no shadows, a card shows exactly its own colour unless a
// test changes the light. The orthographic size is half the height of the view: 64 pixels for 8
// units make 8 pixels per unit.
struct PainterTest : SmallScreen {
    PainterTest() {
        Atmosphere->sky = Atmosphere->equator = Atmosphere->ground = {1, 1, 1};
        Atmosphere->shadowFall = {};
        camera->orthographic = true; // 8 pixels per unit, with 0, 0 at the centre of the screen
        camera->orthographicSize = 4;
        camera->background = {0, 0, 0};
        camera->object->position = {0, 0, -10};
    }

    // Makes a card of 4 by 4 units that stands on the given position: at {0, -2, 0} it covers -2
    // to 2 both across and upwards. An empty colour comes out white. Each card has its own mesh
    // and material, so changing one leaves the others alone.
    Ptr<MeshRenderer> Card(Vec3 at, Color color, const char* shader = "Custom/Prop") {
        auto o = SceneObject::Create("card");
        o->position = at;
        o->scale = {4, 4, 1};
        o->Add<MeshFilter>([](auto& f) { f.mesh = New<Mesh>(Shapes::Card()); });
        auto material = New<Material>(shader);
        material->SetColor("_Color", color);
        return o->Add<MeshRenderer>([&](auto& r) { r.materials = {material}; });
    }

    // Rows of the picture count downwards, hence the minus: (-3, 1) is column 8, row 24. Only x
    // from -4 to just below 4 and y from just above -4 to 4 are inside the picture. The scale is
    // that of the fixture's camera, so after a change of camera or screen size the position no
    // longer matches the world.
    uint32_t Pixel(float x, float y) { // the colour in the last frame, at a position in the world
        auto picture = display.Read();
        auto* p = picture->At(int(32 + x * 8), int(32 - y * 8));
        return uint32_t(p[0] << 16 | p[1] << 8 | p[2]);
    }

    Ptr<Camera> camera = SceneObject::Create("Camera")->Add<Camera>();
    gfx::Display display{true};
};

constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

TEST_F(PainterTest, AGlowBrightensThingsAndSpreadsAroundThem) {
    Card({0, -2, 0}, Color::Of(0x404040));
    camera->main = true;
    auto effect = camera->object->Add<PostEffect>([](auto& made) { made.glowTint = {1, 0, 0}; });
    for (bool glows : {false, true}) {
        effect->useGlowEffect = glows;
        display.Draw();
        // The red tint lets only red glow: 0x40 of the card plus 0x40 of glow make 0x80, while
        // green and blue stay at 0x40.
        EXPECT_EQ(Pixel(0, 0), glows ? 0x804040u : 0x404040u);
        // The card's right edge is at column 48, and x = 2.13 falls into column 49, just outside
        // it.
        EXPECT_EQ(Pixel(2.13f, 0) != 0, glows);
    }
}

TEST_F(PainterTest, DrawsNearerObjectsInFrontOfOthers) {
    // The red card covers x = -4 to 0 and the green one -2 to 2, so they overlap at x = -1. The
    // camera looks along z from -10, which makes the smaller z the nearer one.
    auto red = Card({-2, 0, 5}, Red), green = Card({0, 0, 2}, Green);
    display.Draw();
    EXPECT_EQ(Pixel(-3, 1), 0xff0000u);
    EXPECT_EQ(Pixel(-1, 1), 0x00ff00u);
    EXPECT_EQ(Pixel(-3, -1), 0u) << "a card's position is at its lower edge";
    green->OwnMaterial()->SetShader("Custom/Prop - Transparent");
    green->OwnMaterial()->SetFloat("_Alpha", 0.2f);
    red->object->layer = 4;
    display.Draw();
    // An alpha of 0.2 gives 0.2 of green, 0x33, and leaves 0.8 of the red behind it, 0xcc.
    EXPECT_EQ(Pixel(-1, 1), 0xcc3300u) << "the green card lets red through";
    // Leaves out only layer 4, that of the red card, so the green one is now blended with the
    // black background.
    camera->cullingMask = {~(1u << 4)};
    display.Draw();
    EXPECT_EQ(Pixel(-1, 1), 0x003300u);
}

TEST_F(PainterTest, ATransparentObjectHidesItsOwnFartherFacesButNothingElse) {
    auto house = Card({0, 0, 3}, {}, "Custom/Prop - Transparent");
    house->object->scale = {1, 1, 1};
    // The half turn brings the green box from z = 3 of the model to z = 0 in the world, in front
    // of the red one, which stays at z = 3. The red box is wider and sticks out on both sides.
    house->object->SetAngles({0, 180, 0});
    house->Get<MeshFilter>()->mesh = ParseModel(ParseSettings("box at=0,0,3 size=4,4,1 color=00FF00 shade=1\n"
                                                              "box at=0,0,0 size=6,4,1 color=FF0000 shade=1",
        "house"));
    house->OwnMaterial()->SetFloat("_Alpha", 0.4f);
    Card({0, 0, 2}, Blue, "Custom/Glass")->object->scale = {2, 4, 1}; // nearer than the house's position
    Card({4, 0, 8}, Blue, "Custom/Ground Light");
    display.Draw();
    EXPECT_EQ(Pixel(-2.5f, 1), 0x660000u);
    EXPECT_EQ(Pixel(-1.5f, 1), 0x006600u) << "the red wall is behind the green one";
    // The glass stands between the two walls: 0.4 of green is 0x66, and the remaining 0.6 of the
    // blue behind it is 0x99. The red wall adds nothing.
    EXPECT_EQ(Pixel(0, 1), 0x006699u);
    EXPECT_EQ(Pixel(2.5f, 1), 0x660099u) << "light on the ground is visible through it";
}

TEST_F(PainterTest, ATransparentLampShinesThroughTransparentObjects) {
    // Boxes stand on their position, so moving them down by half their size centres them all on
    // the origin, one inside the other.
    auto addBox = [&](float size, Color color, const char* shader) {
        auto box = Card({0, -size / 2, 0}, color, shader);
        box->object->scale = {size, size, size};
        box->Get<MeshFilter>()->mesh = ParseModel(ParseSettings("box shade=1", "box"));
    };
    addBox(1, {0, 0, 0, 0.5f}, "Custom/Prop - Transparent");
    addBox(3, {0, 0, 0.25f}, "Particles/Additive");
    display.Draw();
    // A quarter of full blue is 0x40. The light arrives once and undimmed, although there is a
    // half transparent black box inside the lamp.
    EXPECT_EQ(Pixel(0, 0), 0x000040u);
    // This card is in front of the lamp, whose near side is at z = -1.5, and so it halves the
    // light to 0x20.
    Card({0, -2, -3}, {0, 0, 0, 0.5f}, "Custom/Prop - Transparent");
    display.Draw();
    EXPECT_EQ(Pixel(0, 0), 0x000020u);
}

TEST_F(PainterTest, ACameraCanRenderToATextureThatObjectsShow) {
    auto inner = SceneObject::Create("Inner");
    // So far up that the main camera sees neither the inner cards nor their background directly.
    inner->position = {0, 5000, 0};
    auto eye = inner->Add<Camera>([](auto& c) {
        c.orthographic = true;
        c.orthographicSize = 4;
        c.background = {0, 0, 1};
        c.ambient = {1, 1, 1};
    });
    Card({0, 5000, 5}, Red); // in the middle of the image's upper half
    Card({2, 5000, 4}, Green);
    eye->targetTexture = New<RenderTexture>(32, 32);
    eye->Render();
    auto screen = Card({0, -2, 0}, {});
    screen->materials[0]->SetTexture("_MainTex", eye->targetTexture);
    DestroyNow(inner); // one frame has been rendered and stays in the texture
    display.Draw();
    // The card shows the inner view of 8 units on 4, at half its size. This point is (-1, 1) from
    // the inner camera's centre, on the red card, and the next is (2, 1), where the green card is
    // nearer.
    EXPECT_EQ(Pixel(-0.5f, 0.5f), 0xff0000u);
    EXPECT_EQ(Pixel(1, 0.5f), 0x00ff00u);
    EXPECT_EQ(Pixel(-0.5f, -0.5f), 0x0000ffu) << "not upside down";
    auto portrait = As<RenderTexture>(screen->materials[0]->GetTexture("_MainTex"));
    portrait->Fetch();
    EXPECT_EQ(portrait->Sample(0.4f, 0.6f), Red);
    EXPECT_EQ(portrait->Sample(0.4f, 0.4f), Blue);
    // Column 28 and row 28 are the same place as Pixel(-0.5f, 0.5f), so a picture of the screen
    // must agree with the display.
    EXPECT_EQ(Graphics::screen()->At(28, 28)[0], 255);
}

TEST_F(PainterTest, ALowQualityShowsTheSceneInTheSamePlaceWithFewerPixels) {
    Card({-2, -1, 0}, Red);
    // WorldToScreen counts y from the bottom but the picture counts rows from the top. Half of
    // full red is enough, because enlarging a smaller image may blur the edges.
    auto isRedAt = [&](Vec3 place) {
        Vec3 pixel = camera->WorldToScreen(place);
        auto picture = display.Read();
        return picture->At(int(pixel.x), picture->height - 1 - int(pixel.y))[0] > 127;
    };
    // The odd sizes can't be divided evenly, so rounding in a smaller image could shift the scene
    // there.
    for (auto [width, height] : {std::pair(64, 64), {97, 53}, {333, 210}}) {
        Screen->width = width;
        Screen->height = height;
        Screen->quality = ScreenState::BestQuality;
        display.Draw();
        auto best = display.Read()->pixels;
        for (int quality : {0, 1}) {
            SCOPED_TRACE(testing::Message() << width << 'x' << height << ", quality " << quality);
            Screen->quality = quality;
            display.Draw();
            constexpr float nearEdge = 0.3f;
            // The card covers x = -4 to 0 and y = -1 to 3. At its right edge, for example, -0.3
            // must be red and 0.3 must not.
            for (float side : {-4.f, 0.f}) {
                EXPECT_EQ(isRedAt({side - nearEdge, 1, 0}), side == 0);
                EXPECT_EQ(isRedAt({side + nearEdge, 1, 0}), side != 0);
            }
            EXPECT_TRUE(isRedAt({-2, 3 - nearEdge, 0}));
            EXPECT_FALSE(isRedAt({-2, 3 + nearEdge, 0}));
            EXPECT_NE(display.Read()->pixels, best) << "nothing was saved";
            EXPECT_EQ(Graphics::screen()->pixels, best) << "pictures that players keep are as good as ever";
            // Taking the full picture at the best quality must not leave that quality switched on
            // for the game.
            EXPECT_EQ(Screen->quality, quality);
        }
    }
}

TEST_F(PainterTest, AThinFloorHidesMarksBelowItAtAnyQuality) {
    // Tilted by 45 degrees, the mark lies only about 0.14 units below the plane of the floor, so a
    // small error in depth would let it show through.
    auto floor = Card({0, -2, 0}, Green), mark = Card({0, -2, 0.2f}, Red, "Custom/Ground Mark");
    for (auto& card : {floor, mark}) card->object->SetAngles({45, 0, 0});
    for (int quality : {ScreenState::BestQuality, 0}) {
        Screen->quality = quality;
        display.Draw();
        EXPECT_EQ(Pixel(0, 0), 0x00ff00u) << "quality " << quality;
    }
}

TEST_F(PainterTest, PreparingShadersDoesNotChangeTheScreen) {
    auto empty = Card({-2, 0, 5}, {}, "Unlit/Transparent Colored");
    empty->materials[0]->SetTexture("_MainTex", New<RenderTexture>(8, 8)); // no camera has rendered to it yet
    Card({2, 0, 1}, Red, "Unlit/Transparent Colored");
    for (int frame = 0; frame < 100; ++frame) display.Draw(); // each also prepares one more combination of settings
    // The left card must not show leftover memory from its empty texture, and the right one must
    // still be there after all the preparations.
    EXPECT_EQ(Pixel(-2, 2), 0u);
    EXPECT_EQ(Pixel(2, 2), 0xff0000u);
}

TEST_F(PainterTest, LightAndFogColourWhatTheyReach) {
    Card({0, -2, 5}, {});
    Atmosphere->sky = Atmosphere->equator = Atmosphere->ground = {0.2f, 0.2f, 0.2f};
    auto sun = SceneObject::Create("Sun")->Add<Light>([](auto& l) { l.color = Red; });
    display.Draw();
    // The surroundings give 0.2, or 0x33, to each channel. The sun adds full red, which is cut off
    // at 0xff.
    EXPECT_EQ(Pixel(0, 0), 0xff3333u);
    sun->object->SetAngles({0, 180, 0}); // shines on the other side
    display.Draw();
    EXPECT_EQ(Pixel(0, 0), 0x333333u);
    auto lamps = SceneObject::Create("Lamps"), others = SceneObject::Create("Others", lamps);
    // One green lamp and eight black ones. The black ones give no light but compete with the green
    // one for a place among the lamps that are used.
    constexpr int oneTooMany = 9;
    for (int i = 0; i < oneTooMany; ++i)
        SceneObject::Create("Lamp", i ? others : lamps)->Add<Light>([&](auto& l) {
            l.kind = Light::Kind::Lamp;
            l.color = i ? Color{0, 0, 0} : Green;
        });
    auto shadeWithOthers = [&](float farther) { // moves the other lamps away from what the camera looks at
        others->position.z = -farther;
        display.Draw();
        return Pixel(0, 0);
    };
    EXPECT_EQ(shadeWithOthers(0), 0x333333u) << "the other lamps are about to replace it";
    // Only the green channel differs between these pixels, so comparing the whole numbers compares
    // the light of the green lamp.
    EXPECT_LT(shadeWithOthers(0.2f), shadeWithOthers(2)) << "it fades out gradually";
    // Moved by 10, the black lamps are at z = -10, right where the camera is. If lamps were chosen
    // by their distance to the camera, they would displace the green one.
    EXPECT_EQ(shadeWithOthers(10), shadeWithOthers(2)) << "lamps near the camera aren't near what it sees";
    DestroyNow(lamps);
    Atmosphere->fog = true;
    Atmosphere->fogStart = 5;
    Atmosphere->fogEnd = 15;
    Atmosphere->fogColor = Blue;
    camera->orthographic = false;
    display.Draw();
    EXPECT_EQ(Pixel(0, 0), 0x0000ffu) << "it is 15 units away";
    Atmosphere->fogMode = FogMode::ExponentialSquared;
    Atmosphere->fogDensity = 0.001f;
    // Lying flat, the card reaches from z = -20 to 5, one unit below the camera at z = -10. The
    // thin fog takes away far less than one colour step at these distances, so the light of the
    // surroundings must remain as it is.
    auto rail = Card({0, -1, -20}, {});
    rail->object->scale.y = 25;
    rail->object->SetAngles({90, 0, 0});
    display.Draw();
    EXPECT_EQ(Pixel(0, -2), 0x333333u) << "the rail begins behind the camera";
}

TEST_F(PainterTest, SeenFromAboveRoofsHaveSnowAndHighObjectsLongShadows) {
    // Looking straight down, the picture's upward direction is the world's z, and x stays as it
    // was. The second argument of Pixel is therefore a z here.
    camera->object->position = {0, 10, 0};
    camera->object->SetAngles({90, 0, 0});
    camera->background = Red;
    auto tower = SceneObject::Create("Tower");
    tower->Add<MeshFilter>(
        [](auto& f) { f.mesh = ParseModel(ParseSettings("shadow\nbox size=1,3,1 color=0000FF shade=1", "tower")); });
    tower->Add<MeshRenderer>();
    Card({0, 1, 2}, Blue, "Custom/Water")->object->SetAngles({90, 0, 0});
    display.Draw();
    EXPECT_EQ(Pixel(0, 0), 0x0000ffu);
    EXPECT_EQ(Pixel(2.5f, 0), 0xff0000u) << "the sun is right above the tower, which has no shadow";
    // The shadow now falls to the right. The tower is 3 units high, enough for its shadow to reach
    // beyond x = 2.5, while the left side stays bright.
    Atmosphere->shadowFall = {1, 0};
    Atmosphere->snow = 1;
    display.Draw();
    EXPECT_EQ(Pixel(0, 0), 0x9496ffu);
    EXPECT_EQ(Pixel(0, 3), 0x0000ffu) << "snow melts on water";
    // The ground is pure red, so any number below 0xe00000 means that it has been darkened.
    EXPECT_LT(Pixel(2.5f, 0), 0xe00000u);
    EXPECT_EQ(Pixel(-2.5f, 0), 0xff0000u);
    // The tower covers x = -6 to -5 while the frame begins at -4. It must still be drawn for its
    // shadow, although it can't be seen itself.
    tower->position.x = -5.5f;
    display.Draw();
    EXPECT_LT(Pixel(-3.5f, 0), 0xe00000u) << "the shadow of an object beside the frame";
    tower->position.x = 0;
    tower->SetAngles({0, 0, -45});
    // This card is the ground at height 0. A shadow that leaned to the right with its tower would
    // sink below the card and be hidden.
    Card({2, 0, -2}, Red, "Custom/Unlit")->object->SetAngles({90, 0, 0});
    display.Draw();
    EXPECT_LT(Pixel(2.5f, 0), 0xe00000u) << "the shadow stays on the ground when its object leans over";
}

TEST_F(PainterTest, APortraitHasItsOwnLightInAnyWeather) {
    constexpr int stage = 8;
    Atmosphere->sky = Atmosphere->equator = Atmosphere->ground = {0, 0, 0};
    Atmosphere->fog = true;
    Atmosphere->fogEnd = 0.5f;
    Atmosphere->fogColor = Blue;
    camera->hasFogBackground = true;
    SceneObject::Create("Moon")->Add<Light>([](auto& l) { l.color = Green; });
    SceneObject::Create("Spot")->Add<Light>([](auto& l) {
        l.color = Red;
        l.cullingMask = {1u << stage};
    });
    Card({0, -2, 5}, {})->object->layer = stage;
    auto eye = SceneObject::Create("Portrait")->Add<Camera>([](auto& c) {
        c.cullingMask = {1u << stage};
        c.ambient = {0, 0.2f, 0};
        c.targetTexture = New<RenderTexture>(8, 8);
    });
    display.Draw();
    eye->targetTexture->Fetch();
    // Red comes from the spot and 0x33 of green from the camera's own ambient light. The moon
    // would raise green to 0xff, and the fog, which is complete after 0.5 units, would turn the
    // card blue.
    EXPECT_EQ(eye->targetTexture->Sample(0.5f, 0.5f), Color::Of(0xff3300));
    EXPECT_EQ(Pixel(3.5f, 3.5f), 0x0000ffu) << "the sky has the fog's colour";
    // The spot lights only the stage's layer, so it must not be taken for the sun of the main
    // camera.
    EXPECT_EQ(Light::SunFor(*camera)->object->name, "Moon");
}

// Makes an opaque picture from rows of 0xRRGGBB, the top row first. There must be at least one
// row, and all must be as long as the first, which sets the size. The cast keeps the lowest 8
// bits: 0x00ff00 becomes 0, 255, 0, 255.
Ref<gfx::Image> PictureOf(std::vector<std::vector<uint32_t>> rows) {
    auto picture = New<gfx::Image>(int(rows[0].size()), int(rows.size()));
    auto* channel = picture->pixels.data();
    for (auto& row : rows)
        for (uint32_t rgb : row)
            for (uint32_t value : {rgb >> 16, rgb >> 8, rgb, 255u}) *channel++ = uint8_t(value);
    return picture;
}

TEST_F(PainterTest, ShadersUseTheValuesThatTheGameSets) {
    constexpr uint32_t white = 0xffffff, red = 0xff0000, green = 0x00ff00, nothing = 0;
    // Each case sets one value on a white card and gives the colours expected at x = -1 and x = 1.
    // A tint of 0.5 leaves a channel unchanged, so 0.1 gives 0.2, or 0x33. The range for clipping
    // has an effect only in the shader made for it.
    struct {
        const char* shader;
        Action<Material&> set;
        uint32_t left, right;
    } cases[] = {
        {"Custom/Prop", [](auto& m) { m.SetTexture("_SecondaryTex", PictureOf({{red}})); }, red, red},
        {"Custom/Prop", [](auto& m) { m.SetColor("_TintColor", {0.5f, 0, 0.1f, 0.5f}); }, 0xff0033, 0xff0033},
        {"Custom/Prop - HardClipX", [](auto& m) { m.SetVector("_XRange", {0, 9}); }, nothing, white},
        {"Custom/Prop", [](auto& m) { m.SetVector("_XRange", {0, 9}); }, white, white},
        {"Custom/Prop", // the card stands on the cells x = -2 to 2 of the row z = 0
            [](auto& m) { m.SetTexture("_OccupantTex", PictureOf({{0, 0, 0, 0}, {0, red, 0, green}})); }, red, green},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        auto card = Card({0, -2, 0}, {}, c.shader);
        c.set(*card->OwnMaterial());
        display.Draw();
        EXPECT_EQ(Pixel(-1, 0), c.left);
        EXPECT_EQ(Pixel(1, 0), c.right);
        // Cards of all cases stand in the same place, so one that stayed would cover or show
        // behind the next.
        DestroyNow(card->object);
    }
}

TEST_F(PainterTest, EyesAndMouthShowTheirOwnFramesOfASheet) {
    auto face = Card({0, -2, 0}, {}, "Custom/Character Face");
    face->object->SetAngles({0, 180, 0});
    // Each patch has the same texture position at all corners and so shows a single colour of the
    // sheet: the eyes the upper left one, the mouth the upper right one.
    face->Get<MeshFilter>()->mesh = ParseModel(ParseSettings("patch span=-40,40,5,50 uv=0.25,0.75,0.25,0.75 shade=1\n"
                                                             "patch span=-40,40,-50,-5 uv=0.75,0.75,0.75,0.75 shade=1",
        "face"));
    auto material = face->OwnMaterial();
    material->SetTexture("_ExprTex", PictureOf({{0xff0000, 0x00ff00}, {0x0000ff, 0xffff00}}));
    auto eyesAndMouth = [&](Vec4 offset) {
        material->SetVector("_UVOffset", offset);
        display.Draw();
        return std::pair(Pixel(0, 1), Pixel(0, -1));
    };
    // The first two numbers move the eyes and the last two the mouth. Moving the eyes down by half
    // a sheet changes red to blue, while the mouth keeps its green.
    EXPECT_EQ(eyesAndMouth({0, -0.5f, 0, 0}), std::pair(0x0000ffu, 0x00ff00u));
    EXPECT_EQ(eyesAndMouth({0, 0, 0, -0.5f}), std::pair(0xff0000u, 0xffff00u));
}

TEST_F(PainterTest, AKeywordAddsRimLightToAnyShader) {
    auto tree = Card({1.5f, -2, -9}, {0, 0, 0}, "Custom/Tree"); // so near that it is seen at an angle
    tree->OwnMaterial()->SetColor("_RimColor", Red);
    display.Draw();
    // This point is 3 units beside the camera and 1 ahead, about 72 degrees from straight on. The
    // tree is black, so any red must be rim light, and the rim colour alone must not switch it on.
    EXPECT_EQ(Pixel(3, 0), 0u);
    tree->OwnMaterial()->SetKeyword("RIMLIGHT_ON", true);
    display.Draw();
    EXPECT_GT(Pixel(3, 0), 0x400000u);
}

TEST_F(PainterTest, TreesBendWithTheWind) {
    Card({0, -3, 5}, Red, "Custom/Tree");
    display.Draw();
    EXPECT_EQ(Pixel(-1.5f, 0.5f), 0xff0000u);
    GlobalValues->SetVector("_WindSpeed", {2, 0, 0, 0});
    display.Draw();
    EXPECT_EQ(Pixel(-1.5f, 0.5f), 0u);
    // The card ends at x = 2 without wind, so its top has moved at least 0.8 units. Half a unit
    // above the foot it must move less than 0.5, or the next check would miss it.
    EXPECT_EQ(Pixel(2.8f, 0.5f), 0xff0000u);
    EXPECT_EQ(Pixel(-1.5f, -2.5f), 0xff0000u) << "the foot of the tree stays in place";
}
}
