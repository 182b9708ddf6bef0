#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "engine/ui/pivot.h"

// Pins its object to an edge, a corner or the centre of a container: once each time it is enabled, or every frame if
// `runOnlyOnce` is false.
class TAnchor : public Component {
public:
    using Side = Pivot;

    Ptr<SceneObject> container; // a widget, a clipping panel, or a parent of widgets; null: the screen
    Side side = Side::Center;
    bool runOnlyOnce = true;
    Vec2 relativeOffset; // as a fraction of the container's size
    Vec2 pixelOffset;    // in units; replaced by the safe area's offset, unless `ignoreSafeArea` is set
    bool ignoreSafeArea = false;

    void Start() override;
    void Update() override;

private:
    bool Place();
};
