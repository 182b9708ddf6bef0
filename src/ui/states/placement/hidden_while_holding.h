#pragma once
#include "engine/object/component.h"

// Hides its child "Child" while the player is holding an object. Used for buttons that leave the placing mode, because
// leaving would silently put the object back. The player can still leave with the object's own button bar.
class HiddenWhileHolding final : public Component {
public:
    void Update() override;

private:
    Child<SceneObject> view{"Child"};
};
