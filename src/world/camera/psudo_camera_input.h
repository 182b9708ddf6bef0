#pragma once
#include "engine/object/component.h"

// For developers, who enable it on the CameraController's object. The arrow keys move the view, or turn it with shift.
// The wheel zooms.
class PsudoCameraInput final : public Component {
public:
    void Update() override;
};
