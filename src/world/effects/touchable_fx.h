#pragma once
#include "engine/object/component.h"

// An icon in the world that handles a tap itself, instead of opening the action menu.
class TouchableFX : public Component {
public:
    virtual void OnClick() = 0;
};

// Makes a tap on its object count as a tap on `thing`. For objects that aren't part of the thing, such as its marks.
class TouchProxy : public Component {
public:
    Ptr<SceneObject> thing;
};
