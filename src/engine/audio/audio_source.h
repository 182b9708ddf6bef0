#pragma once
#include "engine/audio/audio_clip.h"
#include "engine/audio/mixer.h"

// Plays a clip from the place of its object. Whether it still plays follows from the clock, also where nothing is heard.
class AudioSource : public Component {
public:
    Ref<AudioClip> clip;
    Ref<AudioClip> following; // is prepared while the other plays
    float volume = 1;
    bool loop = false;
    bool playsAtOnce = false;                // when its object goes on
    float spatialBlend = 0;                  // 0: equally loud everywhere; 1: as near and as far aside as it is
    float minDistance = 1, maxDistance = 50; // fully heard up to the first, silent from the second on

    void Play(); // from the beginning
    void Stop();
    bool IsPlaying() const;
    float PlayedFor() const; // seconds since it was last begun

    static std::vector<Mixer::Voice> Voices(); // what the listener hears of all that play
protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Mixer::Voice Heard() const;
    bool playing_ = false;
    double startedAt_ = 0;
    uint64_t id_ = 0;
    static inline std::vector<AudioSource*> all_;
};

// The ear of the scene.
class AudioListener : public Component {
public:
    static Ptr<AudioListener> Current() { return current_; }

protected:
    void OnEnable() override { current_ = this; }

private:
    static inline Ptr<AudioListener> current_;
};
