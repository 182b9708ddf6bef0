#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

// A value over time, interpolated between keys of (time, value).
struct Curve final : Obj {
    std::vector<std::pair<float, float>> keys;
    std::vector<float> slopes; // at the keys; empty: straight lines between the keys
    float Evaluate(float time) const;
    void Smooth(); // rounds the corners without overshooting; two keys at the same time create a jump
    static Ref<Curve> Load(const std::string& name); // assets/curves/<name>.txt; throws if it doesn't exist
};
