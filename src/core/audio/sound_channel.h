#pragma once
#include "engine/audio/audio_source.h"

class AssetRequest;

// One looping sound at a time. The next one takes its place when it has been loaded and the old one has faded out; one
// that is missing changes nothing.
class SoundChannel final : public AudioSource {
public:
    SoundChannel() { loop = true; }
    void Play(std::string name, float nextVolume, Fn<Ref<AssetRequest>()> load); // nothing new when it already plays
    void FadeOut();
    void Stop(); // at once

private:
    void Change(std::string to, Routine change);
    Routine PlayNext(Ref<AssetRequest> request, float nextVolume);
    Routine FallSilent();
    Routine Fade();

    Ptr<Running> changing;
    std::string next;     // what it changes to; none: silence
    float fullVolume = 1; // of what plays, before any fade
};
