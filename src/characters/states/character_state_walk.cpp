/*
 * Moves characters on foot: walking, running, turning, following and stepping away. The moving
 * states share a base that keeps the gait, its clip and the position in that clip, from which the
 * footsteps are timed. Walking and running replace each other according to the effort left, while
 * the states that keep a distance change gait without changing state. In each Update, the state
 * moves the character and decides whether to go on, change or become idle.
 */
#include "characters/states/character_state_walk.h"
#include "characters/base/character_base.h"
#include "characters/movement/company.h"
#include "core/audio/sound_manager.h"
#include "world/grid/grid_system.h"
#include <algorithm>

// ---- gaits and footsteps

void CharacterStateMoveBase::SetGait(Gait next) {
    // Callers may set the same gait every frame, as the clip then isn't restarted.
    if (std::exchange(gait, next) == next) return;
    const char* clip = next == Gait::Running ? "run01" : "walk01";
    // A state time of 0 means that Enter is still running, and only then may the fade be skipped.
    walkLength = StateTime() == 0 ? PlayOnEnter(clip) : Play(clip);
    walkTime = 0;
}

float CharacterStateMoveBase::SpeedOfGait() const {
    return gait == Gait::Running ? character->runSpeed : character->walkSpeed;
}

void CharacterStateMoveBase::PlayFootsteps() {
    // When the feet touch the ground, in seconds from the start of the clip.
    constexpr float walkingSteps[] = {4 / 30.f, 13 / 30.f}, runningSteps[] = {7 / 30.f, 16 / 30.f};
    // The length is 0 until a gait is set, and fmod by 0 would make `walkTime` NaN for good.
    if (walkLength <= 0) return;
    float from = walkTime, to = walkTime + Time::delta;
    walkTime = std::fmod(to, walkLength);
    // The second test finds steps after the clip has wrapped. With a clip of 1 second, a frame
    // from 0.95 to 1.2 passes the mark at 0.133, because 1.133 < 1.2. The first interval leaves
    // out its end, so a mark there counts in the next frame and not twice.
    auto isPassed = [&](float mark) { return (from <= mark && mark < to) || mark + walkLength < to; };
    if (std::ranges::any_of(gait == Gait::Running ? runningSteps : walkingSteps, isPassed)) PlayFootstep();
}

static std::pair<const char*, float> FootstepOn(GridAttributes material) { // sound and volume
    switch (material) {
    case GridAttributes::MatGround: return {"3D-Step-Ground", 0.6f};
    case GridAttributes::MatSand: return {"3D-Step-Sand", 0.4f};
    case GridAttributes::MatGrass: return {"3D-Step-Grass", 0.2f};
    case GridAttributes::MatConcreate: return {"3D-Step-Stone", 0.4f};
    default: return {"3D-Walk", 0.5f};
    }
}

void CharacterStateMoveBase::PlayFootstep() {
    // Other characters make no sound, nor does a player who is outside the grid.
    if (!IsPlayer() || !character->CurrentGrid()) return;
    auto [sound, volume] = FootstepOn(character->GroundMaterial());
    SoundManager::Instance().PlayPosition(-1, sound, volume, /*loop=*/false, character->object->WorldPosition());
}

// ---- walking and running

static constexpr float RunFromEffort = 4, WalkFromEffort = 1.5f;

// On flat ground, running begins above 4 units. With 2 units left and a height of 0.15, the effort
// is 2 * 2.5 = 5, so the character runs too. Running lasts until the effort is down to 1.5, and
// this gap keeps the two states from alternating.
static float EffortLeft(const CharacterBase& character) { // the distance left, which counts more on stairs and slopes
    return character.DistanceToStop() * (character.DistanceToHeight() * 10 + 1);
}

void CharacterStateWalk::Enter() {
    SetGait(Gait::Walking);
    character->SetAnimationSpeed(character->MoveSpeed());
}

void CharacterStateWalk::Update() {
    constexpr float waitForWaypoint = 0.3f;
    PlayFootsteps();
    if (!character->HasSomewhereToGo()) {
        // A character with waypoints gets 0.3 seconds for the next one to arrive. `idleTimer`
        // isn't set back, so all the waits of one walk share this time.
        if (!character->HasWaypoints() || idleTimer > waitForWaypoint) {
            PlayFootstep();
            return BecomeIdle();
        }
        idleTimer += Time::delta;
    }
    // Haste grows for 2 seconds and with the distance. After 1 second with 3 units left, it is 0.1
    // * 3 = 0.3, so the character walks 30% faster.
    float haste = std::min(StateTime() / 10, 0.2f) * std::max(character->DistanceToStop(), 1.f);
    // Without this limit, a character who can't run would walk long distances faster than others run.
    haste = std::min(haste, 0.2f * RunFromEffort);
    character->Move(character->walkSpeed * character->MoveSpeed() * (1 + haste));
    if (!Invalid && character->runSpeed > 0 && EffortLeft(*character) > RunFromEffort)
        manager->ChangeState(New<CharacterStateRun>());
}

void CharacterStateWalk::Leave() { character->SetAnimationSpeed(1); }

void CharacterStateRun::Enter() {
    SetGait(Gait::Running);
    character->SetAnimationSpeed(character->MoveSpeed());
}

void CharacterStateRun::Update() {
    constexpr float secondsToFullSpeed = 1 / 3.f, longWay = 16, sprint = 1.35f;
    PlayFootsteps();
    // Starts at walking speed, so that the change from walking isn't a jump. Halfway to full speed
    // is reached after 1/6 second.
    float speed = std::lerp(character->walkSpeed, character->runSpeed, std::min(StateTime() / secondsToFullSpeed, 1.f));
    character->Move(speed * character->MoveSpeed() * (character->DistanceToStop() > longWay ? sprint : 1));
    if (!Invalid && EffortLeft(*character) <= WalkFromEffort) manager->ChangeState(New<CharacterStateWalk>());
}

void CharacterStateRun::Leave() { character->SetAnimationSpeed(1); }

// ---- turning

static float PositiveAngle(float degrees) { return std::fmod(WrapAngle(degrees) + 360, 360.f); }

// Moves the target angle a little each frame for about 0.28 seconds (0.7 / 2.5), and then sets it
// to the final angle. Angles are kept from 0 up to 360, so -90 becomes 270.
Routine CharacterStateTurn::Run() {
    // `enough` is the part of the turn that this state makes. The body follows smoothly and completes it.
    constexpr float withoutSteps = 25, enough = 0.7f;
    float initialAngle = character->currentAngle;
    if (std::abs(WrapAngle(targetAngle - initialAngle)) > withoutSteps) Play("walk01");
    for (float turned = 0; (turned += Time::delta * TurnsPerSecond) < enough;) {
        character->targetAngle = PositiveAngle(LerpAngle(initialAngle, targetAngle, turned));
        YIELD();
    }
    // Set before the handler runs. If the handler changes the state, Leave must not call
    // `cancelHandler` as well.
    completed = true;
    character->targetAngle = PositiveAngle(targetAngle);
    Call(completeHandler);
    // The handler may have chosen another state, which becoming idle would replace.
    if (!Invalid) BecomeIdle();
}

void CharacterStateTurn::Leave() {
    if (!completed) Call(cancelHandler);
}

// ---- keeping a distance

void CharacterStateKeepingDistance::Enter() {
    if (target) Retarget();
    // A character that steps away but has no place to go keeps standing, without a walking clip.
    if (character->HasSomewhereToGo() || ID == int(FOLLOW)) SetGait(Gait::Walking);
}

static Vec2 PointAtDistance(const CharacterBase& character, const PhysicalObject& target, float distance) {
    Vec2 away = Normalized(character.currentPosition - target.currentPosition);
    // If both are on the same spot, there is no direction between them, so the character backs
    // away from where it looks.
    if (away == Vec2()) away = -character.CurrentDirection();
    return target.currentPosition + away * distance;
}

void CharacterStateKeepingDistance::Retarget() {
    // Stored even if the point is refused. The point lies `minDistance` from the target, so
    // `retargetDistance` must be larger, or Update would choose a new point in every frame of the
    // walk.
    targetLogicPos = PointAtDistance(*character, *target, minDistance);
    if (!MayGoTo(targetLogicPos)) return;
    hasPlaceToGo = true;
    character->UpdateTargetPosition(targetLogicPos);
}

void CharacterStateKeepingDistance::ChooseGait() {
    constexpr float runFrom = 3, walkFrom = 1;
    float distance = character->DistanceToStop();
    // Running starts above 3 units and ends at 1, so the gait doesn't flicker between the two.
    if (CurrentGait() == Gait::Walking && distance > runFrom && character->runSpeed > 0)
        SetGait(Gait::Running);
    else if (CurrentGait() == Gait::Running ? distance <= walkFrom : distance > 0)
        SetGait(Gait::Walking);
}

void CharacterStateKeepingDistance::Update() {
    constexpr float tolerance = 0.1f, secondsToFindAPlace = 0.1f;
    if (!target) {
        character->StopMove(/*lookAtCamera=*/false);
        return BecomeIdle();
    }
    if (character->HasSomewhereToGo()) {
        // While moving, a new point is needed only when the target has left the old one behind.
        // After stopping, the character tries again if it is still too near: with a `minDistance`
        // of 2, below 1.9. Otherwise it has arrived, or has found no place within 0.1 seconds, and
        // becomes idle.
        if (Length(target->currentPosition - targetLogicPos) > retargetDistance) Retarget();
    } else if (Length(target->currentPosition - character->currentPosition) < minDistance - tolerance)
        Retarget();
    else if (hasPlaceToGo || StateTime() > secondsToFindAPlace)
        return BecomeIdle();
    ChooseGait();
    character->Move(SpeedOfGait());
    PlayFootsteps();
}

void CharacterStateKeepingDistance::Leave() {
    if (target) character->UpdateTargetAngle(target->currentPosition);
}

void CharacterStateFollow::BeginIfNeeded(
    CharacterBase& follower, Ptr<PhysicalObject> target, const Distances& distances) {
    float distance = follower.DistanceTo(*target);
    // With tooNear 1, tooFar 4 and outOfSight 10, the follower sets out at 0.5 or 6, but not at 2
    // or 10.
    if (distance < distances.tooNear || (distance >= distances.tooFar && distance < distances.outOfSight))
        follower.ChangeState(New<CharacterStateFollow>(target, distances.minDistance, distances.retargetDistance));
}

bool CharacterStateStepAway::IsPossible(
    const CharacterBase& character, const PhysicalObject& target, float minDistance) {
    // Retarget computes its point in the same way, so the check is about the point that Enter will
    // choose if nobody moves in between.
    const Vec2 point = PointAtDistance(character, target, minDistance);
    const GridPos here(character.currentPosition), there(point);
    return Company::IsFreeAt(character, point, &target) &&
           GridSystem::Instance().IsLineOfWalk(character.isOutdoor, here.gridX, here.gridY, there.gridX, there.gridY);
}

bool CharacterStateStepAway::MayGoTo(Vec2 point) const {
    // Checks only the cell at the point, not the way there or who stands on it, which IsPossible
    // covers. A point outside the grid is refused.
    auto* cell = GridSystem::Instance().GetGrid(character->isOutdoor, GridPos(point));
    return cell && cell->IsWalkable();
}
