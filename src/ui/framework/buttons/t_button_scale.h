#pragma once
#include "engine/object/component.h"
#include <optional>

// A button that grows a little while it is pressed.
class TButtonScale : public Component {
public:
    Ptr<SceneObject> tweenTarget; // null: this object
    Vec3 pressed{1.05f, 1.05f, 1.05f};
    float duration = 0.2f;

    void OnPress(bool down);
    void OnDisable() override;

private:
    std::optional<Vec3> mScale; // the scale at rest; no value until the first press
    int tweenID = 0;
};
