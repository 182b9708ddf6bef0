#include "engine/object/transform.h"

const Transform::Placed& Transform::World() const {
    static uint64_t lastStamp = 0;
    const Placed* outer = outer_ ? &outer_->World() : nullptr;
    Placed& p = placed_;
    uint64_t parentStamp = outer ? outer->stamp : 0;
    if (p.stamp && p.parentStamp == parentStamp && p.position == position && p.local == rotation && p.scale == scale)
        return p;
    Matrix own{
        rotation * Vec3{scale.x, 0, 0}, rotation * Vec3{0, scale.y, 0}, rotation * Vec3{0, 0, scale.z}, position};
    return p = {position, scale, rotation, parentStamp, ++lastStamp, outer ? outer->rotation * rotation : rotation,
               outer ? outer->matrix * own : own};
}

Vec3 Transform::WorldScale() const {
    auto& placed = World();
    Quat back = Inverse(placed.rotation);
    return {(back * placed.matrix.x).x, (back * placed.matrix.y).y, (back * placed.matrix.z).z};
}

void Transform::SetWorldPosition(Vec3 p) { position = outer_ ? outer_->ToLocal(p) : p; }

void Transform::SetWorldRotation(Quat q) { rotation = outer_ ? Inverse(outer_->WorldRotation()) * q : q; }

void Transform::LookAt(Vec3 worldPoint, Vec3 up) { SetWorldRotation(Quat::Looking(worldPoint - WorldPosition(), up)); }

void Transform::RotateAround(Vec3 worldPoint, Vec3 worldAxis, float degrees) {
    Quat turn = Quat::About(worldAxis, degrees);
    SetWorldPosition(worldPoint + turn * (WorldPosition() - worldPoint));
    SetWorldRotation(turn * WorldRotation());
}
