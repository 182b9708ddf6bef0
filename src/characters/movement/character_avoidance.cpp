#include "characters/movement/character_avoidance.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state_walk.h"
#include "engine/math/quat.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "world/grid/grid_system.h"
#include <algorithm>

COMPONENT(CharacterAvoidance, Component)

static Ptr<CharacterBase> CharacterOf(Ptr<SceneObject> volume) { return volume->GetInParents<CharacterBase>(); }

static bool IsUnderWay(Ptr<CharacterBase> character) {
    return character->IsOnItsWay() || character->HasSomewhereToGo();
}

void CharacterAvoidance::OnTriggerEnter(Ptr<Collider> other) {
    std::erase(collisionTargets, Ptr<SceneObject>()); // destroyed within it
    if (!On() || !givesWay || !other->Get<CharacterAvoidance>() || collisionTargets.size() == MostTargets) return;
    collisionTargets.push_back(other->object);
    StartRoutine(Avoid(other->object));
}

void CharacterAvoidance::OnTriggerExit(Ptr<Collider> other) {
    if (other) std::erase(collisionTargets, other->object);
}

// Who only walks by is let pass. Two who walk to the same place make room for each other there.
Routine CharacterAvoidance::Avoid(Ptr<SceneObject> other) {
    constexpr float secondsToPass = 0.5f;
    while (other && (IsUnderWay(CharacterOf(other)) || IsUnderWay(CharacterOf(object))) &&
           std::ranges::count(collisionTargets, other))
        YIELD(WaitForSeconds(secondsToPass));
    if (other && std::erase(collisionTargets, other) > 0) StepAwayFrom(other->WorldPosition());
}

void CharacterAvoidance::StepAwayFrom(Vec3 place, float distance) {
    auto character = CharacterOf(object);
    auto state = character->GetCurrentCharacterState();
    if (state != E_CHARACTER_STATE::IDLE && state != E_CHARACTER_STATE::IDLE_LOOK_AT) return;
    const Vec3 here = character->object->WorldPosition();
    Vec3 away = Normalized(here - place);
    if (away == Vec3()) away = Turned({0, 0, 1}, Random::Range(0.f, 360.f)); // the other one steps aside, too
    for (float turn : {0.f, 90.f, -90.f, 180.f}) {
        const Vec3 there = here + Turned(away, turn) * distance;
        auto [x, y] = MathFunctions::GetGridPosByPhysicPos(character->isOutdoor, there);
        if (!GridSystem::Instance().IsWalkable(character->isOutdoor, x, y)) continue;
        return character->MoveTo(there, 0, New<CharacterStateTurn>(character->currentAngle));
    }
}
