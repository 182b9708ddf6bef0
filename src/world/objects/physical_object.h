#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"
#include <span>

struct Identity;

// An object in the town or in a room, which stands on the ground, falls, turns, walks, and stops at obstacles. Its
// position is in the grid's coordinates, with a separate height. The scene object only follows when UpdatePhysics is
// called. Objects that walk call it every frame. Angles are in degrees from +y towards +x.
class PhysicalObject : public Component {
public:
    static constexpr float sphereCastRadius = 0.4f; // radius of the sphere that looks for obstacles
    static constexpr float collisionSpace = 0.1f;   // distance to keep from obstacles
    static constexpr float characterSize = 1.1f;    // how far above itself the object starts looking for the ground

    float gravitySpeed = 70, rotationSpeed = 10;
    Vec2 currentPosition;
    float currentHeight = 0, currentAngle = 0;
    Vec2 targetPositionOrigin; // where the object should go
    Vec2 targetPosition;       // same as targetPositionOrigin, or where an obstacle has stopped the object
    float targetHeight = 0, targetAngle = 0;
    bool isOutdoor = false;
    bool useGravity = true;
    bool checkGroundCollision = true; // false: other code sets targetHeight

    virtual bool IsVisible() const { return false; } // whether a camera sees the object; false except for characters

    // These functions take effect immediately.
    void SetPosition(Vec2 position);
    void SetHeight(float height);
    void SetAngle(float angle);
    void ForceUpdatePhysics();

    // These functions set targets, which the object reaches over time.
    void UpdateTargetPosition(Vec2 target_logic_pos);
    void UpdateTargetPosition(Vec3 targetPhysicPos);
    void UpdateTargetPosition(float distance);                       // sets a target `distance` straight ahead
    void UpdateTargetPosition(Vec3 targetPhysicPos, float distance); // sets a target `distance` towards the position
    void UpdateTargetHeight(float height);
    void UpdateTargetAngle(Vec2 target_logic_pos); // turns towards the position
    void UpdateTargetAngle(Vec3 targetPhysicPos);

    void UpdatePhysics(bool smooth); // does nothing unless the object and the player are both outdoors, or both indoors
    virtual void Move(float speed);
    virtual void SetForce(Vec2 direction, float force); // pushes the object
    virtual void CollisionForce(
        std::span<const Ptr<PhysicalObject>> collisionList, float radius, Vec2 direction, float force);

    Vec2 CurrentDirection() const;
    GridPos CurrentGridPos() const { return GridPos(currentPosition); }
    float DistanceToStop() const { return distanceToStop; }     // distance to targetPosition
    float DistanceToTarget() const { return distanceToTarget; } // distance to targetPositionOrigin
    float DistanceToHeight() const { return distanceToHeight; }
    bool Stopped() const { return distanceToTarget <= 0; }
    Ptr<Identity> identity();
    virtual Vec3 GetCameraLookAtPosition() { return object->WorldPosition(); }
    virtual Vec3 GetTargetLookAtPosition() { return object->WorldPosition(); }

    void OnContactBegin(Ptr<Collider> other) override;
    void OnContact(Ptr<Collider> other) override;

protected:
    virtual void UpdateGravity(bool smooth);
    virtual void UpdatePhysicPos(bool smooth);
    // Returns whether something is in the way. In this case, `next_logic_pos` may be set to a position beside the
    // obstacle.
    virtual bool CheckCollision(Vec2& next_target_pos, float move_delta, Vec2& next_logic_pos, int layer_mask);
    void UpdateTargetDistances();

    bool heightChanged = false, directionChanged = false, transformChanged = false; // what UpdatePhysics has to update
    float currentGravity = 0;                                                       // current falling speed
    float distanceToStop = 0, distanceToTarget = 0;
    float distanceToHeight = 0; // only set by characters

private:
    void UpdateDirection(bool smooth);
    void PushAway(PhysicalObject& other);

    Ptr<Identity> cachedIdentity;
};

// A physical object that faces one of the grid's four sides.
class FieldObject : public PhysicalObject {
public:
    virtual void SetDirection(Blueprint::Direction direction);
    Blueprint::Direction GetDirection() const { return Direction; }

    Blueprint::Direction Direction = Blueprint::Direction::South;
};

namespace MathFunctions {
float GetTargetAngle(Ptr<PhysicalObject> actor, Vec2 targetLogicPos);
}
