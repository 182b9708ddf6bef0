#pragma once
#include "engine/math/matrix.h"
#include "engine/math/quat.h"
#include <cstdint>

// A position, rotation and scale relative to a parent. The world values are computed from them, and cached until this
// transform or one of its parents changes.
class Transform {
public:
    Vec3 position, scale{1, 1, 1};
    Quat rotation;
    Vec3 Angles() const { return rotation.Angles(); }
    void SetAngles(Vec3 degrees) { rotation = Quat::Of(degrees); }

    Vec3 WorldPosition() const { return World().matrix.origin; }
    Quat WorldRotation() const { return World().rotation; }
    Vec3 WorldAngles() const { return WorldRotation().Angles(); }
    Vec3 WorldScale() const; // only approximate if the parents skew the object
    void SetWorldPosition(Vec3 p);
    void SetWorldRotation(Quat q);
    void SetWorldAngles(Vec3 degrees) { SetWorldRotation(Quat::Of(degrees)); }
    Vec3 Right() const { return WorldRotation() * Vec3{1, 0, 0}; }
    Vec3 Up() const { return WorldRotation() * Vec3{0, 1, 0}; }
    Vec3 Forward() const { return WorldRotation() * Vec3{0, 0, 1}; }
    void SetRight(Vec3 direction) { SetWorldRotation(Quat::Between({1, 0, 0}, direction)); }
    void SetUp(Vec3 direction) { SetWorldRotation(Quat::Between({0, 1, 0}, direction)); }
    void SetForward(Vec3 direction) { SetWorldRotation(Quat::Looking(direction)); }
    void LookAt(Vec3 worldPoint, Vec3 up = {0, 1, 0});
    void Rotate(Vec3 ownAxis, float degrees) { rotation = rotation * Quat::About(ownAxis, degrees); }
    void RotateAround(Vec3 worldPoint, Vec3 worldAxis, float degrees);
    Vec3 ToWorld(Vec3 point) const { return World().matrix * point; }
    Vec3 ToLocal(Vec3 worldPoint) const { return Inverse(World().matrix) * worldPoint; }
    Vec3 DirectionToWorld(Vec3 v) const { return WorldRotation() * v; } // keeps the length of `v`
    Vec3 DirectionToLocal(Vec3 v) const { return Inverse(WorldRotation()) * v; }
    const Matrix& WorldMatrix() const { return World().matrix; }
    uint64_t MoveStamp() const { return World().stamp; } // changes whenever the world transform changes

protected:
    Transform* outer_ = nullptr;

private:
    struct Placed {
        Vec3 position, scale{1, 1, 1}; // the values that the other fields were computed from
        Quat local;
        uint64_t parentStamp = 0, stamp = 0;
        Quat rotation;
        Matrix matrix;
    };
    const Placed& World() const;
    mutable Placed placed_;
};
