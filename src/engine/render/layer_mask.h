#pragma once
#include <cstdint>
#include <string_view>

struct Loader;

struct LayerMask { // a set of layers; in templates: cullingMask=Ground,Character
    uint32_t bits = ~0u;
    bool Has(int layer) const { return bits >> layer & 1; }
};
void ReadField(LayerMask& v, std::string_view s, Loader& l);
