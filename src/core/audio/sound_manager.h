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

// All that is heard: music, ambience and effects, as the player's settings allow. Sounds are known by name:
//   SoundManager::Instance().PlayUI(0, "2D-Touch", 1, false);
// What an effect gives back plays it, and may be stopped or changed. It is null when nothing new is heard: the player wants
// no sounds, or the same effect has only just begun.
class SoundManager final : public ManagerBase<SoundManager> {
public:
    void Awake() override;
    void UnloadGame() override;

    void PlayBgmAndAmbienceSound(); // what suits the place, the time of the day and the weather
    // Music in place of all that, until its owner ends it or is gone. Of several, the last one is heard.
    void PlayTheme(Ptr<Obj> owner, std::string source, float volume);
    void EndTheme(Ptr<Obj> owner);
    void PlayBackground(int bundleNumber, std::string source, float volume = 1); // no name: the title's music
    void PlayAmbience(int bundleNumber, std::string source, float volume = 1);
    void StopBackground();
    void StopAmbience();
    void StopEffect();           // and the ambience
    void ApplyBackgroundMusic(); // the settings have changed, here and below
    void ApplyFXSound();

    Ptr<AudioSource> PlayUI(int bundleNumber, const std::string& source, float volume, bool loop);
    Ptr<AudioSource> PlayPosition(int bundleNumber, const std::string& source, float volume, bool loop, Vec3 position);
    // Follows the target for so many seconds, or as long as it plays.
    Ptr<AudioSource> PlayOnTarget(
        int bundleNumber, const std::string& source, float volume, bool loop, float length, Ptr<SceneObject> target);
    Ptr<AudioSource> PlayOnTarget(
        int bundleNumber, const std::string& source, float volume, bool loop, Ptr<SceneObject> target) {
        return PlayOnTarget(bundleNumber, source, volume, loop, 0, target);
    }
    // The letters of a talk are typed in silence.
    Ptr<AudioSource> PlayTalk(char32_t, float /*volume*/) { return nullptr; }
    Ptr<AudioListener> GetAudioListener() const { return audioListener; }
    Ptr<AudioSource> GetUsableAudioSource(); // one of the effects' that doesn't play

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
    std::vector<Ptr<AudioSource>> asPool; // of effects
};
