#pragma once
#include "engine/object/component.h"

// Lets developers control the camera with the keyboard and mouse. Enable it on the CameraController's object. The arrow
// keys move the view, or turn it while shift is held. The mouse wheel zooms.
class PsudoCameraInput final : public Component {
public:
    void Update() override;
};
