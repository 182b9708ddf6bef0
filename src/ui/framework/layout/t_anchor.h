#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/ui/pivot.h"

// Pins its object to an edge, a corner or the middle of another thing. It does so once, and again when it is switched on.
class TAnchor : public Component {
public:
    using Side = Pivot;

    Ptr<SceneObject> container; // a widget, a panel, or what holds some; none: the screen
    Side side = Side::Center;
    bool runOnlyOnce = true;
    Vec2 relativeOffset;         // in parts of the container's size
    Vec2 pixelOffset;            // in units; what the screen's safe area asks for takes its place
    bool ignoreSafeArea = false; // it does not

    void Start() override;
    void Update() override;

private:
    bool Place();
};
