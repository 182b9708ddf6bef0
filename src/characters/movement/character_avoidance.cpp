#include "characters/movement/character_avoidance.h"
#include "characters/base/character_base.h"
#include "characters/movement/company.h"
#include "characters/movement/spawn_points.h"
#include "characters/states/character_state_walk.h"
#include "engine/math/quat.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "foundation/math/math_functions.h"
#include "world/grid/grid_system.h"
#include "world/objects/identity.h"
#include "world/scene/warp.h"
#include <algorithm>
#include <cmath>

COMPONENT(CharacterAvoidance, Component)

static Ptr<CharacterBase> CharacterOf(Ptr<SceneObject> volume) { return volume->GetInParents<CharacterBase>(); }

static bool IsUnderWay(Ptr<CharacterBase> character) {
    return character->IsOnItsWay() || character->HasSomewhereToGo();
}

void CharacterAvoidance::OnTriggerEnter(Ptr<Collider> other) {
    std::erase(collisionTargets, Ptr<SceneObject>()); // removes destroyed triggers
    if (!On() || !givesWay || !other->Get<CharacterAvoidance>() || collisionTargets.size() == MaxTargets) return;
    collisionTargets.push_back(other->object);
    StartRoutine(Avoid(other->object));
}

void CharacterAvoidance::OnTriggerExit(Ptr<Collider> other) {
    if (other) std::erase(collisionTargets, other->object);
}

static int64_t NumberOf(Ptr<CharacterBase> character) {
    auto identity = character->identity();
    return identity ? identity->ID().No : 0;
}

// Returns the point to step away from, so that the character moves sideways on the screen. A step behind the other
// character would leave it hidden.
static Vec3 PointToStepAwayFrom(Ptr<CharacterBase> character, Ptr<CharacterBase> other) {
    constexpr float samePlace = 0.05f;
    const Vec3 here = character->object->WorldPosition(), right = Company::CameraRight();
    float side = Dot(here - other->object->WorldPosition(), right);
    if (std::abs(side) < samePlace) side = NumberOf(character) < NumberOf(other) ? -1.f : 1.f;
    return here - right * std::copysign(1.f, side);
}

// Steps aside once both characters have stopped, because one that is still walking may only be passing by. If both walk
// to the same place, they make room for each other there.
Routine CharacterAvoidance::Avoid(Ptr<SceneObject> other) {
    constexpr float secondsToPass = 0.5f, secondsToSetOut = 0.1f;
    YIELD(WaitForSeconds(secondsToSetOut)); // if the character got up because of an order, it follows the order first
    while (other && (IsUnderWay(CharacterOf(other)) || IsUnderWay(CharacterOf(object))) &&
           std::ranges::count(collisionTargets, other))
        YIELD(WaitForSeconds(secondsToPass));
    if (other && std::erase(collisionTargets, other) > 0)
        StepAwayFrom(PointToStepAwayFrom(CharacterOf(object), CharacterOf(other)));
}

void CharacterAvoidance::StepAwayFrom(Vec3 place, float distance) {
    auto character = CharacterOf(object);
    auto state = character->GetCurrentCharacterState();
    if (state != E_CHARACTER_STATE::IDLE && state != E_CHARACTER_STATE::IDLE_LOOK_AT) return;
    const Vec3 here = character->object->WorldPosition();
    const Vec3 away = Normalized(here - place);
    auto exit = SceneHelper::FindExitWarp(); // a character that steps into it leaves the building; null outdoors
    for (float turn : {0.f, 45.f, -45.f, 90.f, -90.f, 135.f, -135.f, 180.f}) {
        const Vec3 there = here + Turned(away, turn) * distance;
        auto [x, y] = MathFunctions::GetGridPosByPhysicPos(character->isOutdoor, there);
        if (!GridSystem::Instance().IsWalkable(character->isOutdoor, x, y)) continue;
        if (exit && exit->IsEnteredAt(there)) continue;
        return character->MoveTo(there, 0, New<CharacterStateTurn>(character->currentAngle));
    }
}

void CharacterAvoidance::StepIntoView(Ptr<CharacterBase> other) {
    constexpr float width = 0.7f, hiddenDepth = 1.5f;
    auto character = CharacterOf(object);
    const Vec3 between = character->object->WorldPosition() - other->object->WorldPosition();
    if (Length(between) < hiddenDepth && std::abs(Dot(between, Company::CameraRight())) < width)
        StepAwayFrom(PointToStepAwayFrom(character, other), /*distance=*/1);
}
