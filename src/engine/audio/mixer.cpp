#include "engine/audio/mixer.h"
#include <algorithm>
#include <cmath>

void Mixer::SetVoices(std::vector<Voice> voices) {
    for (auto& v : voices)
        for (auto& old : voices_)
            if (old.id == v.id) v.at = old.at;
    voices_ = std::move(voices);
}

void Mixer::Mix(float* out, int frames, int rate) {
    std::fill_n(out, frames * 2, 0.f);
    for (auto& v : voices_) {
        auto& values = v.samples->values;
        const double end = double(values.size()), step = double(v.samples->rate) / rate;
        if (values.empty()) continue;
        for (int i = 0; i < frames && (v.loop || v.at < end); ++i, v.at += step) {
            if (v.at >= end) v.at = std::fmod(v.at, end);
            size_t n = size_t(v.at), next = n + 1 < values.size() ? n + 1 : v.loop ? 0 : n;
            float value = std::lerp(values[n], values[next], float(v.at - double(n)));
            out[i * 2] += value * v.left;
            out[i * 2 + 1] += value * v.right;
        }
    }
    for (int i = 0; i < frames * 2; ++i) out[i] = std::clamp(out[i], -1.f, 1.f);
}
