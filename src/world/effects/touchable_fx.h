#pragma once
#include "engine/object/component.h"

// A picture in the world that answers a touch itself, in place of the menu of actions.
class TouchableFX : public Component {
public:
    virtual void OnClick() = 0;
};

// Floats over a thing, and stands for it: a touch is meant for the thing.
class PictureOfThing : public TouchableFX {
public:
    Ptr<SceneObject> thing;
    void OnClick() final;
};
