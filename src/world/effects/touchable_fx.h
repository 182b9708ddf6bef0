#pragma once
#include "engine/object/component.h"

// An icon in the world that handles a tap itself, instead of opening the action menu.
class TouchableFX : public Component {
public:
    virtual void OnClick() = 0;
};

// For an object that floats above a thing without being a part of it: a tap on the object counts as a tap on the thing.
class PictureOfThing : public Component {
public:
    Ptr<SceneObject> thing;
};
