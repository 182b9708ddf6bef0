#include "engine/render/atmosphere.h"
#include "engine/render/camera.h"
#include "engine/render/display.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/meshes/shapes.h"
#include "engine/render/screen.h"
#include "game_test.h"

#ifdef __SANITIZE_ADDRESS__
extern "C" int dlclose(void*);

int dlclose(void*) { return 0; } // drivers stay loaded, or the leak check cannot name their memory
#endif

namespace {
struct SmallScreen : GameTest {
    SmallScreen() { Screen->width = Screen->height = 64; }
};

struct PainterTest : SmallScreen {
    PainterTest() {
        Atmosphere->sky = Atmosphere->equator = Atmosphere->ground = {1, 1, 1};
        camera->orthographic = true; // 8 pixels are a unit, the middle of the screen is 0, 0
        camera->orthographicSize = 4;
        camera->background = {0, 0, 0};
        camera->object->position = {0, 0, -10};
    }

    Ptr<MeshRenderer> Card(Vec3 at, Color color, const char* shader = "Custom/Prop") {
        auto o = SceneObject::Create("card");
        o->position = at;
        o->scale = {4, 4, 1};
        o->Add<MeshFilter>([](auto& f) { f.mesh = New<Mesh>(Shapes::Card()); });
        auto material = New<Material>(shader);
        material->SetColor("_Color", color);
        return o->Add<MeshRenderer>([&](auto& r) { r.materials = {material}; });
    }

    uint32_t Pixel(float x, float y) { // of the last picture, at a place of the world
        auto picture = display.Read();
        auto* p = picture->At(int(32 + x * 8), int(32 - y * 8));
        return uint32_t(p[0] << 16 | p[1] << 8 | p[2]);
    }

    Ptr<Camera> camera = SceneObject::Create("Camera")->Add<Camera>();
    gfx::Display display{true};
};

constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

TEST_F(PainterTest, DrawsWhatStandsBeforeTheRest) {
    auto red = Card({-2, 0, 5}, Red), green = Card({0, 0, 2}, Green);
    display.Draw();
    EXPECT_EQ(Pixel(-3, 1), 0xff0000u);
    EXPECT_EQ(Pixel(-1, 1), 0x00ff00u);
    EXPECT_EQ(Pixel(-3, -1), 0u) << "cards stand on their place";
    green->OwnMaterial()->SetShader("Custom/Prop - Transparent");
    green->OwnMaterial()->SetFloat("_Alpha", 0.2f);
    red->object->layer = 4;
    display.Draw();
    EXPECT_EQ(Pixel(-1, 1), 0xcc3300u) << "the green one lets red through";
    camera->cullingMask = {~(1u << 4)};
    display.Draw();
    EXPECT_EQ(Pixel(-1, 1), 0x003300u);
}

TEST_F(PainterTest, ACameraDrawsOnATextureThatOthersShow) {
    auto inner = SceneObject::Create("Inner");
    inner->position = {0, 5000, 0};
    auto eye = inner->Add<Camera>([](auto& c) {
        c.orthographic = true;
        c.orthographicSize = 4;
        c.background = {0, 0, 1};
    });
    Card({0, 5000, 5}, Red); // the upper half of its picture, right of the middle
    Card({2, 5000, 4}, Green);
    eye->targetTexture = New<RenderTexture>(32, 32);
    eye->Render();
    auto screen = Card({0, -2, 0}, {});
    screen->materials[0]->SetTexture("_MainTex", eye->targetTexture);
    DestroyNow(inner); // drawn once, shown for good
    display.Draw();
    EXPECT_EQ(Pixel(-0.5f, 0.5f), 0xff0000u);
    EXPECT_EQ(Pixel(1, 0.5f), 0x00ff00u);
    EXPECT_EQ(Pixel(-0.5f, -0.5f), 0x0000ffu) << "not upside down";
    auto portrait = As<RenderTexture>(screen->materials[0]->GetTexture("_MainTex"));
    portrait->Fetch();
    EXPECT_EQ(portrait->Sample(0.4f, 0.6f), Red);
    EXPECT_EQ(portrait->Sample(0.4f, 0.4f), Blue);
    EXPECT_EQ(Graphics::screen()->At(28, 28)[0], 255);
}

TEST_F(PainterTest, WhatIsShownForTheFirstTimeDisturbsNothing) {
    auto empty = Card({-2, 0, 5}, {}, "Unlit/Transparent Colored");
    empty->materials[0]->SetTexture("_MainTex", New<RenderTexture>(8, 8)); // that no camera has drawn yet
    Card({2, 0, 1}, Red, "Unlit/Transparent Colored");
    display.Draw();
    EXPECT_EQ(Pixel(-2, 2), 0u);
    EXPECT_EQ(Pixel(2, 2), 0xff0000u);
}

TEST_F(PainterTest, LightAndFogColourWhatTheyReach) {
    Card({0, -2, 5}, {});
    Atmosphere->sky = Atmosphere->equator = Atmosphere->ground = {0.2f, 0.2f, 0.2f};
    auto sun = SceneObject::Create("Sun")->Add<Light>([](auto& l) { l.color = Red; });
    display.Draw();
    EXPECT_EQ(Pixel(0, 0), 0xff3333u);
    sun->object->SetAngles({0, 180, 0}); // shines on the other side
    display.Draw();
    EXPECT_EQ(Pixel(0, 0), 0x333333u);
    Atmosphere->fog = true;
    Atmosphere->fogStart = 5;
    Atmosphere->fogEnd = 15;
    Atmosphere->fogColor = Blue;
    camera->orthographic = false;
    display.Draw();
    EXPECT_EQ(Pixel(0, 0), 0x0000ffu) << "15 away";
}

TEST_F(PainterTest, TreesBendWithTheWind) {
    Card({0, -3, 5}, Red, "Custom/Tree");
    display.Draw();
    EXPECT_EQ(Pixel(-1.5f, 0.5f), 0xff0000u);
    GlobalValues->SetVector("_WindSpeed", {2, 0, 0, 0});
    display.Draw();
    EXPECT_EQ(Pixel(-1.5f, 0.5f), 0u);
    EXPECT_EQ(Pixel(2.8f, 0.5f), 0xff0000u);
    EXPECT_EQ(Pixel(-1.5f, -2.5f), 0xff0000u) << "the foot stays";
}
}
