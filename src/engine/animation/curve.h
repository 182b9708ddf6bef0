#pragma once
#include "engine/object/obj.h"
#include <string>
#include <vector>

// A value over time: straight lines between keys of (time, value).
struct Curve final : Obj {
    std::vector<std::pair<float, float>> keys;
    float Evaluate(float time) const;
    static Ref<Curve> Load(const std::string& name); // assets/curves/<name>.txt; throws when there is none
};
