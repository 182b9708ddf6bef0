#pragma once
#include "engine/object/component.h"

// Turns its object so that it always faces the camera.
class AlignToCamera : public Component {
public:
    Ptr<SceneObject> target; // null: the main camera
    void AfterUpdate() override;
};
