/*
 * Plays music, ambience and effects through the shared sound manager and checks which clip sounds,
 * how loudly and on which audio source. Music and ambience are read from two named channels below
 * the listener, effects through the source returned by each call or through the mixer's voices.
 * Fades, repeats and reuse depend on elapsed time, so the tests run for a set time between a
 * request and its check. The scene, the sky and the settings are shared state that a test sets
 * before it asks for sound.
 */
#include "core/audio/sound_channel.h"
#include "core/audio/sound_manager.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/game/world_scene_data.h"
#include "game_test.h"
#include "state/data_manager.h"
#include "state/town/building_data.h"
#include "world/environment/sky_manager.h"
#include <algorithm>

namespace {
struct SoundManagerTest : GameTest {
    SoundManager& sounds = SoundManager::Instance();

    SoundManagerTest() { sounds.Awake(); }

    Ptr<AudioSource> Channel(const char* name) const {
        return sounds.GetAudioListener()->object->Find(name)->Get<AudioSource>();
    }

    // Returns the name of the clip playing on the channel, or an empty string.
    std::string On(const char* channel) const {
        // The clip is read only while the source plays, so a channel that hasn't been given a clip
        // is not a problem.
        auto source = Channel(channel);
        return source->IsPlaying() ? source->clip->name : "";
    }

    std::string Music() const { return On("Background Music"); }

    std::string Ambience() const { return On("Ambience Sound"); }
};
}

TEST_F(SoundManagerTest, MusicAndAmbienceSuitThePlaceTheTimeAndTheWeather) {
    InstanceID shop{IdentifierType::Shop, 1}, home{IdentifierType::House, 2};
    auto& data = DataManager::Instance();
    data.Buildings[shop] = New<BuildingData>();
    data.Buildings[shop]->BGM = "BGM-Gacha";
    using enum E_SKY_STATE;
    // The cases run on one manager, so each also tests the change from the one before: entering
    // the shop must silence the outdoor ambience. Hiding the weather turns the rain into the night
    // ambience but leaves the music alone. The shop has its own BGM, while the home has no
    // building data and gets the usual indoor music.
    struct {
        SceneType scene;
        InstanceID building;
        E_SKY_STATE sky;
        bool hidesWeather;
        const char *music, *ambience;
    } cases[] = {{SceneType::FrontendMenu, {}, None, false, "BGM-Title", ""},
        {SceneType::Avatar, {}, None, false, "BGM-Avatar", ""},
        {SceneType::Outdoor, {}, Outdoor_ClearDay, false, "BGM-Outdoor-Day", "Ambience-Outdoor"},
        {SceneType::Outdoor, {}, Outdoor_RainyNight, false, "BGM-Outdoor-Night", "Ambience-OutdoorRain"},
        {SceneType::Outdoor, {}, Outdoor_RainyNight, true, "BGM-Outdoor-Night", "Ambience-OutdoorNight"},
        {SceneType::Indoor, shop, Indoor_ClearDay, false, "BGM-Gacha", ""},
        {SceneType::Indoor, home, Indoor_ClearDay, false, "BGM-Indoor-Home", ""}};
    for (auto& c : cases) {
        GameManager->CurrentScene = c.scene;
        data.SceneInfo->BuildingID = c.building;
        data.SceneInfo->InteriorID = {IdentifierType::ShopInterior, c.building.No};
        SkyManager::Instance().ChangeSky(c.sky, 0);
        GameConfig::CurrentSetting->HideWeatherEffect = c.hidesWeather;
        sounds.PlayBgmAndAmbienceSound();
        // Longer than the fade of one second, so the new music has taken over by the time it is
        // checked.
        Run(1.5f);
        EXPECT_EQ(Music(), c.music);
        EXPECT_EQ(Ambience(), c.ambience) << c.music;
    }
}

TEST_F(SoundManagerTest, AThemeReplacesTheUsualMusicAndAmbience) {
    GameManager->CurrentScene = SceneType::Outdoor;
    SkyManager::Instance().ChangeSky(E_SKY_STATE::Outdoor_ClearDay, 0);
    // Asks for the usual music each time, so a theme passes only if it holds against that request.
    auto expect = [&](const char* music, float volume, const char* ambience) {
        sounds.PlayBgmAndAmbienceSound(); // as happens when the weather changes
        Run(1.5f);
        EXPECT_EQ(Music(), music);
        EXPECT_EQ(Channel("Background Music")->volume, volume);
        EXPECT_EQ(Ambience(), ambience);
    };
    auto machine = SceneObject::Create("Capsule machine"), game = SceneObject::Create("Lemur game");
    sounds.PlayTheme(machine, "BGM-Gacha", 0.3f);
    expect("BGM-Gacha", 0.3f, "");
    sounds.PlayTheme(game, "BGM-LemurGame", 0.8f);
    // A theme belongs to the object that started it. Ending the machine's theme late must not stop
    // the one that the game has started since.
    sounds.EndTheme(machine); // its screen has taken a while to close
    expect("BGM-LemurGame", 0.8f, "");
    // Nobody calls EndTheme for the game, so the theme has to end with its owner. The frame below
    // lets the destruction take effect.
    Destroy(game); // as happens when its town is unloaded
    RunFrames(1);
    expect("BGM-Outdoor-Day", 1, "Ambience-Outdoor");
}

TEST_F(SoundManagerTest, TheLastRequestedMusicPlaysAfterAFadeOfASecond) {
    sounds.PlayBackground(0, "BGM-Gacha");
    Run(1.5f);
    // Both wishes arrive halfway through the fade to BGM-Avatar and must leave BGM-Gacha playing
    // at full volume: the first has no clip, the second is the music that is still fading out.
    for (auto* wish : {"No such music", "BGM-Gacha"}) {
        sounds.PlayBackground(0, "BGM-Avatar");
        Run(0.5f);
        sounds.PlayBackground(0, wish);
        Run(1.5f);
        EXPECT_EQ(Music(), "BGM-Gacha") << wish;
        EXPECT_EQ(Channel("Background Music")->volume, 1) << "the fade has been cancelled";
    }
    sounds.PlayBackground(0, "BGM-Avatar");
    Run(0.5f);
    EXPECT_EQ(Music(), "BGM-Gacha") << "it is still fading out";
    // Replaces the waiting BGM-Avatar before its turn comes, so only the latest request is heard.
    sounds.PlayBackground(0, "BGM-LemurGame", 0.8f);
    Run(1.5f);
    EXPECT_EQ(Music(), "BGM-LemurGame");
    GameConfig::CurrentSetting->BackgroundMusic = false;
    sounds.ApplyBackgroundMusic();
    // While the setting is off, a new request must not start the music again either.
    sounds.PlayBackground(0, "BGM-Gacha");
    Run(1.5f);
    EXPECT_EQ(Music(), "");
}

TEST_F(SoundManagerTest, MusicGoesOnWhereItWasLeftMinutesAgo) {
    auto change = [&](const char* music, float seconds) {
        sounds.PlayBackground(0, music);
        Run(seconds);
        return Channel("Background Music")->PlayedFor();
    };
    const float outdoors = change("BGM-Outdoor-Day", 10);
    change("BGM-Indoor-Home", 20);
    // The outdoor music gains one second while it fades out, then one more after the indoor music
    // has faded for the first of these two seconds. That makes outdoors + 2.
    EXPECT_NEAR(change("BGM-Outdoor-Day", 2), outdoors + 2, 0.2f) << "the fade is outdoor music, too";
    change("BGM-Indoor-Home", 200);
    // The first second belongs to the indoor fade, so music that starts afresh has played for
    // about one second.
    EXPECT_LT(change("BGM-Outdoor-Day", 2), 2) << "it begins again after a longer time";
}

TEST_F(SoundManagerTest, EffectsShareTheirAudioSources) {
    EXPECT_FALSE(sounds.PlayUI(0, "No such sound", 1, false));
    EXPECT_EQ(TakeErrors(), Texts{"missing sound: No such sound"});
    auto touch = sounds.PlayUI(0, "2D-Touch", 1, false);
    EXPECT_FALSE(sounds.PlayUI(0, "2D-Touch", 1, false)) << "fifty at once would crackle";
    auto loop = sounds.PlayPosition(0, "3D-Fish-Loop", 1, true, {1, 2, 3});
    EXPECT_NE(touch, loop);
    // A sound with a position plays at half the requested volume, here 1 * 0.5.
    EXPECT_FLOAT_EQ(loop->volume, 0.5f);
    Run(5);
    EXPECT_FALSE(touch->IsPlaying());
    auto cow = SceneObject::Create("Cow");
    auto following = sounds.PlayOnTarget(0, "3D-Fish-Loop", 1, true, cow);
    EXPECT_EQ(following, touch) << "it is free again";
    // The cow moves after the sound has begun, so the source has to follow it and not just start
    // at its place.
    cow->position = {7, 0, 0};
    Run(0.2f);
    EXPECT_EQ(following->object->WorldPosition().x, 7);
    following->Stop();
    // The reused source must forget its former target, or it would go back to x = 7.
    EXPECT_EQ(sounds.PlayPosition(0, "3D-Fish-Loop", 1, true, {1, 2, 3}), following);
    Run(0.2f);
    EXPECT_EQ(following->object->WorldPosition().x, 1) << "it no longer follows the cow";
    following->Stop();
    // The other source is still busy with its loop, so this sound takes the free one, which
    // following refers to.
    sounds.PlayOnTarget(0, "3D-Fish-Loop", 1, true, cow);
    cow->SetActive(false);
    Run(0.2f);
    EXPECT_FALSE(following->IsPlaying());
    GameConfig::CurrentSetting->FXSound = false;
    // Turning effects off must stop a loop that is already playing as well as refuse new sounds.
    sounds.ApplyFXSound();
    EXPECT_FALSE(loop->IsPlaying() || sounds.PlayUI(0, "2D-Touch", 1, false));
}

TEST_F(SoundManagerTest, RepeatedEffectsAreSofterForAWhile) {
    constexpr char sound[] = "2D-Shutter"; // has no other variation
    // The highest id belongs to the voice started last, and its left level shows the volume after
    // all reductions.
    auto volume = [] { return std::ranges::max(AudioSource::Voices(), {}, &Mixer::Voice::id).left; }; // of the latest
    // The comma plays the sound first and then measures it, so each call counts as one more
    // repetition.
    auto window = [&] { return sounds.PlayUI(0, sound, 0.8f, false), volume(); };
    auto step = [&] { return sounds.PlayPosition(0, sound, 0.8f, false, {}), volume(); };
    EXPECT_FLOAT_EQ(window(), 0.8f);
    Run(1);
    // One second after the first time the volume is halved, 0.8 * 0.5 = 0.4. Seven seconds after
    // that it is whole again.
    EXPECT_FLOAT_EQ(window(), 0.4f);
    Run(7);
    EXPECT_FLOAT_EQ(window(), 0.8f);
    Run(0.3f);
    // The window sound of 0.3 seconds ago doesn't soften this one. 0.4 is just the halving for a
    // position, and the repetition below halves it again to 0.2.
    EXPECT_FLOAT_EQ(step(), 0.4f) << "the whole volume of a sound in the town";
    Run(0.1f);
    EXPECT_FLOAT_EQ(step(), 0.2f);
}

TEST_F(SoundManagerTest, NoSoundPlaysOnceTheListenerIsDestroyed) {
    sounds.PlayUI(0, "2D-Touch", 1, false);
    // Destroying the parent takes the listener and its channels along, while the manager itself
    // lives on and must answer with no source.
    Destroy(sounds.GetAudioListener()->object->Parent());
    RunFrames(1);
    EXPECT_FALSE(sounds.PlayUI(0, "2D-Touch", 1, false));
}
