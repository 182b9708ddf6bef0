#pragma once
#include "engine/object/component.h"

// Writes the taps on an object to the log. It takes the place of the object's own handlers.
class TouchIndicator : public Component {
public:
    Ptr<SceneObject> target;
    void Start() override;
    void OnDestroy() override;
};
