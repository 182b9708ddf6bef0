#pragma once
#include "engine/object/component.h"

// Moves the camera on its object back until all that stands in the scene is in view, except what lies below its own root.
class Overlook : public Component {
public:
    void AfterUpdate() override;
};
