// How a character steps, falls, stops and turns.
#include "characters/attachments/character_foot_dust.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/character_state_walk.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "foundation/math/math_functions.h"
#include "state/data_manager.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"
#include <algorithm>

// ---- a step

void CharacterBase::Move(float speed) {
    // UpdateSpeedControl lowers speedControl on climbs, which shortens the step. If no time has
    // passed or the speed is 0, the step is 0 and even the change flags stay as they were.
    float step = Time::delta * speed * speedControl;
    if (currentPosition == targetPosition || step <= 0) return;
    Vec2 next = MoveTowards(currentPosition, targetPosition, step);
    auto* cell = GridSystem::Instance().GetGrid(isOutdoor, GridPos(next));
    // Off the grid there is no cell, and GroundMaterial then reports no material.
    currentGrid = cell ? std::optional<Grid>(*cell) : std::nullopt;
    heightChanged = transformChanged = true;
    GenerateFootDust();

    if (moveType == MoveType::Path) return StepAlongPath(next);
    // Checks one step ahead, but not beyond the target. Otherwise, a wall behind the target could stop the character
    // when a frame takes long.
    float ahead = std::min(step, Length(targetPosition - next));
    bool leavesTheRails = GetCurrentCharacterState() == E_CHARACTER_STATE::TRAIN_GET_OFF; // the rails are walled off
    // CheckCollision may write currentPosition, which pushes the character beside the obstacle.
    // That place then becomes the target, so the next call returns early. OnCollision is called
    // first, while targetPosition still holds the old target.
    if (!leavesTheRails && CheckCollision(next, ahead, currentPosition, LayerDef::maskForMoveCollision)) {
        OnCollision(targetPosition, targetHeight);
        targetPosition = currentPosition;
    } else
        currentPosition = next;
}

// Moves the character to `next`, or around whatever is in the way, because paths touch the corners of obstacles. Stops
// the character if neither is possible, or if it no longer gets closer to the end of the path.
void CharacterBase::StepAlongPath(Vec2 next) {
    constexpr float nearEnough = 0.65f; // counts as arrived if something blocks the last bit of the way
    constexpr float progress = 0.05f, patience = 1;
    // Only a gain of more than 0.05 over the best distance so far resets the timer: after 2.0,
    // 1.97 doesn't count but 1.94 does. Sidesteps that lead back and forth therefore use up the
    // patience.
    if (distanceToStop < detour.nearest - progress) {
        detour.nearest = distanceToStop;
        detour.stuckFor = 0;
    }
    if (IsStepFree(next)) {
        currentPosition = next;
        return;
    }
    if (distanceToStop < nearEnough && !path.empty()) return OnTargetReached();
    // Grows in blocked frames only. Once it reaches the limit, no more sidesteps are tried and the
    // path ends.
    detour.stuckFor += Time::delta;
    if (auto aside = detour.stuckFor < patience ? FindStepAroundObstacle(next - currentPosition) : std::nullopt) {
        currentPosition = *aside;
        return;
    }
    OnCollision(targetPosition, targetHeight);
    StopPathMove(/*lookAtCamera=*/false);
}

// Tries the smallest turn first, each to both sides: with side 1 the order is 22.5, -22.5, 45, -45
// and so on up to 90, so never backwards. The side that worked comes first next time, which keeps
// the character from swinging between both sides of an obstacle.
std::optional<Vec2> CharacterBase::FindStepAroundObstacle(Vec2 step) {
    for (float degrees : {22.5f, 45.f, 67.5f, 90.f})
        for (float side : {detour.side, -detour.side}) {
            Vec3 turned = Turned({step.x, 0, step.y}, degrees * side);
            Vec2 aside = currentPosition + Vec2{turned.x, turned.z};
            if (!IsStepFree(aside)) continue;
            detour.side = side;
            return aside;
        }
    return std::nullopt;
}

// The pushed position is thrown away, so testing a step doesn't move the character.
bool CharacterBase::IsStepFree(Vec2 next) {
    constexpr float margin = 0.02f;
    Vec2 pushedTo;
    return !CheckCollision(next, margin, pushedTo, LayerDef::maskForMovePathCollision);
}

// The ray starts 1 above the place, so a depth of 5 reaches 4 below it. Only the first hit counts:
// if that isn't mountable, firm ground underneath doesn't help.
static bool IsFirmGroundBelow(Vec3 place, float depth, int layers) {
    auto below = Physics::Raycast({place + Vec3{0, 1, 0}, {0, -1, 0}}, depth, layers);
    return below && HasAny(LayerDef::maskForMountableCollision, LayerDef::Mask(below->collider->object->layer));
}

// Returns true if an obstacle is in the way or if the target has no firm ground below. Writes
// next_logic_pos only for an obstacle with firm ground beside it; at an edge it keeps the caller's
// value.
bool CharacterBase::CheckCollision(Vec2& next_target_pos, float move_delta, Vec2& next_logic_pos, int layer_mask) {
    using namespace MathFunctions;
    constexpr float chestHeight = 1.2f, deepestStep = 5, anyDepth = 1000;
    Vec3 from = GetWorldPhysicPosByLogicPos(isOutdoor, currentPosition, currentHeight);
    Vec3 to = GetWorldPhysicPosByLogicPos(isOutdoor, next_target_pos, currentHeight);
    Ray ahead{from + Vec3{0, chestHeight, 0}, GetFrontDirByPhysicPos(isOutdoor, from, to)};
    float length = Length(to - from) + move_delta;
    auto obstacle = Physics::SphereCast(ahead, sphereCastRadius, length, layer_mask);
    // Also casts a ray, because a sphere cast misses a wall that the sphere already touches.
    if (!obstacle) obstacle = Physics::Raycast(ahead, length + collisionSpace, layer_mask);
    if (!obstacle) {
        bool onPath = moveType == MoveType::Path;
        return !IsFirmGroundBelow(
            to, deepestStep, onPath ? LayerDef::maskForAllPathCollision : LayerDef::maskForAllCollision);
    }
    Vec3 away = GetFrontDirByPhysicPos(isOutdoor, obstacle->point, obstacle->point + obstacle->normal);
    // Keeps the sphere's radius clear of the surface, with move_delta and collisionSpace to spare.
    Vec3 beside = obstacle->point + away * (move_delta + sphereCastRadius + collisionSpace);
    if (IsFirmGroundBelow(beside, anyDepth, LayerDef::maskForAllCollision))
        next_logic_pos = GetLogicPosByPhysicPos(isOutdoor, beside);
    return true;
}

GridAttributes CharacterBase::GroundMaterial() const {
    using enum GridOccupants;
    if (!currentGrid) return GridAttributes::None;
    // Farm, ranch and floor tile cells count as plain ground, whatever material the cell itself
    // has.
    return currentGrid->TestOccupant(Farm | Ranch | FloorTile) ? GridAttributes::MatGround
                                                               : currentGrid->MatrialAttribute();
}

void CharacterBase::GenerateFootDust() {
    constexpr float aboutToStop = 1.5f;
    // Close to the stop the material is None, as it is off the grid. StopMove sets distanceToStop
    // to 0 before it calls this, so a stopped character gets None too.
    if (footDust) footDust->Step(distanceToStop <= aboutToStop ? GridAttributes::None : GroundMaterial());
}

void CharacterBase::UpdateSpeedControl(float lastHeight) {
    constexpr float slowest = 0.5f;
    // Recovers with time and loses the height climbed in the frame: from 1, a climb of 0.2 gives
    // 0.8, and a level frame of 0.1 then gives 0.9. Going down costs nothing.
    if (speedControl < 1) speedControl += Time::delta;
    speedControl = std::clamp(speedControl - std::max(currentHeight - lastHeight, 0.f), slowest, 1.f);
    distanceToHeight = std::abs(currentHeight - targetHeight);
}

// ---- the displayed position

void CharacterBase::UpdateGravity(bool smooth) {
    using namespace MathFunctions;
    constexpr int ground = LayerDef::maskForMountableCollision;
    transformChanged = true;
    if (!useGravity) {
        heightChanged = false;
        return;
    }
    targetHeight =
        GetCharacterHeightByLogicPos(isOutdoor, currentPosition, currentHeight, PhysicalObject::characterSize, ground);
    // Without a valid height, a raycast finds the ground outdoors, and indoors the floor is at 0.
    if (targetHeight <= InvalidHeight)
        targetHeight = isOutdoor ? GetRaycastHeightByLogicPos(isOutdoor, currentPosition, ground) : 0;
    // currentGravity is the falling speed and grows each frame. If it gains 1 per frame of 0.1,
    // the first two frames drop 0.1 and 0.2. Higher ground skips this, so the height snaps up at
    // once.
    if (smooth && targetHeight < currentHeight) {
        currentGravity += Time::delta * gravitySpeed;
        currentHeight -= Time::delta * currentGravity;
    }
    if (smooth && currentHeight > targetHeight) return; // still falling
    currentHeight = targetHeight;
    currentGravity = 0;
    heightChanged = false;
}

void CharacterBase::UpdatePhysicPos(bool smooth) {
    constexpr float catchUpRate = 20, unnoticed = 0.002f;
    if (onRiding) return;
    Vec3 shown = object->WorldPosition();
    Vec3 place = MathFunctions::GetWorldPhysicPosByLogicPos(isOutdoor, currentPosition, currentHeight);
    float lag = Length(place - shown);
    // Covers a share of the gap: a frame of 0.02 gives 0.4, so a gap of 0.1 shrinks to 0.06.
    // Shares alone would never quite close the gap, so a tiny one is closed at once.
    Vec3 next = smooth && lag > unnoticed ? MoveTowards(shown, place, lag * Time::delta * catchUpRate) : place;
    object->SetWorldPosition(next);
    object->SetAngles({0, currentAngle, 0});
    directionChanged = false;
    transformChanged = next != place; // the displayed position continues to catch up after the last step
}

// ---- stopping and turning

void CharacterBase::StopMove(bool lookAtCamera) {
    // With the target at the current position, Move returns early.
    targetPosition = targetPositionOrigin = currentPosition;
    pathStopAtDistance = distanceToStop = distanceToTarget = 0;
    if (GetCurrentCharacterState() == E_CHARACTER_STATE::TURN) ChangeState(New<CharacterStateIdle>());
    if (lookAtCamera) FaceCamera();
    GenerateFootDust();
}

void CharacterBase::FaceCamera() {
    if (auto camera = Camera::Main()) UpdateTargetAngle(camera->object->WorldPosition());
}

bool CharacterBase::IsArrived(bool tolerant) const {
    using enum E_CHARACTER_STATE;
    constexpr float toleratedDistance = 0.05f, toleratedAngle = 1;
    // The timer is compared with the index of the last waypoint: with 4 waypoints, the route is
    // unfinished below 3. The size becomes a float before the subtraction, because an unsigned 0
    // minus 1 would wrap to a huge number.
    bool hasWaypointsLeft = moveType == MoveType::Waypoint && waypointPlayMode == WaypointPlayMode::Once &&
                            waypointTimer < float(waypoints.size()) - 1;
    if (pathRequested || hasWaypointsLeft) return false;
    if (distanceToTarget > (tolerant ? toleratedDistance : StoppedDistance)) return false;
    auto state = GetCurrentCharacterState();
    bool stands = state == IDLE || state == IDLE_LOOK_AT || (tolerant && state == WALK);
    return stands && std::abs(WrapAngle(targetAngle - currentAngle)) <= toleratedAngle;
}

// Ends the path, the state and the use of a prop before the position changes. The distances and
// the displayed position come last, because they depend on the new position and height.
void CharacterBase::WarpTo(Vec2 targetLogicPos) {
    StopPathMove(/*lookAtCamera=*/false);
    ChangeState(New<CharacterStateIdle>());
    UnoccupyProp();
    bool outdoors = DataManager::Instance().IsOutdoor();
    SetPosition(targetLogicPos);
    SetHeight(MathFunctions::GetRaycastHeightByLogicPos(outdoors, targetLogicPos, LayerDef::maskForGroundHeight));
    UpdateTargetDistances();
    ForceUpdatePhysics();
}

// If the turn happens at once, completeHandler runs before this returns and cancelHandler isn't
// used.
void CharacterBase::TurnTo(Vec3 targetPhysicPos, Action<> completeHandler, Action<> cancelHandler) {
    if (isOutdoor == DataManager::Instance().IsOutdoor()) {
        Vec2 target = MathFunctions::GetLogicPosByPhysicPos(isOutdoor, targetPhysicPos);
        return TurnTo(MathFunctions::GetTargetAngle(currentPosition, target), completeHandler, cancelHandler);
    }
    UpdateTargetAngle(targetPhysicPos); // doesn't wait for the turn, because the character isn't in the scene on screen
    ForceUpdatePhysics();
    Call(completeHandler);
}

void CharacterBase::TurnTo(float angle, Action<> completeHandler, Action<> cancelHandler) {
    ChangeState(New<CharacterStateTurn>(angle, completeHandler, cancelHandler), /*reset=*/true);
}

void CharacterBase::SetFixedMoveType() {
    moveType = MoveType::Fixed;
    // The single waypoint holds the logic position in x and y, and the height in z.
    waypoints = {{currentPosition.x, currentPosition.y, currentHeight}};
    StopMove(/*lookAtCamera=*/false);
}

// The target must not be null.
void CharacterBase::Follow(Ptr<SceneObject> target) {
    moveType = MoveType::Follow;
    followTarget = target->Get<PhysicalObject>();
    ignoreFollowRange = true;
}
