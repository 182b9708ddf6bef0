/*
 * Checks sound from the sources in a scene down to the mixed samples. A source turns its clip,
 * position and settings into voices, which AudioSource::Voices() computes on request; tests read
 * them there without any sound device. The mixer tests leave the scene out and hand voices
 * directly to a Mixer, then compare the frames it produces. The last tests load sounds from a
 * bundle and go through all the sounds of the game.
 */
#include "engine/assets/asset_bundle.h"
#include "engine/assets/settings_file.h"
#include "engine/audio/audio_source.h"
#include "game_test.h"
#include "step_until.h"
#include <set>

namespace {
// The clip is set while the source is being added. Playing is left to the test.
Ptr<AudioSource> MakeSource(const char* clip) {
    return SceneObject::Create("Source")->Add<AudioSource>([&](auto& s) { s.clip = AudioClip::Find(clip); });
}

TEST_F(GameTest, ASourcePlaysForTheLengthOfItsClip) {
    auto source = MakeSource("3D-Walk"); // lasts about a quarter of a second
    EXPECT_EQ(source->clip->name, "3D-Walk");
    EXPECT_NEAR(source->clip->Length(), 0.28f, 0.06f);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    // After 0.2 seconds the clip is still playing, after 0.4 it is over; its length must lie
    // between these for the test to hold.
    RunFrames(2);
    EXPECT_TRUE(source->IsPlaying());
    RunFrames(2);
    EXPECT_FALSE(source->IsPlaying());
    source->loop = true;
    source->Play();
    RunFrames(50);
    EXPECT_TRUE(source->IsPlaying());
    // Deactivating ends even a loop, and activating the object again doesn't resume it.
    source->SetActive(false);
    source->SetActive(true);
    EXPECT_FALSE(source->IsPlaying());
}

// Volume falls in a straight line from 1 at no distance to 0 at 10, so 5 away gives 0.5. The ear
// on the far side hears less, at a distance of 1 three quarters: 0.9 * 0.75 = 0.675.
TEST_F(GameTest, TheVolumeOfEachEarDependsOnTheSourcesPosition) {
    SceneObject::Create("Ear")->Add<AudioListener>();
    auto source = MakeSource("2D-Shutter"); // always equally loud
    source->maxDistance = 10;
    source->minDistance = 0;
    source->Play();
    const struct {
        float blend;
        Vec3 place;
        float left, right;
    } cases[] = {
        {0, {50, 0, 0}, 1, 1},
        {1, {0, 0, 5}, 0.5f, 0.5f},
        {1, {5, 0, 0}, 0, 0.5f},
        {1, {-5, 0, 0}, 0.5f, 0},
        {1, {1, 0, 0}, 0.675f, 0.9f}, // near the middle, both ears hear it
        {0.5f, {0, 0, 30}, 0.5f, 0.5f},
        {1, {0, 0, 30}, 0, 0},
    };
    for (auto& c : cases) {
        source->spatialBlend = c.blend;
        source->object->position = c.place;
        // Voices are computed anew on each call, so a moved source needs no frame to take effect.
        // A blend of 0.5 beyond the maximum distance gives the mean of 1 and 0.
        auto voice = AudioSource::Voices().at(0);
        EXPECT_NEAR(voice.left, c.left, 1e-5f) << c.place.x;
        EXPECT_NEAR(voice.right, c.right, 1e-5f) << c.place.x;
    }
}

TEST_F(GameTest, FrequentEffectsNeverSoundTheSameTwiceInARow) {
    // Plays the source once more and returns what was chosen for this time. It reads the first
    // voice, so no other source may be playing.
    auto listen = [](Ptr<AudioSource> source) {
        source->Play();
        auto voice = AudioSource::Voices().at(0);
        return std::pair(12 * std::log2(voice.speed), voice.left); // semitones and volume
    };
    for (auto* name : {"3D-Step-Grass", "3D-Step-Stone", "2D-Pop-UP"}) {
        auto source = MakeSource(name);
        const bool isTone = name[0] == '2';
        auto [pitch, volume] = listen(source);
        for (int times = 0; times < 50; ++times) {
            auto [nextPitch, nextVolume] = listen(source);
            // std::exchange stores the new value and returns the previous one, so each round is
            // compared with the one before it.
            EXPECT_GT(std::abs(nextPitch - std::exchange(pitch, nextPitch)), 0.4f) << name;
            EXPECT_NE(nextVolume, std::exchange(volume, nextVolume)) << name;
            EXPECT_NEAR(volume, 1, 0.27f) << name;
            // Tones may shift by whole semitones only; other effects stay within about one
            // semitone up or down.
            if (isTone)
                EXPECT_NEAR(pitch, std::round(pitch), 0.01f) << "out of tune with the music";
            else
                EXPECT_LT(std::abs(pitch), 1.01f) << name;
        }
        source->loop = true;
        EXPECT_EQ(listen(source), std::pair(0.f, 1.f)) << "a loop doesn't change from one round to the next";
        // Otherwise the loop would go on and could be taken for the voice of the next sound.
        source->Stop();
    }
    for (auto* name : {"BGM-Title", "Ambience-OutdoorRain", "2D-Avatar-LevelUp"})
        for (int times = 0; times < 3; ++times) {
            // Music, ambience and this jingle are left as recorded: speed and volume stay at
            // exactly 1.
            auto [speed, volume] = AudioClip::Find(name)->NextVariation();
            EXPECT_EQ(std::pair(speed, volume), std::pair(1.f, 1.f)) << name;
        }
}

TEST_F(GameTest, MusicPlaysOnceAnotherThreadHasPreparedIt) {
    auto music = MakeSource("BGM-Title");
    music->Play();
    EXPECT_TRUE(AudioSource::Voices().empty()) << "no frame waits for it";
    // Waits until the samples are there, which is what a frame must not do. From then on the
    // source has a voice.
    music->clip->GetSamples();
    EXPECT_EQ(AudioSource::Voices().size(), 1u);
    music->nextClip = AudioClip::Find("2D-Avatar-LevelUp");
    // Called for its side effect: while one clip plays, it gets the next one prepared in the
    // background.
    AudioSource::Voices();
    EXPECT_TRUE(StepUntil([&] { return music->nextClip->IsReady(); }, LetMessagesArrive));
    AudioClip::Find("BGM-Avatar")->Prepare(); // the game ends before this is finished
}

// For example, when the player turns off the sounds, or when fifty sounds play at once.
TEST_F(GameTest, SoundsStartAndStopWithoutCracks) {
    // A constant tone has no steps of its own, so any leap in the output comes from the mixer.
    auto tone = std::make_shared<Samples>(Samples{44100, std::vector(44100, Samples::Frame{0x7fff, 0x7fff})});
    Mixer mixer;
    float before = 0, leap = 0, loudest = 0;
    // Mixes one second and notes the largest step and peak of the left ear. The last sample is
    // kept between calls, so a crack at the change of voices is measured too.
    auto listen = [&](std::vector<Mixer::Voice> voices) {
        mixer.SetVoices(std::move(voices));
        std::vector<float> out(2 * 44100);
        mixer.Mix(out.data(), 44100, 44100);
        for (size_t i = 0; i < out.size(); i += 2) {
            leap = std::max(leap, std::abs(out[i] - std::exchange(before, out[i])));
            loudest = std::max(loudest, out[i]);
        }
    };
    listen({{1, tone, true, 0.5f, 0.5f}});
    EXPECT_NEAR(before, 0.5f, 0.01f);
    listen({{1, tone, true, 0.1f, 0.1f}});
    EXPECT_NEAR(before, 0.1f, 0.01f);
    std::vector<Mixer::Voice> harvest;
    // Fifty voices at 0.1 would add up to 5, so the mixer has to limit the sum to 1, and without a
    // leap.
    for (uint64_t id = 2; id < 52; ++id) harvest.push_back({id, tone, true, 0.1f, 0.1f});
    listen(harvest);
    listen({});
    EXPECT_NEAR(before, 0, 0.01f);
    EXPECT_LT(leap, 0.01f);
    EXPECT_LE(loudest, 1);

    auto effect = std::make_shared<Samples>(Samples{44100, {{0x4000, 0x4000}}});
    listen({{60, effect}});
    listen({});
    // A count of 1 means that just this test still holds the samples.
    EXPECT_EQ(effect.use_count(), 1) << "it has ended and been released";
    // Nothing is mixed between these two calls, so the release can't depend on Mix.
    mixer.SetVoices({{61, effect}});
    mixer.SetVoices({});
    EXPECT_EQ(effect.use_count(), 1) << "released even though no device was playing";
}

TEST_F(GameTest, VoicesAreMixedLoopedAndContinued) {
    // Sound and output both have two frames a second, so they match frame by frame. 0x1000 of
    // 0x8000 is 0.125.
    auto sound = std::make_shared<Samples>(Samples{2, {{0x1000, 0}, {0x2000, 0x1000}, {0x3000, 0}, {0x4000, 0}}});
    Mixer mixer;
    auto mixed = [&](int frames) {
        std::vector<float> out(size_t(frames) * 2);
        mixer.Mix(out.data(), frames, 2);
        return out;
    };
    auto expect = [&](std::vector<float> wanted, const char* what) {
        auto out = mixed(int(wanted.size() / 2));
        for (size_t i = 0; i < wanted.size(); ++i) EXPECT_NEAR(out[i], wanted[i], 1e-3f) << what << i;
    };
    mixer.SetVoices({{1, sound, true, 1, 0}});
    expect({0.125f, 0, 0.25f, 0, 0.375f, 0, 0.5f, 0, 0.125f, 0}, "looped");
    mixer.SetVoices({{1, sound, true, 1.5f, 0}, {2, sound, false, 0, 1}});
    // Voice 1 has played five frames, so it goes on with its second one: 0.25 * 1.5 = 0.375. Voice
    // 2 starts at its beginning and is heard only on the right.
    expect({0.375f, 0, 0.5625f, 0.125f, 0.75f, 0, 0.1875f, 0, 0.375f, 0}, "one goes on, one has begun and ends");
    mixer.SetVoices({{3, sound, false, 1, 0, /*speed=*/1.5f}});
    mixed(1); // the others fade out
    // The position advances by 1.5 frames. At 1.5 it lies between 0.25 and 0.375, which gives
    // 0.3125; at 3 it is on the last frame, and 4.5 is past the end.
    expect({0.3125f, 0, 0.5f, 0, 0, 0}, "higher and shorter");
}

TEST_F(GameTest, ABundleCanContainItsOwnSounds) {
    using namespace std::string_literals;
    // The s suffix is essential: the text contains zero bytes, and an ordinary literal would be
    // cut off at the first one.
    auto wav = "RIFF\x28\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x08\0\0\0\x08\0\0\0\1\0\x08\0"s // 8 samples a second
               "data\4\0\0\0\x80\xc0\x80\x40"s;
    auto endless = "fLaC\x80\0\0\x22\x10\0\x10\0\0\0\0\0\0\0\x0a\xc4\x42\xff\xff\xff\xff\xff"s + std::string(80, '\0');
    auto read = [=](const std::string& path) {
        return path == "Bell.wav" ? wav : path == "Endless.wav" ? endless : "damaged"s;
    };
    // A bundle needs just a list of names and a function that reads them, so no file has to be
    // packed.
    auto bundle = New<AssetBundle>(Texts{"Bell.wav", "Broken.wav", "Endless.wav"}, read);
    auto bell = bundle->Load<AudioClip>("Bell");
    // Half a second at 8 samples a second is four samples.
    EXPECT_EQ(bell->Length(), 0.5f);
    EXPECT_NEAR(bell->GetSamples()->frames.at(1)[0], 0x4000, 0x80);
    EXPECT_FALSE(bundle->Load<AudioClip>("Broken"));
    EXPECT_FALSE(bundle->Load<AudioClip>("Endless")) << "it claims to last for weeks, which wouldn't fit into memory";
    // One for the unreadable sound and one for the endless one; both become null instead of an
    // exception.
    EXPECT_EQ(TakeErrors().size(), 2u);
}

// Every sound of the game can be played. Effects are loud enough, and don't end with a click.
TEST_F(GameTest, AllSoundsAreAudible) {
    std::string last;
    std::set<std::string> known;
    for (auto& line : ReadAllSettings("sounds")) {
        // Voices of one sound stand on neighbouring lines. A name that returns later isn't skipped
        // here, so the insertion below reports it.
        if (std::exchange(last, line.name) == line.name) continue; // another voice of the same sound
        EXPECT_TRUE(known.insert(line.name).second) << line.name << " is defined in two places, so both would play";
        auto clip = AudioClip::Find(line.name);
        ASSERT_TRUE(clip) << line.name;
        // These are checked for existence but not for loudness.
        if (line.name.starts_with("BGM") || line.name.starts_with("Ambience")) continue; // takes long to decode
        auto samples = clip->GetSamples();
        int loudest = 0;
        for (auto [left, right] : samples->frames) loudest = std::max({loudest, std::abs(left), std::abs(right)});
        // At least one sample in either ear must exceed a quarter of the full range.
        EXPECT_GT(loudest, 0x7fff / 4) << line.name << ": too quiet to be heard";
        // A sound that stops far from 0 ends with an audible jump.
        EXPECT_LT(std::abs(samples->frames.back()[0]), 100) << line.name;
    }
}
}
