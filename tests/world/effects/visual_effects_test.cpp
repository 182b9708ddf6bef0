// Highlights, fades, lights at night, badges and ornaments.
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "core/locale/padded_string.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "protocol/avatar.h"
#include "time_zone.h"
#include "town_map_test.h"
#include "ui/states/manager/ui_manager.h"
#include "world/decorations/ornaments.h"
#include "world/effects/cue_attraction.h"
#include "world/effects/floating_pictures.h"
#include "world/effects/vfx_light.h"
#include "world/effects/vfx_select.h"
#include "world/effects/vfx_transparent.h"
#include "world/effects/wall_timer.h"
#include "world/environment/sky_manager.h"
#include "world/environment/wind_controller.h"
#include "world/objects/ui_prop_profile.h"
#include "world/production/help_cue.h"
#include "world/scene/attach_template_instance.h"
#include <set>

namespace {
// Helpers shared by the tests below: they build objects from template text and read back the first
// material of a renderer, where the effects swap shaders and change transparency.
struct VisualEffectsTest : ScreenTest {
    static Ptr<SceneObject> Make(const std::string& text) { return Instantiate(ParseTemplate(text)); }
    static Ptr<SceneObject> Thing(const std::string& components) {
        return Make("Thing  @MeshFilter mesh=Bench  @MeshRenderer  " + components);
    }
    static Ref<Material> Shown(Ptr<SceneObject> thing) { return thing->Get<Renderer>()->Materials()[0]; }
    // The second argument makes an ordinary opaque material read as 1, which the tests rely on
    // once an effect has ended.
    static float AlphaOf(Ptr<SceneObject> thing) { return Shown(thing)->GetFloat("_Alpha", 1); }
};

TEST_F(VisualEffectsTest, AHighlightLastsOneSecondAndDoesNotAffectShadowsOrNeighbours) {
    auto thing = Thing("@VFXSelect"), neighbour = Thing("");
    auto before = thing->Get<Renderer>()->materials;
    thing->Get<VFXSelect>()->PlayOnce();
    Run(0.6f);
    // A second call during the highlight must not restart it. The first began at 0 s, and the
    // check below comes at 0.6 + 0.5 = 1.1 s; a restart would keep the highlight until 1.6 s.
    thing->Get<VFXSelect>()->PlayOnce();
    EXPECT_EQ(Shown(thing)->ShaderName(), "Custom/Prop - Selected");
    EXPECT_EQ(Shown(neighbour)->ShaderName(), "Custom/Prop");
    // The last material has to remain the very same object while the first one is swapped.
    EXPECT_EQ(thing->Get<Renderer>()->materials.back(), before.back());
    Run(0.5f);
    EXPECT_EQ(thing->Get<Renderer>()->materials, before);

    // With this shader on the thing, Play has to leave the highlight off instead of swapping the
    // material.
    thing->Get<Renderer>()->OwnMaterial()->SetShader("Custom/Prop - Normal Rim");
    thing->Get<VFXSelect>()->Play();
    EXPECT_FALSE(thing->Get<VFXSelect>()->IsPlaying());
}

TEST_F(VisualEffectsTest, AHighlightDoesNotMakeAFadedThingVisibleAgain) {
    auto thing = Thing("@VFXSelect @VFXFadeOut");
    auto before = Shown(thing);
    thing->Get<VFXSelect>()->PlayOnce();
    thing->Get<VFXFadeOut>()->StartVFX(0.5f);
    // Two frames of 0.125 s are half of the 0.5 s fade, hence an alpha of 0.5 although the
    // highlight started first.
    RunFrames(2, 0.125f);
    EXPECT_NEAR(AlphaOf(thing), 0.5f, 0.01f);
    // By now the one second highlight has run out too. Its end must not put the opaque material
    // back over the finished fade.
    Run(2);
    EXPECT_EQ(Shown(thing)->ShaderName(), "Custom/Prop - Transparent");
    EXPECT_EQ(AlphaOf(thing), 0);
    // Deactivating the thing ends the fade and returns the original material object, so the thing
    // is opaque when it is used again.
    thing->SetActive(false);
    EXPECT_EQ(Shown(thing), before);
    EXPECT_EQ(AlphaOf(thing), 1);
}

TEST_F(VisualEffectsTest, AThingIsTransparentWhileTheCameraRequestsIt) {
    auto thing = Thing("@VFXTransparent");
    auto effect = thing->Get<VFXTransparent>();
    // The request has to be repeated each frame, as it lapses by itself. Twenty frames of 0.05 s
    // make one second, enough to reach the lowest alpha of 0.2.
    auto askFor = [&](int frames) {
        while (frames--) effect->Hide(), RunFrames(1, 0.05f);
    };
    askFor(20);
    EXPECT_FLOAT_EQ(AlphaOf(thing), 0.2f);
    EXPECT_EQ(Shown(thing)->ShaderName(), "Custom/Prop - Transparent");
    // The effect still counts as hidden 0.7 s after the last request; after a full second the
    // opaque shader is back.
    Run(0.7f);
    EXPECT_TRUE(effect->IsHidden());
    Run(0.3f);
    EXPECT_EQ(Shown(thing)->ShaderName(), "Custom/Prop");

    askFor(20);
    // Switching the thing off and on drops the transparency at once, without waiting for the fade
    // back.
    thing->SetActive(false);
    thing->SetActive(true);
    EXPECT_TRUE(!effect->IsHidden() && AlphaOf(thing) == 1);

    effect->SetEnabled(false); // too slim to hide the player
    askFor(5);
    EXPECT_FALSE(effect->IsHidden());

    auto text = Make("Text  @TextMesh text=Anna  @VFXTransparent"), eye = Make("Eye  @Camera");
    effect = text->Get<VFXTransparent>();
    askFor(20);
    std::vector<DrawItem> drawn;
    // The alpha is read from the collected draw item, since that is what the camera would get to
    // draw for the text.
    text->Get<Renderer>()->Collect(*eye->Get<Camera>(), drawn);
    EXPECT_FLOAT_EQ(drawn.at(0).material->CurrentLook().color.a, 0.2f) << "the writing on a sign fades with it";
}

TEST_F(VisualEffectsTest, GlassStaysGlassWhenItsThingIsHighlightedOrFaded) {
    auto thing = Make("Thing  @MeshFilter mesh=\"Palm House\"  @MeshRenderer  @VFXSelect  @VFXTransparent");
    // A multiset compares the shaders without regard to their order but still counts duplicates,
    // so the final comparison notices if one of two equal materials was not restored.
    auto shaders = [&] {
        std::multiset<std::string> names;
        for (auto& material : thing->Get<Renderer>()->Materials()) names.insert(material->ShaderName());
        return names;
    };
    const auto before = shaders();
    ASSERT_TRUE(before.contains("Custom/Glass"));
    thing->Get<VFXSelect>()->PlayOnce();
    // Glass must survive while at least one other shader changes; the second half proves that the
    // effect took place at all.
    EXPECT_TRUE(shaders().contains("Custom/Glass") && shaders() != before);
    // Lets the one second highlight finish, so that the fade starts from the original materials.
    Run(1.1f);
    for (int frame = 0; frame < 20; ++frame) thing->Get<VFXTransparent>()->Hide(), RunFrames(1, 0.05f);
    EXPECT_TRUE(shaders().contains("Custom/Glass") && shaders() != before);
    Run(1.1f);
    EXPECT_EQ(shaders(), before);
}

TEST_F(VisualEffectsTest, AWallSeenFromBehindIsTransparentAndIgnoresTouches) {
    auto camera = Make("Eye angles=0,180,0  @Camera");
    auto wall = Thing("@BoxCollider @VFXTransparentWall");
    wall->Get<Renderer>()->OwnMaterial()->SetShader("Custom/Indoor");
    wall->Get<VFXTransparentWall>()->camera = camera->Get<Camera>();
    // The switch lies between 80 and 100 degrees of camera yaw. The last case also checks the way
    // back from transparent to solid, when the collider has to accept touches again.
    for (auto [yaw, seeThrough] : {std::pair(180.f, false), {80.f, true}, {100.f, false}}) {
        camera->SetAngles({0, yaw, 0});
        // Long enough for the change to finish in either direction before the shader is compared.
        Run(1.2f);
        EXPECT_EQ(Shown(wall)->ShaderName(), seeThrough ? "Custom/Indoor - Transparent" : "Custom/Indoor");
        EXPECT_EQ(wall->Get<BoxCollider>()->Enabled(), !seeThrough);
    }
}

TEST_F(VisualEffectsTest, GlowsAndLampsFollowTheirRatioAndAreOffByDay) {
    Make("Eye 0,2.25,9 angles=0,180,0  @Camera main");
    // The parent is turned by a quarter, so a halo that merely kept its local rotation would fail
    // the check of its forward direction below.
    auto post = Instantiate(LoadTemplate("Bell Post"), Make("Turned angles=0,90,0"));
    auto halo = post->Find("DRT/Halo");
    auto lamp = post->Find("DRT/Lamp")->Get<Light>();
    // Zero stands between two positive ratios, so the lights must also come on again. At 0.5 the
    // lamp has 0.7 * 0.5 = 0.35; at 2 it stops at 0.7, while the alpha of the halo goes on to 2.
    for (float ratio : {0.5f, 0.f, 2.f}) {
        for (auto& effect : post->GetAll<VFXLuminance>()) effect->UpdateRatio(ratio);
        RunFrames(1);
        EXPECT_EQ(halo->Get<Renderer>()->Enabled(), ratio > 0);
        EXPECT_EQ(lamp->Enabled(), ratio > 0);
        EXPECT_EQ(AlphaOf(halo), ratio);
        EXPECT_FLOAT_EQ(lamp->intensity, 0.7f * std::min(ratio, 1.f));
        EXPECT_GT(halo->Forward().z, 0.99f) << "it would be visible beside its lamp";
    }

    auto brightness = [&] { return Shown(halo)->CurrentLook().color.a; };
    auto fader = halo->Add<VFXTransparent>();
    for (int frame = 0; frame < 20; ++frame) fader->Hide(), RunFrames(1, 0.05f);
    post->Get<VFXGlow>()->UpdateRatio(0.5f); // night falls while it is transparent
    // Both effects multiply: a ratio of 0.5 times the transparency of 0.2 gives 0.1. Once the fade
    // has ended, the new ratio of 0.5 has to remain, not the 2 that the loop set last.
    EXPECT_FLOAT_EQ(brightness(), 0.1f);
    Run(1.1f);
    EXPECT_FLOAT_EQ(brightness(), 0.5f);
}

TEST_F(VisualEffectsTest, ABadgeFollowsItsThingAndIsHiddenInTheBirdsEyeView) {
    auto thing = Make("Thing 3,0,4"), badge = Instantiate(LoadTemplate("ICON_3D_Profile"));
    auto picture = badge->Find("DRT");
    badge->Get<UIPropProfile>()->SetData(New<Orvo::AvatarBaseInfo>(), thing, /*height=*/2, /*outdoor=*/true,
        /*width=*/1, /*isWait=*/true, /*isDoing=*/false);
    Run(0.7f);
    // The badge stands at the thing's position plus width on x and height on y: 3 + 1, 0 + 2 and
    // an unchanged 4.
    EXPECT_EQ(picture->WorldPosition(), (Vec3{4, 2, 4}));
    EXPECT_TRUE(badge->Find("DRT/m/mm_Done")->Active() && !badge->Find("DRT/m/mm_Ing")->Active());
    UIManager::Instance().State = UIState::BirdsEyeView;
    // The hiding is still under way after 0.2 s. Going back to the normal state must cancel it, or
    // the picture would end up inactive or at a reduced scale.
    Run(0.2f);
    UIManager::Instance().State = UIState::Normal; // shown again while it is being hidden
    Run(0.7f);
    EXPECT_TRUE(picture->Active() && picture->scale == (Vec3{1, 1, 1}));
    UIManager::Instance().State = UIState::BirdsEyeView;
    Run(0.5f);
    EXPECT_FALSE(picture->Active());
}

TEST_F(VisualEffectsTest, AHelpCueIsHiddenInScreenshotsAndInTheBirdsEyeView) {
    auto cue = HelpCue::Create("FX_TreeSapClickA01", Make("Tree"), {});
    // The target of the show and hide tween is what gets switched off, so its active flag is
    // checked rather than that of the cue.
    auto can = cue->Get<UIPropTweenShowHide>()->target;
    cue->SetWanted(true);
    for (auto state : {UIState::BirdsEyeView, UIState::ScreenShot}) {
        // Each round begins in the normal state, so the cue must also come back after the bird's
        // eye view before the screenshot state is tried.
        UIManager::Instance().State = UIState::Normal;
        Run(0.7f);
        EXPECT_TRUE(can->Active());
        UIManager::Instance().State = state;
        Run(0.5f);
        EXPECT_FALSE(can->Active());
    }
}

TEST_F(VisualEffectsTest, ACueThatIsShownAgainWhileItShrinksStays) {
    auto cue = Make("Facility  @CueAttraction")->Get<CueAttraction>();
    cue->AppearCue(cue->object);
    Run(0.6f);
    cue->DisappearCue();
    Run(0.3f);
    // The cue returns 0.3 s into its shrinking. The unfinished disappearance must neither remove
    // it later nor leave a second child beside it.
    cue->AppearCue(cue->object);
    Run(1);
    ASSERT_EQ(cue->object->Children().size(), 1u);
    EXPECT_EQ(cue->object->Children()[0]->scale, (Vec3{1, 1, 1}));
    cue->DisappearCue();
    Run(0.6f);
    EXPECT_TRUE(!cue->HasCue() && cue->object->Children().empty());
}

TEST_F(VisualEffectsTest, AWallTimerCountsDownWithoutShowingDays) {
    auto clock =
        Make("Room  @WallTimer hour1=C/H1 hour0=C/H0 min1=C/M1 min0=C/M0 sec1=C/S1 sec0=C/S0\n  C  +\"Wall Timer\"");
    // Each digit is a picture chosen by shifting the texture in tenths, so an offset of 0.3 reads
    // as 3. Rounding absorbs the float error.
    auto digits = [&] {
        std::string shown;
        for (auto* name : {"H1", "H0", "M1", "M0", "S1", "S0"})
            shown +=
                std::to_string(std::lround(Shown(clock->Find("C")->Find(name))->GetTextureOffset("_MainTex").x * 10));
        return shown;
    };
    // 26:13:04.5 loses its whole day and shows as 02:13:04. After 5.2 s there are 26:12:59.3 left,
    // so the minute has to roll over as well.
    clock->Get<WallTimer>()->StartTimer(ServerClock->Now() + Hours(26) + Minutes(13) + Seconds(4.5));
    EXPECT_EQ(digits(), "021304");
    Run(5.2f);
    EXPECT_EQ(digits(), "021259");
    // A timer whose end has already passed stays at zero instead of counting on below it.
    clock->Get<WallTimer>()->StartTimer(ServerClock->Now() - Seconds(1));
    Run(2);
    EXPECT_EQ(digits(), "000000");
}

TEST_F(VisualEffectsTest, ATownClockShowsTheTownsTimeOrThatOfTheDevice) {
    const ::TimeZone device(/*hours=*/2);
    DataManager::Instance().Town->TimeZone = Hours(9);
    // The clock is set to 6:30:45 and the town is nine hours ahead, so the hands show 15:30:45.
    // The hour hand stands at 3.5 * 30 = 105 degrees and ignores the seconds, the minute hand at
    // 30.75 * 6 = 184.5, and the second hand at 45 * 6 = 270, in whole seconds.
    LocalClock::Set(DateTime() + Hours(6) + Minutes(30) + Seconds(45.1));
    auto clock = Make("Clock  @Clock hourHand=H minuteHand=M secondHand=S townClock\n  H\n  M\n  S");
    RunFrames(1);
    for (auto [hand, angle] : {std::pair("H", 105.f), {"M", 184.5f}, {"S", 270.f}})
        EXPECT_NEAR(clock->Find(hand)->Angles().z, angle, 0.01f) << hand;
    // Without a zone for the town, the device's two hours apply: 8:30 gives 8.5 * 30 = 255
    // degrees.
    DataManager::Instance().Town->TimeZone = std::nullopt;
    Run(1);
    EXPECT_NEAR(clock->Find("H")->Angles().z, 255, 0.01f) << "half past eight";
}

TEST_F(VisualEffectsTest, ATemplateIsAttachedOnceWhenItsConditionHolds) {
    auto socket = Make("Socket  @AttachTemplateInstance templateName=Soil reparentChildren attachIf=$Open");
    auto names = [&] {
        Texts all;
        for (auto& child : socket->Children()) all.push_back(child->name);
        return all;
    };
    RunFrames(2);
    EXPECT_EQ(names(), Texts());
    auto attach = socket->Get<AttachTemplateInstance>();
    attach->attachIf = "";
    attach->templateName = "FX_Flash_LanternA01";
    attach->Spawn();
    // The second call must add nothing. The one child is DRT because the template's children are
    // moved directly under the socket.
    attach->Spawn();
    RunFrames(1);
    EXPECT_EQ(names(), Texts{"DRT"});
}

TEST(PaddedString, FillsToItsColumn) {
    // A positive width pads on the left, a negative one on the right, and L fills the left with
    // dashes. Chinese characters take two columns, so 小镇 needs just one space to reach five. Text
    // wider than its column is kept whole.
    const char* cases[][3] = {{"ab", "5", "   ab"}, {"ab", "-5", "ab   "}, {"ab", "L5", "---ab"},
        {"小镇", "-5", "小镇 "}, {"wide", "2", "wide"}};
    for (auto [text, format, padded] : cases) EXPECT_EQ(PaddedString(text).ToString(format), padded);
    EXPECT_ANY_THROW(PaddedString("ab").ToString("L"));
}

struct OrnamentsTest : TownMapTest {};

TEST_F(OrnamentsTest, TheStationsWindowsShineAtNightEvenAfterAChangeOfMap) {
    for (int map : {MainMap, 2, MainMap}) {
        ShowSampleMap(map, Newcomer);
        auto windows = scene.Ground->Find("Station/House/House/Lights")->Get<Renderer>();
        // The tree is looked up on the main map alone; on the other map the windows take its place
        // so that the same checks can run.
        auto blossoms = map == MainMap ? scene.GroundDeco->Find("TalkTree/DRT/Lights")->Get<Renderer>() : windows;
        EXPECT_FALSE(windows->Enabled() || blossoms->Enabled());
        SkyManager::Instance().ChangeSky(E_SKY_STATE::Outdoor_ClearNight, 0);
        RunFrames(2);
        EXPECT_TRUE(windows->Enabled() && blossoms->Enabled());
    }
}

TEST_F(OrnamentsTest, AVaneTurnsItsChosenSideInTheDirectionOfTheWind) {
    auto vane = Instantiate(ParseTemplate("Vane  @TraitWindBlowable alignDirection=Left"));
    RunFrames(1);
    Vec2 wind = Normalized(WindController::OfTown()->WindDirection());
    // The left side is the opposite of Right, so Right plus the wind must nearly cancel out. The
    // second component of the wind lies along z.
    EXPECT_LT(Length(vane->Right() + Vec3{wind.x, 0, wind.y}), 0.02f);
}

TEST_F(OrnamentsTest, TheRainbowFadesWhenSeenFromNearOrFromTheSide) {
    SkyManager::Instance().ChangeSky(E_SKY_STATE::Outdoor_RainyDay, 0);
    auto rainbow = scene.GroundDeco->Find("Rainbow");
    auto strength = [&] {
        // Frames of zero length update the rainbow without letting the sky or the camera move on.
        RunFrames(2, 0);
        return rainbow->Get<Renderer>()->materials[0]->GetFloat("_Alpha");
    };
    auto moveBeforeTheCamera = [&](float distance) {
        rainbow->SetWorldPosition(scene.TownCamera->WorldPosition() + scene.TownCamera->Forward() * distance);
    };
    moveBeforeTheCamera(60);
    // Front and back are equally strong at 0.8, while a quarter turn shows the edge and must fade
    // it out completely.
    for (auto [turn, alpha] : {std::pair(0.f, 0.8f), {90.f, 0.f}, {180.f, 0.8f}}) {
        rainbow->SetAngles({0, scene.TownCamera->WorldAngles().y + turn, 0});
        EXPECT_NEAR(strength(), alpha, 0.01f);
    }
    moveBeforeTheCamera(12);
    EXPECT_EQ(strength(), 0) << "it would cover the picture";
}
}
