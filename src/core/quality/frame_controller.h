#pragma once
#include "engine/object/component.h"

// Sets how many frames a second the game draws.
class FrameController final : public Component {
public:
    float frameRate = 0; // as it was last set
    void Start() override;
    void ResetFPS();
};
