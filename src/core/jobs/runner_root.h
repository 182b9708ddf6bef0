#pragma once
#include "engine/object/component.h"

// Keeps its object through all scene loads, and with it the job runners below.
class RunnerRoot final : public Component {
public:
    void Awake() override;
};
