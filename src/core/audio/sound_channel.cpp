#include "core/audio/sound_channel.h"
#include "engine/assets/asset_bundle.h"

void SoundChannel::Play(std::string name, float fullVolume, Fn<Ref<AssetRequest>()> load) {
    if (changing && next == name) return;
    if (changing) changing->Stop();
    if (IsPlaying() && clip->name == name && !isFading) return;
    Change(name, PlayNext(load(), fullVolume));
}

void SoundChannel::FadeOut() {
    bool isFallingSilent = changing && next.empty();
    if (!isFallingSilent && (changing || IsPlaying())) Change("", FallSilent());
}

void SoundChannel::Stop() {
    if (changing) changing->Stop();
    AudioSource::Stop();
    isFading = false;
}

void SoundChannel::Change(std::string to, Routine change) {
    if (changing) changing->Stop();
    next = std::move(to);
    StartOnce(changing, std::move(change));
}

Routine SoundChannel::PlayNext(Ref<AssetRequest> request, float fullVolume) {
    YIELD(request);
    auto found = As<AudioClip>(request->asset);
    if (!found) co_return;
    YIELD(Fade());
    clip = found;
    volume = fullVolume;
    AudioSource::Play();
    isFading = false;
}

Routine SoundChannel::FallSilent() {
    YIELD(Fade());
    Stop();
}

Routine SoundChannel::Fade() { // for a second
    constexpr int steps = 20;
    isFading = true;
    for (float from = volume, step = 1; step <= steps; ++step) {
        volume = from * (1 - step / steps);
        YIELD(WaitForSeconds(1.f / steps));
    }
}
