#pragma once
#include "engine/object/component.h"

// Keeps its object, with the job runners that are its children, when another scene is loaded.
class RunnerRoot final : public Component {
public:
    void Awake() override;
};
