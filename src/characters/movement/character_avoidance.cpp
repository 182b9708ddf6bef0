#include "characters/movement/character_avoidance.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state_walk.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"

COMPONENT(CharacterAvoidance, Component)

void CharacterAvoidance::OnTriggerEnter(Ptr<Collider> other) {
    std::erase(collisionTargets, Ptr<SceneObject>()); // destroyed within it
    if (!On() || !other->Get<CharacterAvoidance>() || collisionTargets.size() == MostTargets) return;
    collisionTargets.push_back(other->object);
    StartRoutine(Avoid(other->object));
}

void CharacterAvoidance::OnTriggerExit(Ptr<Collider> other) {
    if (other) std::erase(collisionTargets, other->object);
}

Routine CharacterAvoidance::Avoid(Ptr<SceneObject> other) {
    constexpr float stillUnderWay = 0.5f, secondsToPass = 0.5f;
    if (other->GetInParents<CharacterBase>()->DistanceToTarget() > stillUnderWay) YIELD(WaitForSeconds(secondsToPass));
    if (other && std::erase(collisionTargets, other) > 0) StepAwayFrom(other->WorldPosition());
}

void CharacterAvoidance::StepAwayFrom(Vec3 place) {
    constexpr float step = 0.5f;
    auto character = object->GetInParents<CharacterBase>();
    auto state = character->GetCurrentCharacterState();
    if (state != E_CHARACTER_STATE::IDLE && state != E_CHARACTER_STATE::IDLE_LOOK_AT) return;
    Vec3 here = character->object->WorldPosition();
    Vec3 away = Normalized(here - place);
    if (away == Vec3()) away = character->object->Right();
    character->MoveTo(here + away * step, 0, New<CharacterStateTurn>(character->currentAngle));
}
