// Camera settings of a room or town. Each is on the root of its template.
#pragma once
#include "engine/object/component.h"
#include "world/camera/camera_options.h"

// The camera options of a room. When the player comes in, those that are enabled replace the options of the preset.
struct TraitIndoorCamera final : Component {
    CameraOptionMinMax yawRange;
    CameraOptionFloat yaw, zoomRate;
    CameraOptionVector2 lookAtPos;
};

// Limits how far the camera can move in a town, separately for a closed and an open railroad crossing.
struct TraitOutdoorCamera final : Component {
    CameraOptionMinMax rangeXLocked, rangeYLocked, rangeXUnlocked, rangeYUnlocked;
    CameraOptionMinMax rangeXLockedOfBirdsEye, rangeYLockedOfBirdsEye;
    CameraOptionMinMax rangeXUnlockedOfBirdsEye, rangeYUnlockedOfBirdsEye;
};
