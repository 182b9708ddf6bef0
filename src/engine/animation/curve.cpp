/*
 * Evaluates curves by finding the two keys around a time, and joins them with a straight line or,
 * after Smooth, with a cubic that follows the slopes at both keys. Keys must be in order of time,
 * and Smooth must be called again if they change.
 */
#include "engine/animation/curve.h"
#include "engine/assets/assets.h"
#include <algorithm>
#include <sstream>
#include <stdexcept>

float Curve::Evaluate(float time) const {
    if (keys.empty()) return time;
    // Of two keys at the same time, the later one counts from that moment on. This also keeps
    // `span` above 0.
    auto after = std::ranges::find_if(keys, [&](auto& k) { return k.first > time; });
    if (after == keys.begin()) return after->second;
    if (after == keys.end()) return keys.back().second;
    auto [t0, v0] = after[-1];
    float span = after->first - t0, rise = after->second - v0;
    if (slopes.empty()) return v0 + rise * (time - t0) / span;
    size_t next = size_t(after - keys.begin());
    float t = (time - t0) / span, left = 1 - t;
    return v0 + rise * t * t * (3 - 2 * t) + span * t * left * (slopes[next - 1] * left - slopes[next] * t);
}

void Curve::Smooth() {
    auto slopeAfter = [&](size_t i) {
        float span = keys[i + 1].first - keys[i].first;
        return span > 0 ? (keys[i + 1].second - keys[i].second) / span : 0;
    };
    slopes.assign(keys.size(), 0);
    for (size_t i = 1; i + 1 < keys.size(); ++i) {
        float before = slopeAfter(i - 1), after = slopeAfter(i);
        // At peaks and valleys, the slope stays 0.
        if (before * after > 0) slopes[i] = 2 * before * after / (before + after);
    }
}

Ref<Curve> Curve::Load(const std::string& name) {
    auto text = Assets::Read("curves/" + name + ".txt");
    if (!text) throw std::runtime_error("no curve " + name);
    auto curve = New<Curve>();
    std::istringstream numbers(*text);
    for (float time, value; numbers >> time >> value;) curve->keys.push_back({time, value});
    return curve;
}
