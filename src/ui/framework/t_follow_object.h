#pragma once
#include "engine/object/component.h"

class TFollowObject : public Component {
public:
    Ptr<SceneObject> target;
}; // TODO following it
