#pragma once
#include "engine/object/component.h"

// The eyes of an animal's model. Their picture has four expressions, one above the other. They are drawn only while the
// animal is near and doesn't turn its back to the camera.
class AnimalEye final : public Component {
public:
    std::vector<Ptr<SceneObject>> eyes; // each with a renderer
    float lodDistance = 30;             // from the camera

    int EyeIndex() const { return eyeIndex; }
    void SetEye(int index); // 0 to 3, from the foot of the picture

    void OnEnable() override;

private:
    void UpdateEyes();
    bool CanBeSeen() const;
    Routine CheckEyeLOD();

    int eyeIndex = 0;
};
