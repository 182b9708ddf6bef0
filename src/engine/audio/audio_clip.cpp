#include "engine/audio/audio_clip.h"
#include "engine/assets/assets.h"
#include "engine/audio/tune.h"
#include "engine/object/per_game.h"
#include <SDL.h>
#include <algorithm>
#include <chrono>
#include <map>
#include <stdexcept>

namespace {
struct Clips final : Obj {
    std::map<std::string, Tune> tunes;
    std::map<std::string, Ref<AudioClip>> found;
    Clips() {
        for (auto& line : ReadAllSettings("sounds")) tunes[line.name].Add(line);
    }
};

PerGame<Clips> clips;
}

AudioClip::AudioClip(std::string name, SharedSamples samples)
    : name(std::move(name)), length(samples->Seconds()), samples_(samples) {}

AudioClip::AudioClip(std::string name, const Tune& tune)
    : name(std::move(name)), length(tune.Seconds()), tune_(std::make_shared<const Tune>(tune)) {}

static Ref<AudioClip> ReadWav(const std::string& bytes, std::string name) {
    SDL_AudioSpec spec;
    Uint8* data;
    Uint32 size;
    if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), true, &spec, &data, &size))
        throw std::runtime_error(SDL_GetError());
    auto samples = std::make_shared<Samples>();
    samples->rate = spec.freq;
    SDL_AudioCVT to;
    if (SDL_BuildAudioCVT(&to, spec.format, spec.channels, spec.freq, AUDIO_F32SYS, 1, spec.freq) >= 0) {
        std::vector<Uint8> buffer(size_t(size) * size_t(std::max(1, to.len_mult)));
        std::copy_n(data, size, buffer.begin());
        to.buf = buffer.data();
        to.len = int(size);
        to.len_cvt = int(size);
        if (to.needed) SDL_ConvertAudio(&to);
        auto* values = reinterpret_cast<const float*>(buffer.data());
        samples->values.assign(values, values + size_t(to.len_cvt) / sizeof(float));
    }
    SDL_FreeWAV(data);
    return New<AudioClip>(name, samples);
}

static Ref<AudioClip> LoadClip(const std::string& name) {
    if (auto file = Assets::Read("sounds/" + name + ".wav")) return ReadWav(*file, name);
    auto tune = clips->tunes.find(name);
    return tune != clips->tunes.end() ? New<AudioClip>(name, tune->second) : nullptr;
}

const AssetKind AudioClip::Kind{{".wav"},
    [](const std::string& bytes, std::string name) -> Ref<Obj> { return ReadWav(bytes, name); },
    [](const std::string& name) -> Ref<Obj> { return Find(name); }};

Ref<AudioClip> AudioClip::Find(const std::string& name) {
    auto [known, isNew] = clips->found.try_emplace(name);
    if (isNew) Guard(name.c_str(), [&] { known->second = LoadClip(name); });
    return known->second;
}

static SharedSamples RenderTune(std::shared_ptr<const Tune> tune) {
    return std::make_shared<const Samples>(tune->Render());
}

void AudioClip::Prepare() {
    if (!IsReady() && !making_.valid()) making_ = std::async(std::launch::async, RenderTune, tune_);
}

bool AudioClip::IsReady() const {
    constexpr float longestMadeAtOnce = 1; // seconds; generating such a sound takes about a millisecond
    if (samples_ || length <= longestMadeAtOnce) return true;
    return making_.valid() && making_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

SharedSamples AudioClip::GetSamples() {
    if (!samples_) samples_ = making_.valid() ? making_.get() : RenderTune(tune_);
    return samples_;
}

void ReadField(Ref<AudioClip>& v, std::string_view s, Loader&) {
    std::string name(s);
    v = AudioClip::Find(name);
    if (v) return;
    LogException("sound", ("there is none named " + name).c_str());
    v = clips->found[name] = AudioClip::Find("Knock");
}
