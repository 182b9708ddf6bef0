#pragma once
#include "engine/object/component.h"

// Keeps its object on a widget.
class TFollowTransform : public Component { // TODO following it
public:
    Ptr<SceneObject> target;
};
