#pragma once
#include "engine/render/material.h"
#include <deque>

namespace gfx {
// Materials that stand for all ways to draw the scene: each shader without a picture, and with each sort of one. What is
// drawn in the same way comes once.
class Rehearsal {
public:
    Ref<Material> Next(); // null after the last

private:
    struct Look { // without its shader, which ends with the game
        std::string shader;
        Ref<Image> picture, cellMap;
        Ref<Material> Make() const;
    };
    void FindLooks();
    std::deque<Look> toCome_;
    bool hasBegun_ = false;
};
}
