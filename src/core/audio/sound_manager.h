#pragma once
#include "core/game/manager_base.h"
#include "engine/math/vec3.h"
#include <string>
#include <vector>

class AudioClip;
class AudioListener;
class AudioSource;
class SceneObject;
class SoundChannel;

// Plays music, ambience and effects, as far as the player's settings allow. Sounds are identified by name:
//   SoundManager::Instance().PlayUI(0, "2D-Touch", 1, false);
// The functions that play an effect return its source, which can be stopped or changed. They return null if they play
// nothing: sounds are disabled, the sound is missing, or the same effect has only just started.
class SoundManager final : public ManagerBase<SoundManager> {
public:
    void Awake() override;
    void UnloadGame() override;

    // Plays the music and ambience that suit the place, the time of day and the weather.
    void PlayBgmAndAmbienceSound();
    // Replaces the usual music until EndTheme is called. The latest theme has priority.
    void PlayTheme(Ptr<Obj> owner, std::string source, float volume);
    void EndTheme(Ptr<Obj> owner);
    void PlayBackground(int bundleNumber, std::string source, float volume = 1); // empty source: the title music
    void PlayAmbience(int bundleNumber, std::string source, float volume = 1);
    void StopBackground();
    void StopAmbience();
    void StopEffect(); // stops all effects and the ambience
    // These two start or stop sounds after the player has changed a setting.
    void ApplyBackgroundMusic();
    void ApplyFXSound();

    Ptr<AudioSource> PlayUI(int bundleNumber, const std::string& source, float volume, bool loop);
    Ptr<AudioSource> PlayPosition(int bundleNumber, const std::string& source, float volume, bool loop, Vec3 position);
    // The sound follows the target and stops when the target becomes inactive, or after `length` seconds. 0: no limit.
    Ptr<AudioSource> PlayOnTarget(
        int bundleNumber, const std::string& source, float volume, bool loop, float length, Ptr<SceneObject> target);
    Ptr<AudioSource> PlayOnTarget(
        int bundleNumber, const std::string& source, float volume, bool loop, Ptr<SceneObject> target) {
        return PlayOnTarget(bundleNumber, source, volume, loop, 0, target);
    }
    // Does nothing: the letters of a dialog appear silently.
    Ptr<AudioSource> PlayTalk(char32_t, float /*volume*/) { return nullptr; }
    Ptr<AudioListener> GetAudioListener() const { return audioListener; }
    Ptr<AudioSource> GetUsableAudioSource(); // an unused source for effects; creates one if there is none

private:
    struct Theme {
        Ptr<Obj> owner;
        std::string source;
        float volume;
    };
    Ptr<AudioSource> PlayEffect(int bundleNumber, const std::string& source, float volume, bool loop);
    bool HasJustBegun(const AudioClip& clip, float volume) const;

    Ptr<SceneObject> root;
    Ptr<AudioListener> audioListener;
    Ptr<SoundChannel> asBackground, asAmbience;
    std::vector<Theme> themes;
    std::vector<Ptr<AudioSource>> asPool; // the sources for effects
};
