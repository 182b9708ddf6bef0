/*
 * Registers the camera settings of rooms and towns with the fields that belong to each of them.
 */
#include "world/traits/trait_camera.h"
#include "engine/object/component_type.h"

COMPONENT(TraitIndoorCamera, Component, (yawRange, yaw, zoomRate, lookAtPos))
COMPONENT(TraitOutdoorCamera, Component,
    (rangeXLocked, rangeYLocked, rangeXUnlocked, rangeYUnlocked, rangeXLockedOfBirdsEye, rangeYLockedOfBirdsEye,
        rangeXUnlockedOfBirdsEye, rangeYUnlockedOfBirdsEye))
