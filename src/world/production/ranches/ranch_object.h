#pragma once
#include "world/construction/constructed_object.h"

// The holder "+Ranch". Its model is the pen, or a scaffold. The animals in it are separate objects.
class RanchObject final : public ConstructedObject {
public:
    Vec3 GetTargetLookAtPosition() override { return GetCameraLookAtPosition() + Vec3{0, 1.5f, 0}; }
};
