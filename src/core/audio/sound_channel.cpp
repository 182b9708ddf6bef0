/*
 * Switches between looping sounds in a routine, `changing`, which waits for the next clip, fades
 * out the current one and starts the new one. A different request ends the previous change first.
 * `next` names the sound to come, so that repeated requests don't restart the change.
 */
#include "core/audio/sound_channel.h"
#include "engine/assets/asset_bundle.h"
#include <cmath>

void SoundChannel::Play(std::string name, float nextVolume, Fn<Ref<AssetRequest>()> load) {
    if (changing && next == name) return;
    if (changing) changing->Stop();
    if (IsPlaying() && clip->name == name)
        volume = fullVolume; // restores the volume, because the sound may have begun to fade
    else
        Change(name, PlayNext(load(), nextVolume));
}

void SoundChannel::FadeOut() {
    // Starting the fade again would only prolong it.
    bool isFallingSilent = changing && next.empty();
    if (!isFallingSilent && (changing || IsPlaying())) Change("", FadeOutAndStop());
}

void SoundChannel::Stop() {
    if (changing) changing->Stop();
    RememberPosition();
    AudioSource::Stop();
}

void SoundChannel::RememberPosition() {
    // A looping clip can play for longer than its length: after 130 s of a 60 s clip, the position
    // is 10 s.
    if (IsPlaying()) left[clip->name] = {std::fmod(PlayedFor(), clip->Length()), Time::unscaled};
}

void SoundChannel::Change(std::string to, Routine change) {
    if (changing) changing->Stop();
    next = std::move(to);
    StartUnlessRunning(changing, std::move(change));
}

Routine SoundChannel::PlayNext(Ref<AssetRequest> request, float nextVolume) {
    YIELD(request);
    nextClip = As<AudioClip>(request->asset);
    if (!nextClip) {
        // An earlier change may have been stopped in the middle of its fade, which left the volume
        // too low.
        volume = fullVolume;
        co_return;
    }
    YIELD(Fade());
    // Has to come before `clip` is replaced, since the position is stored under the name of the
    // current clip.
    RememberPosition();
    clip = nextClip;
    volume = fullVolume = nextVolume;
    constexpr double shortAbsence = 180; // seconds
    const Left before = left[clip->name];
    PlayFrom(Time::unscaled - before.at < shortAbsence ? before.position : 0);
}

Routine SoundChannel::FadeOutAndStop() {
    YIELD(Fade());
    Stop();
}

Routine SoundChannel::Fade() { // takes one second
    constexpr int steps = 20;
    for (float from = volume, step = 1; step <= steps; ++step) {
        // `step` is a float, so the division isn't cut to an integer: the factor falls from 0.95
        // to 0.
        volume = from * (1 - step / steps);
        YIELD(WaitForSeconds(1.f / steps));
    }
}
