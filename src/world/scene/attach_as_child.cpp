/*
 * Every frame, the object's world position is worked out afresh from the target, so nothing adds
 * up over time.
 */
#include "world/scene/attach_as_child.h"
#include "characters/base/character_base.h"
#include "engine/object/component_type.h"

COMPONENT(AttachAsChild, Component, (targetOffset, time))

void AttachAsChild::SetTarget(Ptr<SceneObject> followed) {
    target = followed;
    character = followed ? followed->Get<CharacterBase>() : nullptr;
}

void AttachAsChild::Update() {
    // Without a target, the time limit isn't checked either.
    if (!target) return;
    if (time != 0 && Time::now - startTime >= time) return Destroy(object);
    Vec3 base = character ? character->GetModelPosition() : target->WorldPosition();
    Vec3 aside{targetOffset.x, 0, targetOffset.z};
    // If the target has no parent, x and z are world axes.
    if (auto parent = target->Parent()) aside = parent->DirectionToWorld(aside);
    object->SetWorldPosition(base + aside + target->Up() * targetOffset.y);
}
