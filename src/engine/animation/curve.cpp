#include "engine/animation/curve.h"
#include "engine/assets/assets.h"
#include <algorithm>
#include <sstream>
#include <stdexcept>

float Curve::Evaluate(float time) const {
    if (keys.empty()) return time;
    auto after = std::ranges::find_if(keys, [&](auto& k) { return k.first > time; });
    if (after == keys.begin()) return after->second;
    if (after == keys.end()) return keys.back().second;
    auto [t0, v0] = after[-1];
    return v0 + (after->second - v0) * (time - t0) / (after->first - t0);
}

Ref<Curve> Curve::Load(const std::string& name) {
    auto text = Assets::Read("curves/" + name + ".txt");
    if (!text) throw std::runtime_error("no curve " + name);
    auto curve = New<Curve>();
    std::istringstream numbers(*text);
    for (float time, value; numbers >> time >> value;) curve->keys.push_back({time, value});
    return curve;
}
