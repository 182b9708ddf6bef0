#pragma once
#include "engine/object/component.h"

// For buttons that leave the placing mode. They would put the object in hand back without saying so. That's why the
// child "Child", which has the button, is only visible while nothing is in hand. Otherwise, the player leaves with the
// object's own button bar.
class HiddenWhileHolding final : public Component {
public:
    void Update() override;

private:
    Child<SceneObject> view{"Child"};
};
