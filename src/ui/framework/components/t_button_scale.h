#pragma once
#include "engine/object/component.h"

// A button that grows a little while it is pressed.
class TButtonScale : public Component {
public:
    Ptr<SceneObject> tweenTarget; // none: the own object
    Vec3 pressed{1.05f, 1.05f, 1.05f};
    float duration = 0.2f;

    void OnPress(bool down);
    void Awake() override;
    void OnDisable() override;

private:
    Vec3 mScale; // at rest
    int tweenID = 0;
};
