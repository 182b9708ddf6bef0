#pragma once
#include "world/construction/constructed_object.h"

// A ranch in the scene, from the template "+Ranch". Its model is the pen or a scaffold, without the animals.
class RanchObject final : public ConstructedObject {
public:
    Vec3 GetTargetLookAtPosition() override { return GetCameraLookAtPosition() + Vec3{0, 1.5f, 0}; }
};
