#pragma once
#include "engine/object/component.h"

// A picture in the world that answers a touch itself, in place of the menu of actions.
class TouchableFX : public Component {
public:
    virtual void OnClick() = 0;
};

// Stands for a thing that it doesn't belong to, as a mark that floats over it: a touch there is one on the thing.
class PictureOfThing : public Component {
public:
    Ptr<SceneObject> thing;
};
