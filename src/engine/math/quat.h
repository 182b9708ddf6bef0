#pragma once
#include "engine/math/vec3.h"

// A turn in space. Angles are degrees, clockwise as seen from the tip of the axis: a heading of 0 looks along +z, 90 along
// +x. Three angles turn about z first, then x, then y.
struct Quat {
    float x = 0, y = 0, z = 0, w = 1;
    friend bool operator==(const Quat&, const Quat&) = default;
    static Quat Of(Vec3 angles);
    static Quat About(Vec3 axis, float degrees);
    static Quat Between(Vec3 from, Vec3 to); // the shortest turn that brings one direction to the other
    static Quat Looking(Vec3 forward, Vec3 up = {0, 1, 0});
    Vec3 Angles() const; // each from 0 to 360
};
Quat operator*(Quat a, Quat b); // b first
Vec3 operator*(Quat q, Vec3 v);
Quat Inverse(Quat q);
Quat Slerp(Quat a, Quat b, float t);
float AngleBetween(Quat a, Quat b);

float WrapAngle(float degrees);                 // -180 to 180
float LerpAngle(float from, float to, float t); // the shorter way, and not beyond
Vec3 Turned(Vec3 v, float heading);
