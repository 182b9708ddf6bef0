#pragma once
#include "engine/audio/audio_clip.h"
#include "engine/audio/mixer.h"

// Plays a clip at the position of its object. Whether it is still playing depends only on the clock, so the answer is
// the same without a sound device.
class AudioSource : public Component {
public:
    Ref<AudioClip> clip;
    Ref<AudioClip> nextClip; // will replace `clip`; prepared in advance
    float volume = 1;
    bool loop = false;
    bool playsAtOnce = false;                // true: starts as soon as this is active
    float spatialBlend = 0;                  // 0: equally loud everywhere; 1: depends fully on distance and direction
    float minDistance = 1, maxDistance = 50; // full volume up to minDistance, silent beyond maxDistance

    void Play();               // plays from the beginning
    void Soften(float factor); // multiplies the volume until the next Play
    void Stop();
    bool IsPlaying() const;
    float PlayedFor() const; // seconds since the clip's beginning, including all rounds of a loop

    static std::vector<Mixer::Voice> Voices(); // what the listener hears of each source that is playing
protected:
    void PlayFrom(float seconds); // begins that long after the clip's beginning
    void OnEnable() override;
    void OnDisable() override;

private:
    Mixer::Voice ToVoice() const;
    bool playing_ = false;
    double startedAt_ = 0;
    float from_ = 0;
    AudioClip::Variation variation_;
    uint64_t id_ = 0;
    static inline std::vector<AudioSource*> all_;
};

// The position from which the scene is heard.
class AudioListener : public Component {
public:
    static Ptr<AudioListener> Current() { return current_; }

protected:
    void OnEnable() override { current_ = this; }

private:
    static inline Ptr<AudioListener> current_;
};
