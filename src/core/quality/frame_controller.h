#pragma once
#include "engine/object/component.h"

// Sets how many frames per second the game draws.
class FrameController final : public Component {
public:
    float frameRate = 0; // the last rate set
    void Start() override;
    void ResetFPS();
};
