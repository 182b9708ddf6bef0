// Sends a character somewhere and moves it along a path or its waypoints.
#include "characters/base/character_base.h"
#include "characters/movement/company.h"
#include "characters/players/player_character.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/character_state_walk.h"
#include "core/resources/layer_def.h"
#include "engine/path/path_finder.h"
#include "engine/render/camera.h"
#include "foundation/math/curve_functions.h"
#include "foundation/math/math_functions.h"
#include "ui/framework/gui_util.h"
#include "ui/states/manager/ui_manager.h"
#include "world/graph/t_grid_graph.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"
#include <algorithm>

// Takes orders to walk somewhere, requests a path and steers the character along it. An order
// first gets the character off its prop, then passes through StartMove and RequestPath; the finder
// answers in OnPathComplete, which begins the path, asks again or gives up. FollowPath moves a
// steering point along the path until OnTargetReached. The handlers of the current order are
// shared members, taken out before they are called, because a handler may give the next order.
// Waypoint movement needs no finder: a timer drives it. Ground positions are Vec2, with the
// world's z in their y.
static constexpr float ForwardLook = 1;          // the character steers towards a point this far ahead on its path
static constexpr float PickNextWaypointDist = 1; // a corner closer than this counts as passed
static constexpr float EndReachedDistance = 0.005f;

static Vec2 ToGroundPosition(Vec3 world) { return {world.x, world.z}; }

static Vec3 ToWorldPosition(Vec2 position, float height = 0) { return {position.x, height, position.y}; }

// ---- orders

void CharacterBase::MoveTo(Vec3 targetPos, float stopDistance, Action<> actionOnTargetReached,
    Action<> actionOnCanceled, ReleasePropOptions releasePropOptions, MoveToOptions moveToOptions) {
    // Each order takes its number here, before the character leaves its prop, which can take some
    // time. If order 8 arrives while order 7 is still waiting, the start of 7 finds latestMoveID
    // at 8 and only reports its cancellation.
    auto start = [=, self = Ptr(this), order = ++latestMoveID] {
        if (order != self->latestMoveID) return Call(actionOnCanceled); // replaced by a newer order
        self->StartMove(targetPos, stopDistance, actionOnTargetReached, actionOnCanceled, moveToOptions);
    };
    // False means that the character can't leave its prop now and that start won't run.
    if (ReleasePropAndDoAction(targetPos, start, releasePropOptions)) return;
    --latestMoveID; // the previous order is still valid
    Call(actionOnCanceled);
}

void CharacterBase::MoveTo(Vec3 targetPos, float stopDistance, Ref<CharacterState> state,
    ReleasePropOptions releasePropOptions, MoveToOptions moveToOptions) {
    auto enter = [state, self = Ptr(this)] { self->ChangeState(state); };
    MoveTo(targetPos, stopDistance, enter, nullptr, releasePropOptions, moveToOptions);
}

void CharacterBase::MoveTo(Vec3 targetPos, ReleasePropOptions releasePropOptions, MoveToOptions moveToOptions) {
    MoveTo(targetPos, 0, nullptr, nullptr, releasePropOptions, moveToOptions);
}

void CharacterBase::MoveToTransform(Ptr<SceneObject> socket, bool turnToBackward, Action<> actionOnTargetReached,
    Action<> actionOnCanceled, ReleasePropOptions releasePropOptions, MoveToOptions moveToOptions) {
    // The socket may be destroyed during the walk, so its heading is remembered as a fallback. If
    // it still exists, its heading on arrival counts, while the place to walk to is fixed when the
    // order is given.
    auto turn = [=, self = Ptr(this), formerHeading = socket->WorldAngles().y] {
        float heading = socket ? socket->WorldAngles().y : formerHeading;
        self->TurnTo(turnToBackward ? heading + 180 : heading, actionOnTargetReached, actionOnCanceled);
    };
    MoveTo(socket->WorldPosition(), 0, turn, actionOnCanceled, releasePropOptions, moveToOptions);
}

// The reached handler is passed on to the turn, so it has to wait for both the walk and the turn.
// The cancel handler is given to both stages.
void CharacterBase::MoveAndTurnToward(Vec3 position, float stopDistance, float angle, bool turnToBackward,
    Action<> actionOnTargetReached, Action<> actionOnCanceled, ReleasePropOptions releasePropOptions,
    MoveToOptions moveToOptions) {
    auto turn = [=, self = Ptr(this)] {
        self->TurnTo(turnToBackward ? angle + 180 : angle, actionOnTargetReached, actionOnCanceled);
    };
    MoveTo(position, stopDistance, turn, actionOnCanceled, releasePropOptions, moveToOptions);
}

void CharacterBase::ManualSyncMoveTo(Vec3 targetPos, float stopDistance, Action<> actionOnTargetReached) {
    // Must come before the flag is set: the cancel handler of an earlier manual move clears
    // manualSyncMove and would otherwise undo the next line.
    CancelMoveCallbacks();
    manualSyncMove = true;
    MoveTo(targetPos, stopDistance, actionOnTargetReached, [self = Ptr(this)] { self->manualSyncMove = false; });
}

void CharacterBase::StopPathMove(bool lookAtCamera) {
    // Comes before OnTargetCanceled, so that it can't stop a move that the cancel handler has just
    // ordered.
    StopMove(lookAtCamera);
    OnTargetCanceled();
    OnStopPathMove();
}

// ---- finding a path

void CharacterBase::StartMove(
    Vec3 targetPos, float stopDistance, Action<> onReached, Action<> onCanceled, MoveToOptions options) {
    constexpr int longestChain = 5; // the handler of a cancelled order may give another order, and so on
    // Each round cancels what the handler in the round before may have ordered. The limit keeps
    // handlers that answer each other from looping forever.
    for (int i = 0; i < longestChain; ++i) CancelMoveCallbacks();
    if (As<PlayerCharacter>(Ptr(this))) UIManager::Instance().ClearMoveTarget();
    pathReachedAction = onReached;
    pathCanceledAction = onCanceled;
    path.clear();
    // The handlers are already stored, because OnTargetReached calls one of them. Height counts in
    // this distance, unlike in the later checks on the ground.
    if (Length(targetPos - object->WorldPosition()) <= stopDistance) return OnTargetReached();

    pathTargetPosition = ToGroundPosition(targetPos);
    RequestPath(stopDistance, options);
}

void CharacterBase::RequestPath(float stopDistance, MoveToOptions options) {
    auto graph = GridSystem::Instance().PathGraphOf(isOutdoor);
    if (!graph) return GiveUpPath(options);
    pathRequested = true;
    // Each new request allows one more warp.
    warped = false;
    PathFinder::Request(this, graph, ToWorldPosition(currentPosition), ToWorldPosition(pathTargetPosition),
        [=, self = Ptr(this)](const PathFinder::Way& way) { self->OnPathComplete(way, stopDistance, options); });
}

void CharacterBase::OnPathComplete(const PathFinder::Way& way, float stopDistance, MoveToOptions options) {
    pathRequested = false;
    if (way.corners.empty()) return GiveUpPath(options);
    Vec2 start = ToGroundPosition(way.corners.front()), end = ToGroundPosition(way.corners.back());
    if (!way.leadsToGoal) { // the path may still end close enough, for example at a fence in front of the goal
        // Without AcceptNearby, the path has to end within stopDistance of the goal.
        const float longestGap = HasAny(options, MoveToOptions::AcceptNearby) ? 12 : stopDistance;
        float missing = Length(pathTargetPosition - end);
        // Tried before giving up, because the goal may be reachable from outside. The new request
        // starts from the new position and keeps the full stopDistance.
        if (missing > stopDistance && WarpOutOfEnclosure()) return RequestPath(stopDistance, options);
        if (missing > longestGap) return GiveUpPath(options);
        // The gap is part of the distance to keep: with a stopDistance of 3 and a path ending 2
        // short of the goal, the character stops 1 before the path's end.
        stopDistance = std::max(stopDistance - missing, 0.f);
    }

    ++pathID;
    fastMove = HasAny(options, MoveToOptions::FastMove);
    if (HasAny(options, MoveToOptions::ShowTarget)) {
        float height = MathFunctions::GetRaycastHeightByLogicPos(isOutdoor, end, LayerDef::maskForTouchMove);
        UIManager::Instance().SetMoveTarget(ToWorldPosition(end, height), {0, 1, 0});
    }
    constexpr float samePlace = 0.01f;
    // A path of several corners that leads back to its start is already complete. A single corner
    // goes on to BeginPath, which adds a starting point. The qualified name runs this class's
    // version, even if a subclass overrides it.
    if (way.corners.size() > 1 && Length(end - start) < samePlace) return CharacterBase::OnTargetReached();
    BeginPath(way.corners, stopDistance);
}

// Moves the character out if a fence or something else was built around it. Otherwise, returns false.
bool CharacterBase::WarpOutOfEnclosure() {
    auto out = GridSystem::Instance().FindWayOut(isOutdoor, GridPos(currentPosition));
    if (out) SetPosition(MathFunctions::GetLogicPosByGridPos(*out));
    return out.has_value();
}

void CharacterBase::GiveUpPath(MoveToOptions options) {
    manualSyncMove = false;
    if (HasAny(options, MoveToOptions::ShowTarget)) UIManager::Instance().ClearMoveTarget();
    if (moveType == MoveType::Path) { // the character is still on the previous path
        StopMove(/*lookAtCamera=*/false);
        OnStopPathMove();
    }
    // Copied first, because the cancel handler may give an order that overwrites
    // pathTargetPosition.
    Vec2 wanted = pathTargetPosition;
    CancelMoveCallbacks();
    OnPathNotFound(wanted);
}

void CharacterBase::BeginPath(const std::vector<Vec3>& corners, float stopDistance) {
    constexpr float shortestWalk = 0.1f;
    ChangeState(New<CharacterStateIdle>()); // first, because leaving the old state may stop the character
    path.clear();
    // A path needs at least two points: the steering reads the point before the current corner,
    // and GetMoveTargetAngle reads the last two.
    if (corners.size() == 1) path.push_back({currentPosition, currentHeight, 0});
    for (Vec3 corner : corners) {
        float height =
            MathFunctions::GetRaycastHeightByLogicPos(isOutdoor, ToGroundPosition(corner), LayerDef::maskForTouchMove);
        path.push_back({ToGroundPosition(corner), height, 0});
    }
    // Goes backwards, since each distance builds on that of the next point. Points at 0, 3 and 7
    // on a line get the distances 7, 4 and 0. The condition lowers i before the body runs, so the
    // first point handled is the last but one.
    for (size_t i = path.size() - 1; i-- > 0;)
        path[i].distanceToTarget = path[i + 1].distanceToTarget + Length(path[i + 1].position - path[i].position);

    float length = path[0].distanceToTarget;
    // Even if stopDistance covers the whole path, the character walks a little. With a length of 2
    // and a stopDistance of 5, it stops 1.9 before the end, after 0.1.
    pathStopAtDistance = stopDistance < length ? stopDistance : std::max(length - shortestWalk, 0.f);
    moveType = MoveType::Path;
    currentWaypointIndex = 0;
    detour = {};
    UpdateTargetPosition(path[0].position);
}

// ---- the end of a move

void CharacterBase::CancelPathRequest() {
    if (std::exchange(pathRequested, false)) PathFinder::Cancel(this);
}

void CharacterBase::CancelMoveCallbacks() {
    CancelPathRequest();
    // Dropped before the cancel handler runs, because that handler may give a new order with its
    // own reached handler, which must survive.
    pathReachedAction = nullptr;
    Call(std::exchange(pathCanceledAction, nullptr));
}

void CharacterBase::OnTargetReached() {
    manualSyncMove = fastMove = false;
    path.clear();
    StopMove(/*lookAtCamera=*/false);
    OnStopPathMove();
    // The move has succeeded, so an order given by the reached handler mustn't report this one as
    // canceled.
    pathCanceledAction = nullptr;
    Call(std::exchange(pathReachedAction, nullptr));
}

void CharacterBase::OnTargetCanceled() {
    fastMove = false;
    path.clear();
    CancelMoveCallbacks();
}

// ---- following a path

bool CharacterBase::CanWalkInCurrentState() const {
    using enum E_CHARACTER_STATE;
    auto state = GetCurrentCharacterState();
    return state == IDLE || state == WALK || state == RUN || state == TRAIN_GET_ON;
}

bool CharacterBase::FollowPath(float) {
    if (path.empty()) {
        if (HasSomewhereToGo()) StopMove(/*lookAtCamera=*/false);
        return false;
    }
    // The path is kept, so the walk can go on once the state allows it.
    if (!CanWalkInCurrentState()) return false;
    if (CanWarpAlongPath()) WarpAlongPath();
    float remaining = StepForwardTargetAlongPath();
    // Measured along the path, not straight to the steering point, which lies just ahead.
    if (remaining > EndReachedDistance)
        distanceToStop = distanceToTarget = remaining;
    else
        OnTargetReached();
    return true;
}

// Returns the point to head for on the path from `from` to `to`: up to ForwardLook ahead, but less if the character has
// strayed from the path.
static Vec2 CalculateNextPathTargetPoint(Vec2 position, Vec2 from, Vec2 to) {
    float length = Length(to - from);
    if (length == 0) return from;
    // The nearest point of the stretch, as a fraction of its length. On a stretch from (0, 0) to
    // (10, 0), the position (4, 0.25) gives 0.4 along and 0.25 aside. That leaves 0.75 to look
    // ahead, so the result is 0.475, the point (4.75, 0). From 1 aside, the character heads for
    // the nearest point itself.
    float along = std::clamp(Dot(position - from, to - from) / (length * length), 0.f, 1.f);
    float aside = Length(position - Lerp(from, to, along));
    along += std::max(ForwardLook - aside, 0.f) / length;
    return along >= 1 ? to : Lerp(from, to, along);
}

// Moves the character's target forward along the path and returns the remaining distance.
float CharacterBase::StepForwardTargetAlongPath() {
    size_t last = path.size() - 1;
    size_t& index = currentWaypointIndex;
    // Point 0 is only the start of the first stretch, so the corner to head for is at least 1 and
    // path[index - 1] exists. The loop can pass several close corners in one step, but not the
    // last one.
    index = std::clamp<size_t>(index, 1, last);
    while (index < last && Length(path[index].position - currentPosition) < PickNextWaypointDist) ++index;

    const PathPoint& corner = path[index];
    Vec2 aim = CalculateNextPathTargetPoint(currentPosition, path[index - 1].position, corner.position);
    float beyondStop = pathStopAtDistance - corner.distanceToTarget - Length(aim - currentPosition);
    if (beyondStop > 0) aim = MoveTowards(corner.position, currentPosition, beyondStop);
    const bool isHeldUp = detour.stuckFor > 0;
    const Vec2 stretch = corner.position - path[index - 1].position;
    const bool turnsBack = Dot(currentPosition - corner.position, stretch) > 0; // the character has missed the corner
    // A character that is held up or has to turn back to a missed corner heads straight for its
    // aim, without regard to others.
    const bool passesOthers = !isHeldUp && !turnsBack;
    UpdateTargetPosition(passesOthers ? Company::PointPastOthers(*this, aim, stretch, path.back().position) : aim);
    // Tests aim, not the point from PointPastOthers, so stepping around somebody doesn't count as
    // arriving.
    if ((beyondStop > 0 || index == last) && Length(aim - currentPosition) <= EndReachedDistance) return 0;
    return std::max(GetRemainingPathDistance() - pathStopAtDistance, 0.f);
}

// Adds the straight way to the corner to the distance stored for it: 1.5 to a corner that lies 4
// before the end gives 5.5.
float CharacterBase::GetRemainingPathDistance() const {
    if (path.empty()) return 0;
    const PathPoint& corner = path[currentWaypointIndex];
    return corner.distanceToTarget + Length(corner.position - currentPosition);
}

// On a path, targetPosition is just the steering point, so the goal is read from the path's end.
Vec2 CharacterBase::GetPathTargetPosition() const {
    return moveType == MoveType::Path && !path.empty() ? path.back().position : targetPosition;
}

float CharacterBase::GetMoveTargetAngle() const {
    constexpr float samePlace = 0.01f;
    // The direction of the last stretch, which is how the character will arrive, not how it is
    // walking now.
    if (moveType == MoveType::Path && !path.empty())
        return MathFunctions::GetTargetAngle(path[path.size() - 2].position, path.back().position);
    // Two points this close give no reliable direction, so the present target angle is kept.
    if (Length(targetPosition - currentPosition) <= samePlace) return targetAngle;
    return MathFunctions::GetTargetAngle(currentPosition, targetPosition);
}

// ---- skipping the part of a path that can't be seen

bool CharacterBase::CanWarpAlongPath() const {
    return canWarpAlongPath && !warped && !IsVisible() && Camera::Main() &&
           GUIUtil::IsInScreen(ToWorldPosition(path.back().position, path.back().height));
}

void CharacterBase::WarpAlongPath() {
    using namespace MathFunctions;
    // Set even if nothing can be skipped below, so that the search runs once per requested path.
    warped = true;
    // Looks for the first corner ahead that is on the screen. CanWarpAlongPath has found the
    // path's end there, so the search stops within the path.
    size_t seen = currentWaypointIndex;
    while (seen < path.size() && !GUIUtil::IsInScreen(ToWorldPosition(path[seen].position, path[seen].height))) ++seen;
    if (seen == currentWaypointIndex) return;

    // The last corner before the visible one. Because seen has moved on, this can't fall below the
    // old index.
    currentWaypointIndex = seen - 1;
    Vec2 place = path[currentWaypointIndex].position;
    if (currentWaypointIndex > 0) { // a little further back, so that the character is already walking when it appears
        Vec2 halfway = Lerp(path[currentWaypointIndex - 1].position, place, 0.5f);
        // The middle of a stretch can be on the screen although its ends aren't; then the corner
        // itself is used.
        if (!GUIUtil::IsInScreen(GetRayCastPhysicPosByLogicPos(isOutdoor, halfway, LayerDef::maskForGround)))
            place = halfway;
    }
    SetPosition(place);
    // Measured anew, because the height stored with the corner needn't fit the halfway point.
    SetHeight(GetRaycastHeightByLogicPos(isOutdoor, place, LayerDef::maskForGroundHeight));
    ForceUpdatePhysics();
}

// ---- waypoints

void CharacterBase::SetWaypointMoveType(std::vector<Vec3> points, float speed) {
    waypoints = std::move(points);
    waypointSpeed = speed;
    waypointTimer = 0;
    moveType = MoveType::Waypoint;
}

bool CharacterBase::UpdateWaypoint(float deltaTime) {
    constexpr float laggingBehind = 4, tooFarToWalk = 5, worthWalking = 0.5f;
    if (waypoints.empty()) return false;
    // The timer stands still while the character can't walk or has fallen 4 or more behind, so the
    // moving point doesn't run away from it.
    if (!CanWalkInCurrentState() || (distanceToTarget >= laggingBehind && HasSomewhereToGo())) return true;

    waypointTimer += waypointSpeed * deltaTime;
    bool loops = waypointPlayMode == WaypointPlayMode::Loop;
    Vec3 point = MathFunctions::CalculateSimpleWaypoint(waypoints, int(waypoints.size()), waypointTimer, loops);
    // Waypoints hold the ground position in x and y and the height in z, unlike world positions.
    Vec2 place{point.x, point.y};
    float distance = Length(place - currentPosition);
    // At a distance of 6 the character is put in place at once, at 2 it walks, and at 0.3 its
    // target stays as it was.
    if (distance > tooFarToWalk) {
        SetPosition(place);
        SetHeight(point.z);
    } else if (distance > worthWalking)
        UpdateTargetPosition(place);
    return true;
}
