#pragma once
#include "core/game/manager_base.h"

// Takes touches to the UI's state and to the world.
class InputManager final : public ManagerBase<InputManager>,
                           public IUpdatable { // TODO taps, drags and pinches in the town
public:
    void Enable2DInput() {} // of the UI's cameras
    void EnableAllInput() { Enable2DInput(); }
    void Update() override {}
};
