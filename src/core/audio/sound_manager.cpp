/*
 * Chooses the music and ambience for the current situation, and plays effects through a pool of
 * sources. PlayBgmAndAmbienceSound decides by the themes, the scene, the sky and the building, and
 * passes its choice to two channels, which carry on if they are already playing it. It has to be
 * called again when the situation changes. Effects go through PlayEffect, which checks the
 * setting, loads the clip and takes a free source; the public functions then soften and place it.
 * Awake has to run first, because it creates the channels.
 */
#include "core/audio/sound_manager.h"
#include "core/audio/sound_channel.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/game/world_scene_data.h"
#include "core/resources/resource_helper.h"
#include "engine/assets/assets.h"
#include "engine/object/guard.h"
#include "engine/object/per_game.h"
#include "engine/object/scene.h"
#include "state/data_manager.h"
#include "state/town/building_data.h"
#include "world/environment/sky_manager.h"
#include <algorithm>
#include <map>

static constexpr char titleMusic[] = "BGM-Title";

// Later calls return at once, so that the objects and subscriptions aren't created twice. The two
// channels are attached to the listener and so move with it.
void SoundManager::Awake() {
    if (root) return;
    root = SceneObject::Create("Sound");
    Scene::KeepThroughLoads(root);
    audioListener = SceneObject::Create("Audio Listener", root)->Add<AudioListener>();
    asBackground = SceneObject::Create("Background Music", audioListener->object)->Add<SoundChannel>();
    asAmbience = SceneObject::Create("Ambience Sound", audioListener->object)->Add<SoundChannel>();
    auto& setting = *GameConfig::CurrentSetting;
    setting.BackgroundMusic.Changes().Subscribe(this, [this](bool) { ApplyBackgroundMusic(); });
    setting.FXSound.Changes().Subscribe(this, [this](bool) { ApplyFXSound(); });
    // If rain is hidden, it isn't heard either.
    setting.HideWeatherEffect.Changes().Subscribe(this, [this](bool) { ApplyFXSound(); });
}

void SoundManager::UnloadGame() {
    StopBackground();
    StopEffect();
}

// ---- music and ambience

static bool IsNight(E_SKY_STATE sky) {
    // Relies on the numbering of the enum: after None and up to WizardHouse_SakuraNight, even
    // values count as night. Inserting a state in this range would shift the ones after it.
    return sky > E_SKY_STATE::None && sky <= E_SKY_STATE::WizardHouse_SakuraNight && int(sky) % 2 == 0;
}

static bool IsRainy(E_SKY_STATE sky) {
    using enum E_SKY_STATE;
    E_SKY_STATE rainy[] = {Indoor_RainyDay, Indoor_RainyNight, Outdoor_RainyDay, Outdoor_RainyNight,
        WizardHouse_RainyDay, WizardHouse_RainyNight};
    return std::ranges::count(rainy, sky);
}

static std::string MusicOfBuilding() {
    auto& data = DataManager::Instance();
    // The default covers a building that isn't found as well as one without music of its own.
    auto building = At(data.Buildings, data.GetWorldScene()->BuildingID);
    return building && !building->BGM.empty() ? building->BGM : "BGM-Indoor-Home";
}

void SoundManager::PlayTheme(Ptr<Obj> owner, std::string source, float volume) {
    themes.push_back({owner, source, volume});
    PlayBgmAndAmbienceSound();
}

void SoundManager::EndTheme(Ptr<Obj> owner) {
    // Removes all themes of this owner. If A and then B have started a theme, ending B's brings
    // back A's, while ending A's leaves B's playing.
    std::erase_if(themes, [&](auto& theme) { return theme.owner == owner; });
    PlayBgmAndAmbienceSound();
}

void SoundManager::PlayBgmAndAmbienceSound() {
    // An owner that no longer exists has become null. Its theme ends without EndTheme, but not
    // until this function runs again.
    std::erase_if(themes, [](auto& theme) { return !theme.owner; });
    if (!themes.empty()) {
        PlayBackground(0, themes.back().source, themes.back().volume);
        StopAmbience();
    } else if (!GameManager->IsTownScene()) {
        // The empty name makes PlayBackground choose the title music.
        PlayBackground(-1, GameManager->CurrentScene == SceneType::Avatar ? "BGM-Avatar" : "");
        asAmbience->FadeOut();
    } else if (DataManager::Instance().IsOutdoor()) {
        auto sky = SkyManager::Instance().GetCurrentSkyState();
        bool rain = IsRainy(sky) && !GameConfig::CurrentSetting->HideWeatherEffect;
        PlayBackground(-1, IsNight(sky) ? "BGM-Outdoor-Night" : "BGM-Outdoor-Day");
        // Rain takes precedence over night: a rainy night has the sound of rain, but the music of
        // the night.
        PlayAmbience(-1, rain ? "Ambience-OutdoorRain" : IsNight(sky) ? "Ambience-OutdoorNight" : "Ambience-Outdoor");
    } else {
        std::string music = MusicOfBuilding();
        // Music whose name ends with "Home", such as the default, is loaded with bundle number -1,
        // other music with 0.
        PlayBackground(music.ends_with("Home") ? -1 : 0, music);
        asAmbience->FadeOut();
    }
}

static Fn<Ref<AssetRequest>()> MusicLoader(int bundleNumber, std::string source) {
    // The captures are copies, because `source` no longer exists when the channel calls this. The
    // channel doesn't call it if the sound is already playing.
    return [=] { return ResourceHelper::LoadAsync<AudioClip>(E_BUNDLE_TYPE::SoundMusic, bundleNumber, source); };
}

void SoundManager::PlayBackground(int bundleNumber, std::string source, float volume) {
    if (!GameConfig::CurrentSetting->BackgroundMusic) return;
    if (source.empty())
        asBackground->Play(titleMusic, volume, [] { return Assets::BuiltIn()->LoadAsync<AudioClip>(titleMusic); });
    else
        asBackground->Play(source, volume, MusicLoader(bundleNumber, source));
}

void SoundManager::PlayAmbience(int bundleNumber, std::string source, float volume) {
    constexpr float behindTheMusic = 0.1f;
    if (GameConfig::CurrentSetting->FXSound)
        asAmbience->Play(source, volume * behindTheMusic, MusicLoader(bundleNumber, source));
}

void SoundManager::StopBackground() { asBackground->Stop(); }

void SoundManager::StopAmbience() { asAmbience->Stop(); }

void SoundManager::StopEffect() {
    StopAmbience();
    for (auto& source : asPool) source->Stop();
}

void SoundManager::ApplyBackgroundMusic() {
    if (GameConfig::CurrentSetting->BackgroundMusic)
        PlayBgmAndAmbienceSound();
    else
        StopBackground();
}

// Also runs when the weather effect is hidden or shown. The ambience is then chosen again, for
// example "Ambience-Outdoor" instead of the rain, while unchanged music goes on.
void SoundManager::ApplyFXSound() {
    if (GameConfig::CurrentSetting->FXSound)
        PlayBgmAndAmbienceSound();
    else
        StopEffect();
}

// ---- effects

Ptr<AudioSource> SoundManager::GetUsableAudioSource() {
    // A source counts as free until it plays, so two calls without playing in between can return
    // the same one.
    auto free = std::ranges::find_if(asPool, [](auto& source) { return !source->IsPlaying(); });
    if (free != asPool.end()) {
        (*free)->StopAllRoutines(); // the source may still be following a target
        (*free)->object->SetParent(root);
        return *free;
    }
    return asPool.emplace_back(SceneObject::Create("Audio Source", root)->Add<AudioSource>([](auto& source) {
        source.minDistance = 0;
        source.spatialBlend = 0.5f;
    }));
}

// Returns true if the same effect has only just started, so that it isn't played again. Otherwise, harvesting fifty
// plots in one sweep would crackle. `apart` is below 0.1 s, because the capsule machine's light ticks that often.
bool SoundManager::HasJustBegun(const AudioClip& clip, float volume) const {
    constexpr float apart = 0.08f; // seconds
    return std::ranges::any_of(asPool, [&](auto& source) {
        // A louder request isn't held back: volume 1 is played even if the same clip has just
        // begun at 0.5.
        return source->IsPlaying() && source->clip->name == clip.name && source->volume >= volume &&
               source->PlayedFor() < apart;
    });
}

Ptr<AudioSource> SoundManager::PlayEffect(int bundleNumber, const std::string& source, float volume, bool loop) {
    if (!GameConfig::CurrentSetting->FXSound || !root) return nullptr; // no root: the game is ending
    auto clip = ResourceHelper::Load<AudioClip>(E_BUNDLE_TYPE::SoundMusic, bundleNumber, source);
    if (!clip) {
        if (!source.empty()) LogException("missing sound", source.c_str());
        return nullptr;
    }
    // Loops are exempt: without a source of its own, a caller couldn't stop its loop.
    if (!loop && HasJustBegun(*clip, volume)) return nullptr;
    auto player = GetUsableAudioSource();
    player->clip = clip;
    player->volume = volume;
    player->loop = loop;
    player->object->name = source;
    player->Play();
    return player;
}

struct LatestEffects final : Obj {
    std::map<std::string, double> playedAt; // by name
};
static PerGame<LatestEffects> latestEffects;

// Effects that repeat sooner than this, in seconds, are played more softly. In the town, this concerns only sounds that
// nearly coincide, such as the last two steps of a walk. Windows often open and close one after another, and hearing
// each chime at full volume would be tiring.
static constexpr double TownRest = 0.25, InterfaceRest = 6;

static void SoftenIfRepeated(AudioSource& player, double rest) {
    constexpr double softest = 0.5;
    // An effect without an entry counts as played `rest` seconds before time 0, so its first use
    // has full volume.
    double& last = latestEffects->playedAt.try_emplace(player.clip->name, -rest).first->second;
    // The time is also stored for a softened repeat, so a quick series stays soft until there is a
    // pause.
    const double since = Time::unscaled - std::exchange(last, Time::unscaled);
    // With a rest of 6 s, a repeat after 4.5 s gets the factor 0.75, and one after 1 s gets 0.5,
    // the lower limit.
    player.Soften(float(std::clamp(since / rest, softest, 1.)));
}

Ptr<AudioSource> SoundManager::PlayUI(int bundleNumber, const std::string& source, float volume, bool loop) {
    auto player = PlayEffect(bundleNumber, source, volume, loop);
    if (!player) return nullptr;
    SoftenIfRepeated(*player, InterfaceRest);
    player->object->SetParent(audioListener->object);
    // Exactly at the listener, so that neither distance nor direction affects the sound.
    player->object->position = {};
    return player;
}

Ptr<AudioSource> SoundManager::PlayPosition(
    int bundleNumber, const std::string& source, float volume, bool loop, Vec3 position) {
    auto player = PlayEffect(bundleNumber, source, volume / 2, loop);
    if (!player) return nullptr;
    SoftenIfRepeated(*player, TownRest);
    player->object->SetWorldPosition(position);
    return player;
}

static Routine Follow(Ptr<AudioSource> source, Ptr<SceneObject> target, float length) {
    double begun = Time::now;
    while (source->IsPlaying() && target && target->Active() && (length == 0 || Time::now - begun < length)) {
        source->object->SetWorldPosition(target->WorldPosition());
        // The conditions are checked about twenty times per second, so a sound can outlast
        // `length` by a moment.
        YIELD(WaitForSeconds(0.05f));
    }
    source->Stop();
}

Ptr<AudioSource> SoundManager::PlayOnTarget(
    int bundleNumber, const std::string& source, float volume, bool loop, float length, Ptr<SceneObject> target) {
    auto player = PlayEffect(bundleNumber, source, volume / 2, loop);
    if (!player) return nullptr;
    SoftenIfRepeated(*player, TownRest);
    // The routine belongs to the source, so that GetUsableAudioSource can end it before reusing
    // the source. Otherwise it could move or stop the next effect.
    player->StartRoutine(Follow(player, target, length));
    return player;
}
