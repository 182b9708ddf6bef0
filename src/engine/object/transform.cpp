/*
 * Computes world transforms when they are asked for and caches them by stamps. World first updates
 * the parents, then recomputes its own values if the parent's stamp or a local value differs from
 * what the cache was made from. The setters convert world values to local ones, and the next call
 * of World notices the change.
 */
#include "engine/object/transform.h"
#include <cstring>

// Compares bits, which is faster than comparing numbers.
template<class T> static bool IsSame(const T& a, const T& b) { return std::memcmp(&a, &b, sizeof(T)) == 0; }

// Called thousands of times per frame, nearly always for transforms that haven't changed, so that case must be fast.
const Transform::Placed& Transform::World() const {
    const uint64_t parentStamp = outer_ ? outer_->World().stamp : 0;
    if (placed_.stamp && placed_.parentStamp == parentStamp && IsSame(placed_.position, position) &&
        IsSame(placed_.local, rotation) && IsSame(placed_.scale, scale))
        return placed_;
    auto placeAnew = [this]() __attribute__((noinline)) { // separate, so that the usual path stays short
        // Shared by all transforms, so a new parent has a different stamp too. The first stamp is
        // 1; 0 means never computed.
        static uint64_t lastStamp = 0;
        // Can be read directly, because World has just updated the parent.
        const Placed* outer = outer_ ? &outer_->placed_ : nullptr;
        Matrix own{
            rotation * Vec3{scale.x, 0, 0}, rotation * Vec3{0, scale.y, 0}, rotation * Vec3{0, 0, scale.z}, position};
        placed_ = {position, scale, rotation, outer ? outer->stamp : 0, ++lastStamp,
            outer ? outer->rotation * rotation : rotation, outer ? outer->matrix * own : own};
    };
    placeAnew();
    return placed_;
}

Vec3 Transform::WorldScale() const {
    auto& placed = World();
    // Turning the matrix's axes back leaves the scale on the diagonal, with its sign.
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
