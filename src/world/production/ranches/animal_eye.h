#pragma once
#include "engine/object/component.h"

// The eyes of an animal's model. Their texture has four expressions, one above the other. They are only drawn while the
// animal is near the camera and isn't turning its back to it.
class AnimalEye final : public Component {
public:
    std::vector<Ptr<SceneObject>> eyes; // each with a renderer
    float lodDistance = 30;             // if the camera is farther away, the eyes aren't drawn

    int EyeIndex() const { return eyeIndex; }
    void SetEye(int index); // selects the expression: 0 to 3, from the bottom of the texture

    void OnEnable() override;

private:
    void UpdateEyes();
    bool CanBeSeen() const;
    Routine CheckEyeLOD();

    int eyeIndex = 0;
};
