/*
 * Combines positions and yaws up the chain of parents to get world values; SetWorldPose applies
 * the parent's pose in reverse to get local ones.
 */
#include "engine/object/pose.h"
#include <cmath>
#include <numbers>

float WrapAngle(float a) {
    // fmod keeps the sign, so one correction is enough: 540 gives 180, -190 gives 170, and -180
    // becomes 180.
    a = std::fmod(a, 360.f);
    return a > 180 ? a - 360 : a <= -180 ? a + 360 : a;
}

Vec3 Turned(Vec3 v, float yaw) {
    float a = yaw * std::numbers::pi_v<float> / 180, s = std::sin(a), c = std::cos(a);
    return {v.x * c + v.z * s, v.y, v.z * c - v.x * s};
}

Vec3 WorldPosition(Ptr<SceneObject> o) {
    Vec3 p = o->position;
    for (o = o->Parent(); o; o = o->Parent()) p = o->position + Turned(p, o->angles.y);
    return p;
}

float WorldYaw(Ptr<SceneObject> o) {
    float a = 0;
    for (; o; o = o->Parent()) a += o->angles.y;
    return WrapAngle(a);
}

void SetWorldPose(Ptr<SceneObject> o, Vec3 position, float yaw) {
    auto up = o->Parent();
    o->position = up ? Turned(position - WorldPosition(up), -WorldYaw(up)) : position;
    o->angles.y = up ? yaw - WorldYaw(up) : yaw;
}
