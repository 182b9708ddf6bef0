// Camera settings of a room or town. Each is on the root of its template.
#pragma once
#include "engine/object/component.h"
#include "world/camera/camera_options.h"

// For a room: when the player comes in, the options that are enabled here replace those of the preset.
struct TraitIndoorCamera final : Component {
    CameraOptionMinMax yawRange;
    CameraOptionFloat yaw, zoomRate;
    CameraOptionVector2 lookAtPos;
};

// For a town's ground: how far the camera can move, while the railroad crossing is closed and when it is open.
struct TraitOutdoorCamera final : Component {
    CameraOptionMinMax rangeXLocked, rangeYLocked, rangeXUnlocked, rangeYUnlocked;
    CameraOptionMinMax rangeXLockedOfBirdsEye, rangeYLockedOfBirdsEye;
    CameraOptionMinMax rangeXUnlockedOfBirdsEye, rangeYUnlockedOfBirdsEye;
};
