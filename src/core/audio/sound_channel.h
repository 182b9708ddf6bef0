#pragma once
#include "engine/audio/audio_source.h"
#include <map>

class AssetRequest;

// Plays one looping sound at a time. The next sound starts when it has been loaded and the current one has faded out.
// If it can't be loaded, the current sound continues. A sound that comes back within minutes goes on where it was left.
// Otherwise, players who are often in and out of their house would only ever hear the first bars.
class SoundChannel final : public AudioSource {
public:
    SoundChannel() { loop = true; }
    // Plays the sound `name`. If it is already playing, it just continues.
    void Play(std::string name, float nextVolume, Fn<Ref<AssetRequest>()> load);
    void FadeOut();
    void Stop(); // stops the sound immediately

private:
    void Change(std::string to, Routine change);
    Routine PlayNext(Ref<AssetRequest> request, float nextVolume);
    Routine FadeOutAndStop();
    Routine Fade();
    void RememberPosition();

    struct Left {
        float position = 0; // seconds
        double at = 0;
    };

    Ptr<Running> changing;
    std::string next;     // while `changing`: the name of the next sound; empty: none
    float fullVolume = 1; // volume of the current sound before it fades
    std::map<std::string, Left> left;
};
