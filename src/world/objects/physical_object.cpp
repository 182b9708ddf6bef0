/*
 * Keeps an object's position, height and angle as plain values, and makes the scene object follow
 * them. The setters and Move change these values or their targets and raise flags, and
 * UpdatePhysics then handles height, turning and the scene object's transform in that order.
 * Walking and pushing share CheckCollision, which looks for obstacles ahead and for walkable
 * ground. When the way is blocked, targetPosition is pulled back to where the object stands, while
 * targetPositionOrigin keeps the goal.
 */
#include "world/objects/physical_object.h"
#include "characters/base/character_base.h"
#include "core/resources/layer_def.h"
#include "engine/object/component_type.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "foundation/math/math_functions.h"
#include "state/data_manager.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include <algorithm>
#include <cmath>

COMPONENT(PhysicalObject, Component, (gravitySpeed, rotationSpeed, useGravity, checkGroundCollision))
COMPONENT(FieldObject, PhysicalObject)

static constexpr float endless = 1000; // more than any distance in a town

static bool CanStandOn(Vec3 place) { // whether characters can walk on whatever is below
    // The ray starts one unit above the place, so that ground at exactly this height, or slightly
    // higher, is still hit.
    auto below = Physics::Raycast({place + Vec3{0, 1, 0}, {0, -1, 0}}, endless, LayerDef::maskForAllCollision);
    // Shifts the mask until the bit of the layer that was hit is the lowest: for layer 3, bit 3 is
    // tested.
    return below && (LayerDef::maskForMountableCollision >> below->collider->object->layer & 1);
}

void PhysicalObject::SetPosition(Vec2 position) {
    // The targets move too, as otherwise the next Move would walk back towards the old one.
    currentPosition = targetPositionOrigin = targetPosition = position;
    heightChanged = true;
}

void PhysicalObject::SetHeight(float height) {
    currentHeight = targetHeight = height;
    heightChanged = true;
}

void PhysicalObject::SetAngle(float angle) {
    // With both angles equal, UpdateDirection is skipped; the flag makes the next UpdatePhysicPos
    // apply the angle.
    currentAngle = targetAngle = angle;
    directionChanged = true;
}

void PhysicalObject::ForceUpdatePhysics() {
    heightChanged = directionChanged = transformChanged = true;
    UpdatePhysics(false);
}

void PhysicalObject::UpdateTargetPosition(Vec2 target) {
    targetPosition = target;
    // This is a squared length, so the limit is a distance of 0.00001. The object then keeps its
    // angle and its previous targetPositionOrigin.
    if (SqrLength(target - currentPosition) < 1e-10f) return; // too close to have a direction
    targetPositionOrigin = target;
    targetAngle = MathFunctions::GetTargetAngle(currentPosition, target);
    UpdateTargetDistances();
}

void PhysicalObject::UpdateTargetPosition(Vec3 targetPhysicPos) {
    UpdateTargetPosition(MathFunctions::GetLogicPosByPhysicPos(isOutdoor, targetPhysicPos));
}

void PhysicalObject::UpdateTargetPosition(float distance) {
    UpdateTargetPosition(currentPosition + CurrentDirection() * distance);
}

void PhysicalObject::UpdateTargetPosition(Vec3 targetPhysicPos, float distance) {
    Vec3 way = targetPhysicPos - object->WorldPosition();
    UpdateTargetPosition(currentPosition + Normalized(Vec2{way.x, way.z}) * distance);
}

void PhysicalObject::UpdateTargetHeight(float height) {
    targetHeight = height;
    heightChanged = true;
}

void PhysicalObject::UpdateTargetAngle(Vec2 target_logic_pos) {
    targetAngle = MathFunctions::GetTargetAngle(currentPosition, target_logic_pos);
    directionChanged = true;
}

void PhysicalObject::UpdateTargetAngle(Vec3 targetPhysicPos) {
    UpdateTargetAngle(MathFunctions::GetLogicPosByPhysicPos(isOutdoor, targetPhysicPos));
}

void PhysicalObject::UpdatePhysics(bool smooth) {
    // The flags stay set, so the changes are caught up on when the player is back in the same kind
    // of area.
    if (DataManager::Instance().IsOutdoor() != isOutdoor) return;
    if (heightChanged) UpdateGravity(smooth);
    if (currentAngle != targetAngle) UpdateDirection(smooth);
    // Must come last, because the two steps above set transformChanged.
    if (transformChanged) UpdatePhysicPos(smooth);
}

void PhysicalObject::UpdateGravity(bool smooth) {
    using namespace MathFunctions;
    if (!useGravity) return;
    if (checkGroundCollision) {
        constexpr int ground = LayerDef::maskForAllCollision;
        targetHeight = GetCharacterHeightByLogicPos(
            isOutdoor, currentPosition, currentHeight, PhysicalObject::characterSize, ground, object);
        // If no usable height is found, a plain raycast decides outdoors, and the floor at 0
        // indoors.
        if (targetHeight <= InvalidHeight)
            targetHeight = isOutdoor ? GetRaycastHeightByLogicPos(true, currentPosition, ground, object) : 0;
    }
    if (smooth && currentHeight > targetHeight) {
        // The speed grows before the height changes. With a gravitySpeed of 70 and a frame of 0.02
        // s, a fall starts at speed 1.4 and drops 0.028 in the first frame.
        currentGravity += Time::delta * gravitySpeed;
        currentHeight -= Time::delta * currentGravity;
    }
    // Sets the exact height, so a fall that went too far doesn't end below the ground, and an
    // object below its target is lifted at once. Until then heightChanged stays true, and the fall
    // goes on in the next update.
    if (!smooth || currentHeight <= targetHeight) { // on the ground
        currentGravity = 0;
        currentHeight = targetHeight;
        heightChanged = false;
    }
    transformChanged = true;
}

void PhysicalObject::UpdateDirection(bool smooth) {
    // Without the snap, the interpolation would keep approaching the target in ever smaller steps.
    bool snaps = !smooth || std::abs(WrapAngle(targetAngle - currentAngle)) < 0.5f;
    float angle = snaps ? targetAngle : LerpAngle(currentAngle, targetAngle, Time::delta * rotationSpeed);
    // Brings both angles into the same range: -90 becomes 270, and 370 becomes 10. Otherwise 270
    // and -90 would count as different, and UpdatePhysics would go on turning the object.
    currentAngle = std::fmod(angle + 360, 360.f);
    targetAngle = std::fmod(targetAngle + 360, 360.f);
    directionChanged = transformChanged = true;
}

void PhysicalObject::UpdatePhysicPos(bool smooth) {
    transformChanged = false;
    Vec3 shown = object->WorldPosition();
    Vec3 place = MathFunctions::GetWorldPhysicPosByLogicPos(isOutdoor, currentPosition, currentHeight);
    if (place != shown) {
        // When smooth, the step is a share of the remaining gap: with a frame of 0.02 s, 0.02 * 20
        // = 40% of it.
        object->SetWorldPosition(smooth ? MoveTowards(shown, place, Length(place - shown) * Time::delta * 20) : place);
        directionChanged = true;
    }
    if (directionChanged) {
        object->SetAngles({0, currentAngle, 0});
        directionChanged = WrapAngle(targetAngle - currentAngle) != 0;
    }
    UpdateTargetDistances();
}

void PhysicalObject::UpdateTargetDistances() {
    distanceToStop = Length(targetPosition - currentPosition);
    distanceToTarget = Length(targetPositionOrigin - currentPosition);
}

void PhysicalObject::Move(float speed) {
    if (currentHeight < targetHeight) { // slower uphill; the object can't climb a whole unit
        // At speed 4, a rise of 0.2 takes away half and leaves 2, and a rise of 0.8 leaves 0.8.
        // From a rise of 1 on nothing is left, and the check of `step` below ends the move.
        speed -= speed * std::max(targetHeight - currentHeight, 0.5f);
        heightChanged = true;
    }
    float step = speed * Time::delta;
    if (currentPosition == targetPosition || step <= 0) return;
    Vec2 next = MoveTowards(currentPosition, targetPosition, step);
    // currentPosition is passed by reference, so a collision may shift the object beside the
    // obstacle. It then stops there, but DistanceToTarget still measures the way to the original
    // goal.
    if (CheckCollision(next, step, currentPosition, LayerDef::maskForMoveCollision))
        targetPosition = currentPosition;
    else
        currentPosition = next;
    heightChanged = transformChanged = true;
}

bool PhysicalObject::CheckCollision(Vec2& next_target_pos, float move_delta, Vec2& next_logic_pos, int layer_mask) {
    using namespace MathFunctions;
    Vec3 from = GetWorldPhysicPosByLogicPos(isOutdoor, currentPosition, currentHeight);
    Vec3 to = GetWorldPhysicPosByLogicPos(isOutdoor, next_target_pos, currentHeight);
    // The sphere has a radius of 0.4 and travels 1.2 above the object's height, so it passes over
    // things lower than 0.8.
    Ray ahead{from + Vec3{0, 1.2f, 0}, GetFrontDirByPhysicPos(isOutdoor, from, to)};
    // The extra move_delta finds an obstacle before the object reaches it.
    auto obstacle = Physics::SphereCast(ahead, sphereCastRadius, Length(to - from) + move_delta, layer_mask);
    // A free way still counts as blocked if characters can't stand at its end. The object's
    // position isn't changed in this case.
    if (!obstacle) return !CanStandOn(to);
    Vec3 away = GetFrontDirByPhysicPos(isOutdoor, obstacle->point, obstacle->point + obstacle->normal);
    // For a step of 0.1, the new place is 0.1 + 0.4 + 0.1 = 0.6 away from the point that was hit.
    Vec3 beside = obstacle->point + away * (move_delta + sphereCastRadius + collisionSpace);
    // Without walkable ground beside the obstacle, the object stays where it is.
    if (CanStandOn(beside)) next_logic_pos = GetLogicPosByPhysicPos(isOutdoor, beside);
    return true;
}

void PhysicalObject::SetForce(Vec2 direction, float force) {
    Vec2 next = currentPosition + direction * force;
    // A push that is blocked also ends the walk; after any other push, the object goes on towards
    // its target.
    if (CheckCollision(next, force * 1.5f, currentPosition, LayerDef::maskForMoveCollision))
        targetPosition = currentPosition;
    else
        currentPosition = next;
    // Enough to move the scene object as well, since UpdateGravity sets transformChanged after it
    // has found the new height.
    heightChanged = true;
}

void PhysicalObject::CollisionForce(
    std::span<const Ptr<PhysicalObject>> collisionList, float radius, Vec2 direction, float force) {
    for (auto& other : collisionList)
        if (Length(other->currentPosition - currentPosition) <= radius) other->SetForce(direction, force);
}

void PhysicalObject::PushAway(PhysicalObject& other) {
    // This is 4 units per second, or 0.08 in a frame of 0.02 s.
    other.SetForce(Normalized(other.currentPosition - currentPosition), Time::delta * 4);
}

void PhysicalObject::OnContactBegin(Ptr<Collider> other) {
    auto thing = other->Get<PhysicalObject>();
    // Characters other than the player get this one push when contact begins; OnContact leaves out
    // all characters and goes on pushing other things.
    if (thing && thing->object->tag != "Player") PushAway(*thing);
}

void PhysicalObject::OnContact(Ptr<Collider> other) {
    auto thing = other->Get<PhysicalObject>();
    if (thing && !As<CharacterBase>(thing)) PushAway(*thing);
}

Vec2 PhysicalObject::CurrentDirection() const {
    Vec3 ahead = object->Forward();
    return Normalized(Vec2{ahead.x, ahead.z});
}

Ptr<Identity> PhysicalObject::identity() {
    // A missing Identity isn't remembered, so one that is added later will be found.
    if (!cachedIdentity) cachedIdentity = Get<Identity>();
    return cachedIdentity;
}

void FieldObject::SetDirection(Blueprint::Direction direction) {
    Direction = direction;
    SetAngle(MathFunctions::GetAngleFromDirection(direction));
}

float MathFunctions::GetTargetAngle(Ptr<PhysicalObject> actor, Vec2 targetLogicPos) {
    return GetTargetAngle(actor->currentPosition, targetLogicPos);
}
