/*
 * Describes a half-line, along which At measures true lengths because `direction` has length 1.
 */
#pragma once
#include "engine/math/vec3.h"

struct Ray {
    Vec3 origin, direction{0, 0, 1}; // a unit vector
    Vec3 At(float distance) const { return origin + direction * distance; }
};
