#pragma once
#include "engine/render/material.h"
#include <deque>

namespace gfx {
// Returns materials for all ways of drawing the scene: each shader without a texture, and with each kind of texture it
// may get. Materials drawn in the same way are returned only once.
class ShaderWarmUp {
public:
    Ref<Material> Next(); // null after the last material

private:
    struct Look { // refers to its shader by name, because shaders are destroyed with the game
        std::string shader;
        Ref<Image> picture, cellMap;
        Ref<Material> Make() const;
    };
    void FindLooks();
    std::deque<Look> remaining_;
    bool hasBegun_ = false;
};
}
