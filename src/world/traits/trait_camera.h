// What a place tells the camera. Both stand on the root of its template.
#pragma once
#include "engine/object/component.h"
#include "world/camera/camera_options.h"

// Of a room: what is enabled here takes the place of the preset's, when the player comes in.
struct TraitIndoorCamera final : Component {
    CameraOptionMinMax yawRange;
    CameraOptionFloat yaw, zoomRate;
    CameraOptionVector2 lookAtPos;
};

// Of a town's ground: how far the player may look, while the railroad crossing is closed and when it is open.
struct TraitOutdoorCamera final : Component {
    CameraOptionMinMax rangeXLocked, rangeYLocked, rangeXUnlocked, rangeYUnlocked;
    CameraOptionMinMax rangeXLockedOfBirdsEye, rangeYLockedOfBirdsEye;
    CameraOptionMinMax rangeXUnlockedOfBirdsEye, rangeYUnlockedOfBirdsEye;
};
