/*
 * Replaces the default of all layers with just the named ones; a name that isn't a layer is an
 * error.
 */
#include "engine/render/layer_mask.h"
#include "engine/object/layers.h"
#include "engine/object/loader.h"

void ReadField(LayerMask& v, std::string_view s, Loader&) {
    v.bits = 0;
    while (!s.empty()) {
        auto name = Loader::Next(s);
        int layer = Layers::Number(name);
        if (layer < 0) Loader::ThrowExpected(name, "layer");
        v.bits |= Layers::Mask(layer);
    }
}
