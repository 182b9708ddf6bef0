/*
 * Checks how the sky follows from time, weather, the player's level and the place, and how it
 * shapes light, fog, particles, snow and wind. The fixture replaces the weather table and the
 * cycle lengths, and counts time from the creation of the town. Tests either jump to a minute and
 * have the sky chosen at once, or let frames pass so that a change blends in. Results are read
 * from the environment controller and from the shared Atmosphere and GlobalValues, which the
 * controller fills.
 */
#include "core/config/game_config.h"
#include "engine/render/library.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include "protocol/constant.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "town_map_test.h"
#include "world/environment/environment_controller.h"
#include "world/environment/sky_manager.h"
#include "world/interiors/house_yard.h"
#include "world/interiors/indoor_beauty_shop.h"
#include "world/scene/ground.h"

namespace {
struct SkyTest : TownMapTest {
    using enum E_SKY_STATE;
    SkyManager& sky = SkyManager::Instance();
    Ptr<EnvironmentController> environment = scene.EnvironmentController;
    Ref<TownData> town = DataManager::Instance().Town;

    // Sets one hour each of clear sky, rain and snow, then two of petals; and two hours of day, then one of night.
    SkyTest() {
        using enum Blueprint::ConstantType;
        Row<Blueprint::Constant>(WeatherUpdateCoolTimeMinute)->Value = "60";
        Row<Blueprint::Constant>(DayCoolTimeMinute)->Value = "120";
        Row<Blueprint::Constant>(NightCoolTimeMinute)->Value = "60";
        Row<Blueprint::Constant>(PosySpecialCount)->Value = "100";
        SetTable(New<Map<int32_t, Ref<Blueprint::Weather>>>());
        for (int id = 1; id <= 4; ++id) {
            auto row = New<Blueprint::Weather>();
            row->WeatherEffet = Blueprint::TownWeatherType(id - 1);
            Table<Blueprint::Weather>().insert_or_assign(id, row);
        }
        // At a low level the sky stays clear, as the test with level 10 shows, so the cycles need
        // an experienced player.
        me->Level = Veteran;
        town->TownCreatedAt = LocalClock::Now();
    }

    // Applies the sky for that minute at once, without a blend, and returns the preset now in use.
    // Minutes may be negative, for a time before the town existed.
    E_SKY_STATE SkyAt(int minutes) {
        LocalClock::Set(town->TownCreatedAt + Minutes(minutes));
        sky.UpdateSky();
        return environment->CurrentPreset();
    }
    void Pass(float seconds) {
        // The sky manager is updated by hand before each frame of half a second, so Pass(11) makes
        // 22 updates.
        for (float t = 0; t < seconds; t += 0.5f) {
            sky.Update();
            RunFrames(1, 0.5f);
        }
    }
    Ptr<ParticleSystem> Effect(const std::string& path) const {
        return scene.TownCamera->Find(path)->Get<ParticleSystem>();
    }
};
}

TEST_F(SkyTest, WeatherAndNightRepeatInCyclesThatBeginWithTheTown) {
    // Weather repeats after 300 minutes, day and night after 180. A boundary still belongs to the
    // period before it: 60 is clear, 61 rainy. Minute 150 is in the hour of snow and in the night
    // from 120 to 180. Minute 301 starts the weather anew, but is 121 minutes into its day, so it
    // is night.
    std::pair<int, E_SKY_STATE> cases[] = {{-5, Outdoor_ClearDay}, {60, Outdoor_ClearDay}, {61, Outdoor_RainyDay},
        {150, Outdoor_SnowyNight}, {180, Outdoor_SnowyNight}, {181, Outdoor_SakuraDay}, {241, Outdoor_SakuraDay},
        {301, Outdoor_ClearNight}};
    for (auto [minutes, state] : cases) EXPECT_EQ(Name(SkyAt(minutes)), Name(state)) << minutes;
    EXPECT_TRUE(sky.IsNight());
    SkyAt(150);
    EXPECT_EQ(sky.GetWeather(), Blueprint::TownWeatherType::Snowy);
}

TEST_F(SkyTest, NewPlayersAndTheNpcHaveClearDaysAndRoomsHaveTheirOwnSkies) {
    me->Level = 10;
    EXPECT_EQ(SkyAt(150), Outdoor_ClearDay);
    // The level is still 10, yet with this setting the weather returns. Minute 61 would be daytime
    // by the cycle, so the night comes from the setting.
    town->TownDayNightState = Orvo::TownDayNightState::NightAlways;
    EXPECT_EQ(SkyAt(61), Outdoor_RainyNight);

    GameManager->SetCurrentScene(0, 1, {IdentifierType::House, 1}, 1, {IdentifierType::HouseInterior, 1}, 1, 0);
    EXPECT_EQ(SkyAt(61), Indoor_RainyNight);
    // A beauty shop among the interiors is enough to switch from the indoor skies to their
    // WizardHouse counterparts.
    SceneObject::Create("Salon", scene.InteriorGroup)->Add<IndoorBeautyShop>();
    EXPECT_EQ(SkyAt(61), WizardHouse_RainyNight);
    // The NPC's town overrides both the permanent night and the salon.
    town->ID = GameConfig::Contents::NpcTownID;
    EXPECT_EQ(SkyAt(61), Indoor_ClearDay);
}

TEST_F(SkyTest, WeatherAndNightChangeWhileThePlayerIsInTheTown) {
    // Night now begins at minute 90, in the middle of the rain from 60 to 120, so weather and
    // night change separately.
    Row<Blueprint::Constant>(Blueprint::ConstantType::DayCoolTimeMinute)->Value = "90";
    SkyAt(59);
    for (auto [minutes, state] : {std::pair(60.1, Outdoor_RainyDay), {90.1, Outdoor_RainyNight}}) {
        LocalClock::Set(town->TownCreatedAt + Minutes(minutes));
        // The sky is not requested here; the regular updates have to notice the new time by
        // themselves.
        Pass(1);
        EXPECT_EQ(Name(sky.GetCurrentSkyState()), Name(state));
    }
}

TEST_F(SkyTest, EveryStateHasAPreset) {
    for (int state = int(Indoor_ClearDay); state <= int(WizardHouse_SakuraNight); ++state)
        EXPECT_TRUE(environment->GetEnvironmentSetting(E_SKY_STATE(state))) << Name(E_SKY_STATE(state));
    EXPECT_TRUE(environment->GetEnvironmentSetting(CameraBooth) && environment->GetEnvironmentSetting(SceneAvatar));
}

TEST_F(SkyTest, AVisibleChangeOfTheSkyTakesTwentySeconds) {
    // Minute 119 is the last one of rain by day. At 121 both the snow and the night have begun, so
    // a single blend covers both changes.
    SkyAt(119);
    auto rain = Effect("FX_Weather/FX_EnvironRain"), snow = Effect("FX_Weather/FX_EnvironSnow");
    auto &from = *environment->GetEnvironmentSetting(Outdoor_RainyDay),
         &to = *environment->GetEnvironmentSetting(Outdoor_SnowyNight);
    Pass(5);
    EXPECT_EQ(Atmosphere->fogColor, from.fogColor);
    EXPECT_TRUE(rain->Count() > 0 && !snow->emits);

    LocalClock::Set(town->TownCreatedAt + Minutes(121));
    // Eleven seconds bring the blend exactly to its middle: rain has 500 of its 1000 particles,
    // and light and snow are at the mean of both presets. Another eleven complete it.
    Pass(11);
    EXPECT_EQ(rain->maxParticles, 500);
    EXPECT_FLOAT_EQ(snow->maxEmission, 25);
    EXPECT_FLOAT_EQ(environment->light->intensity, (from.lightIntensity + to.lightIntensity) / 2);
    EXPECT_FLOAT_EQ(Atmosphere->snow, to.snow / 2);
    Pass(11);
    EXPECT_FALSE(rain->emits);
    EXPECT_NEAR(Atmosphere->sky.b, to.ambientSkyColor.b, 1e-5f);
    EXPECT_EQ(scene.GetGround()->LuminanceForPointLight.Get(), 1);
    EXPECT_EQ(GlobalValues->GetFloat("_LampLuminance"), 1);

    SkyAt(61);
    EXPECT_EQ(rain->maxParticles, 1000) << "faded effects return at full strength";
    // The second change comes five seconds into the first, while rain is still fading. It must be
    // switched off although it belongs to neither side of the new blend.
    for (auto next : {Blueprint::TownWeatherType::Snowy, Blueprint::TownWeatherType::Sakura}) {
        sky.UpdateSky(next, SkyManager::DAY_TIME, SkyManager::VARIATION_TIME);
        Pass(5);
    }
    EXPECT_FALSE(rain->emits) << "it was fading when the next change came";
    SkyAt(61);
    GameConfig::CurrentSetting->HideWeatherEffect = true;
    // Makes the controller apply the changed setting in the next frame; particles already in the
    // air have to vanish as well.
    environment->updateNow = true;
    RunFrames(1);
    EXPECT_FALSE(rain->emits || rain->Count() > 0);
    sky.UpdateSky(Blueprint::TownWeatherType::Snowy, SkyManager::DAY_TIME, SkyManager::VARIATION_TIME);
    Pass(5);
    EXPECT_FALSE(rain->emits || snow->emits) << "the next weather stays hidden, too";

    DestroyNow(environment->object);
    EXPECT_FALSE(Atmosphere->fog) << "the next scene has its own sky";
}

TEST_F(SkyTest, LightComesFromBehindTheCameraAndMatchesTheShadows) {
    for (auto state : {Outdoor_ClearDay, Outdoor_ClearNight})
        for (float yaw : {0.f, 60.f, 150.f, 330.f}) {
            environment->ApplyEnvironment(state);
            scene.TownCamera->SetAngles({35, yaw, 0});
            environment->Update();
            const Vec3 light = environment->light->object->Forward(), ahead = scene.TownCamera->Forward(),
                       right = scene.TownCamera->Right();
            // 0.6 allows the light to deviate by about 53 degrees from the view direction.
            EXPECT_GT(Dot(light, ahead), 0.6f) << Name(state) << yaw;
            // A product of at least zero means that the light and the shadows lean to the same
            // side of the screen.
            EXPECT_GE(Dot(light, right) * Dot(Atmosphere->shadowFall, Vec2{right.x, right.z}), 0) << Name(state) << yaw;
        }
}

TEST_F(SkyTest, SnowLiesInTheTownAndOutsideARoomButNotInside) {
    environment->ApplyEnvironment(Outdoor_SnowyDay);
    EXPECT_GT(Atmosphere->snow, 0.5f);
    // The -1 tells a material without a _Snow value apart from one that sets it to 0, so the
    // setting must really be there.
    for (const char* thing : {"Lucky Clover", "GemRuby", "Rose Red", "Letter Advert", "Chest Golden", "Wild Tulip"})
        EXPECT_EQ(Library::Model(thing)->materials[0]->GetFloat("_Snow", -1), 0) << thing << " is known by its colour";
    for (Vec3 side : Library::Model("CowPasture Floor")->normals)
        EXPECT_GT(side.y, 0.9f) << "no snow lies there: a green line around the pasture";
    GameManager->SetCurrentScene(0, 1, {IdentifierType::House, 1}, 1, {IdentifierType::HouseInterior, 1}, 1, 0);
    auto room = SceneObject::Create("Room", scene.InteriorGroup), lawn = SceneObject::Create("Lawn", room);
    auto surface = lawn->Add<MeshRenderer>([](auto& r) { r.materials = {New<Material>()}; });
    room->Add<HouseYard>([&](auto& yard) { yard.target = lawn; });
    RunFrames(1);
    // Indoors the general snow stays at 0, and the yard's own material carries it instead. The
    // rainy state comes second to check that the snow is taken away again.
    for (auto [state, snows] : {std::pair(Indoor_SnowyNight, true), {Indoor_RainyNight, false}}) {
        environment->ApplyEnvironment(state);
        EXPECT_EQ(Atmosphere->snow, 0);
        EXPECT_EQ(surface->materials[0]->GetFloat("_Snow") > 0.5f, snows);
    }
}

TEST_F(SkyTest, FogThinsOutTowardsAClearSky) {
    EnvironmentSetting clear, foggy;
    clear.fogDensity = 5; // ignored without fog
    clear.fogColor = {1, 0, 0};
    foggy.fogEnable = true;
    foggy.fogDensity = 0.02f;
    // The clear side counts as density 0 despite its 5, so the middle is half of 0.02.
    EXPECT_FLOAT_EQ(EnvironmentSetting::Blend(clear, foggy, 0.5f).fogDensity, 0.01f);
    EXPECT_TRUE(EnvironmentSetting::Blend(foggy, clear, 0.9f).fogEnable);
    // The fog colour comes entirely from the foggy side in both directions; mixing would tint the
    // fog with the unused red.
    EXPECT_EQ(EnvironmentSetting::Blend(clear, foggy, 0.5f).fogColor, foggy.fogColor);
    EXPECT_EQ(EnvironmentSetting::Blend(foggy, clear, 0.5f).fogColor, foggy.fogColor);
    EXPECT_FALSE(EnvironmentSetting::Blend(foggy, clear, 1).fogEnable);
}

TEST_F(SkyTest, GustsAndCalmsAlternateWithSmoothTransitions) {
    auto wind = environment->Get<WindController>();
    RunFrames(1);
    // Mild has 0 as its second value and must not occur. Calm lasts 5 s and Wild 8 s, so the 300
    // frames of 0.05 s, 15 s in total, end in a second calm. Frame 240, at about 12 s, lies within
    // the wild spell.
    wind->ApplyWindStyles(
        {{WindPresets::Calm, 9, {5, 5}}, {WindPresets::Mild, 0, {1, 1}}, {WindPresets::Wild, 1, {8, 8}}});
    Texts spells;
    for (int frame = 0; frame < 300; ++frame) {
        Vec2 before = wind->GetFinalWind();
        // Such a request must neither restart the current spell nor make the wind jump, which the
        // limit per frame below would catch.
        environment->updateNow = frame % 50 == 0; // as the HUD requests whenever it has changed
        RunFrames(1, 0.05f);
        if (spells.empty() || spells.back() != Name(wind->currentPreset)) spells.push_back(Name(wind->currentPreset));
        if (frame == 240) {
            EXPECT_EQ(GlobalValues->GetFloat("_WindPower"), wind->GetWindSetting(WindPresets::Wild)->windPower);
        }
        EXPECT_LT(Length(wind->GetFinalWind() - before), 0.12f) << frame;
    }
    EXPECT_EQ(spells, (Texts{"Calm", "Wild", "Calm"}));
    EXPECT_EQ(GlobalValues->GetVector("_WindSpeed").x, wind->GetFinalWind().x);
}

TEST_F(SkyTest, AFewRosesDoNotEndABigRain) {
    auto small = Effect("FX_RoseRain"), big = Effect("FX_1000RoseRain");
    sky.ShowRoseRain(1);
    EXPECT_TRUE(small->On() && !big->On());
    // The fixture sets PosySpecialCount to 100, so this count brings the big rain. The single rose
    // after it must not replace it with the small one.
    sky.ShowRoseRain(100);
    sky.ShowRoseRain(1);
    EXPECT_TRUE(!small->On() && big->On());
    sky.HideRoseRain();
    GameConfig::CurrentSetting->ShowPosyRain = false;
    sky.ShowRoseRain(100);
    EXPECT_FALSE(small->On() || big->On());
}
