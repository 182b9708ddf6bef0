#pragma once
#include "engine/math/vec3.h"

// A rotation. Angles are in degrees, and clockwise as seen from the tip of the axis: a heading of 0 faces +z, and 90
// faces +x. Three angles rotate about z first, then x, then y.
struct Quat {
    float x = 0, y = 0, z = 0, w = 1;
    friend bool operator==(const Quat&, const Quat&) = default;
    static Quat Of(Vec3 angles);
    static Quat About(Vec3 axis, float degrees);
    static Quat Between(Vec3 from, Vec3 to); // the shortest rotation from one direction to the other
    static Quat Looking(Vec3 forward, Vec3 up = {0, 1, 0});
    Vec3 Angles() const; // each from 0 to 360
};
Quat operator*(Quat a, Quat b); // rotates by b first, then by a
Vec3 operator*(Quat q, Vec3 v);
Quat Inverse(Quat q);
Quat Slerp(Quat a, Quat b, float t);
float AngleBetween(Quat a, Quat b);

float WrapAngle(float degrees);                 // -180 to 180
float LerpAngle(float from, float to, float t); // takes the shorter way; t is clamped to 0..1
Vec3 Turned(Vec3 v, float heading);
