/*
 * Keeps a position and a current volume for each voice, and adds all voices into one stereo
 * buffer. SetVoices matches the new list to the playing voices by ID and sets only the target
 * volumes, which Mix then approaches frame by frame. Nothing here locks, so the caller must keep
 * SetVoices, IsSilent and Mix from overlapping.
 */
#include "engine/audio/mixer.h"
#include <algorithm>
#include <cmath>

bool Mixer::Playing::IsAudible() const {
    constexpr float silence = 1e-3f;
    const bool hasEnded = !voice.loop && at >= double(voice.samples->frames.size());
    // A voice at position 0 hasn't been heard yet, so it can be dropped without a fade.
    return at > 0 && !hasEnded && left + right > silence;
}

bool Mixer::IsSilent() const { return std::ranges::none_of(playing_, &Playing::IsAudible); }

void Mixer::SetVoices(std::vector<Voice> voices) {
    std::vector<Playing> next;
    for (auto& old : playing_) {
        if (!old.IsAudible() || std::ranges::count(voices, old.voice.id, &Voice::id)) continue;
        old.voice.left = old.voice.right = 0;
        next.push_back(old);
    }
    for (auto& voice : voices) {
        auto old = std::ranges::find(playing_, voice.id, [](auto& playing) { return playing.voice.id; });
        const double from = double(voice.from) * voice.samples->rate;
        // Position and current volume carry over, so `from` matters only when an ID first appears.
        if (old != playing_.end())
            next.push_back({voice, old->left, old->right, old->at});
        else if (voice.loop) // a loop fades in, because it begins with the tails of its last notes
            next.push_back({voice, 0, 0, from});
        else
            next.push_back({voice, voice.left, voice.right, from});
    }
    playing_ = std::move(next);
}

void Mixer::Mix(Playing& playing, float* out, int count, int rate) {
    auto& [voice, left, right, at] = playing;
    auto& frames = voice.samples->frames;
    if (frames.empty()) return;
    const bool hasBegun = at > 0.1 * voice.samples->rate;       // a new loop fades in faster, to keep its first note
    const float change = voice.loop && hasBegun ? 0.1f : 0.02f; // seconds
    // The share of the remaining difference that is covered in each frame. After `change` seconds,
    // about 37% of the difference is left.
    const float nearer = 1 - std::exp(-1 / (change * float(rate)));
    // A clip with 22050 frames per second at speed 1 advances by 0.5 per frame at a rate of 44100.
    const double end = double(frames.size()), step = double(voice.samples->rate) / rate * double(voice.speed);
    for (int i = 0; i < count && (voice.loop || at < end); ++i, at += step) {
        if (at >= end) at = std::fmod(at, end);
        // At 2.25, the value is three quarters of frame 2 and one quarter of frame 3. After the
        // last frame, a loop blends into its first one, and other clips repeat the last.
        size_t n = size_t(at), next = n + 1 < frames.size() ? n + 1 : voice.loop ? 0 : n;
        auto value = [&](int ear) {
            return std::lerp(float(frames[n][ear]), float(frames[next][ear]), float(at - double(n))) / 0x8000;
        };
        left += (voice.left - left) * nearer;
        right += (voice.right - right) * nearer;
        out[i * 2] += value(0) * left;
        out[i * 2 + 1] += value(1) * right;
    }
}

// Compresses peaks above `loud`, because cutting them off would crackle.
static float SoftClipped(float value) {
    constexpr float loud = 0.8f, rest = 1 - loud;
    const float over = std::abs(value) - loud;
    // A value of 1 becomes about 0.95, and no value gets beyond 1.
    return over > 0 ? std::copysign(loud + rest * std::tanh(over / rest), value) : value;
}

void Mixer::Mix(float* out, int frames, int rate) {
    std::fill_n(out, frames * 2, 0.f);
    for (auto& playing : playing_) Mix(playing, out, frames, rate);
    std::transform(out, out + frames * 2, out, SoftClipped);
}
