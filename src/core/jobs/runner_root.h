#pragma once
#include "engine/object/component.h"

// Keeps its object and everything below it when another scene is loaded.
class RunnerRoot final : public Component {
public:
    void Awake() override;
};
