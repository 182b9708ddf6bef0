#pragma once
#include "engine/object/component.h"

// Keeps the widget beside it around another thing: the widget of `target`, all widgets below it when it has none itself, or
// the whole screen when there is no target.
class Stretch : public Component {
public:
    Ptr<SceneObject> target;
    float left = 0, bottom = 0, right = 0, top = 0; // beyond its edges
    float aspect = 0; // width by height. Above 0 the widget keeps this shape, and overhangs two of the edges
    void AfterUpdate() override { Fit(); }
    void Start() override { Fit(); }
    void Fit();
};
