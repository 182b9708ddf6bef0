#pragma once
#include "engine/object/component.h"

// For developers, who switch it on beside the CameraController: arrows move the view, with shift they turn it, and the
// wheel zooms.
class PsudoCameraInput final : public Component {
public:
    void Update() override;
};
