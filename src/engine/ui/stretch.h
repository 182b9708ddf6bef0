#pragma once
#include "engine/object/component.h"

// Fits its object's widget around the widget of `target`, or around all widgets below `target` if it has none itself.
// Without a target, the widget covers the whole screen.
class Stretch : public Component {
public:
    Ptr<SceneObject> target;
    float left = 0, bottom = 0, right = 0, top = 0; // how far the widget extends beyond the edges
    float aspect = 0; // width / height; the widget extends beyond two of the edges to keep it. 0: any
    void AfterUpdate() override { Fit(); }
    void Start() override { Fit(); }
    void Fit();
};
