// What becomes see-through when it hides something from the camera.
#pragma once
#include "engine/object/component.h"

// For as long as somebody keeps calling Hide.
class VFXTransparent : public Component { // TODO the fading
public:
    void Hide() { hide = true; }
    bool hide = false;
};

// A room's wall, while the camera looks at its back.
class VFXTransparentWall : public Component { // TODO the fading
public:
    Vec3 forwardEulerOffset;
    void Hide() {}
    void Restore(Ptr<VFXTransparentWall> /*other*/) {}
    void SetDirty() {}
};
