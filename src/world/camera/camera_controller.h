#pragma once
#include "engine/object/component.h"

// Moves the camera over the town and through the rooms.
class CameraController final : public Component { // TODO following the player, panning and zooming
public:
    bool isOutdoor = true;
    bool isIdle = false; // it neither moves nor is about to
    Vec3 GetLookAtPos() const { return object->position; }
    void DisableCamera() {}
};
