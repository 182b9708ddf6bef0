#pragma once
#include "engine/object/component.h"

// Moves its object's camera back until the whole scene is in view, except for objects under the camera's own root.
class FitSceneInView : public Component {
public:
    void AfterUpdate() override;
};
