#pragma once
#include "engine/object/component.h"

// Logs every tap on `target`. This replaces the `onClick` of the target's TouchEvents.
class TouchIndicator : public Component {
public:
    Ptr<SceneObject> target;
    void Start() override;
    void OnDestroy() override;
};
