#pragma once
#include "engine/object/component.h"

// A layer of widgets: panels with a higher depth cover the others. One that clips shows only what is in its box.
class LayerPanel : public Component {
public:
    int depth = 0;
    float alpha = 1;
    Vec3 size, clipShift;
    bool clips = false;
    Vec3 ShiftIntoView(Vec3 min, Vec3 max) const; // moves the content box back into the clip region
};

// Draws its panel to a place like a spring, then switches itself off.
class PanelSpring : public Component {
public:
    Vec3 target;
    float strength = 10;
    void Update() override;
};
