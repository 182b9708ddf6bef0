/*
 * Spawns a creature at the prop's position and heading, and runs its visit as a routine. `Visit`
 * waits, plays the end clip and calls `Stop`, which notifies the other effects, gives back the
 * coordination key and destroys the creature through `Reset`. Hiding the prop also leads to
 * `Reset`, but without notifying.
 */
#include "world/effects/trait_prop_fx_creature.h"
#include "engine/object/component_type.h"
#include "world/creatures/creature_controller.h"
#include "world/creatures/creature_manager.h"

COMPONENT(TraitPropFXCreature, TraitPropFX, (modelName, animSetName, clipStart, clipEnd, clipIdles))

void TraitPropFXCreature::Play() {
    TraitPropFX::Play();
    if (ctrl) return;
    ctrl = CreatureManager::Instance().New();
    Vec3 place = object->WorldPosition();
    ctrl->Spawn(0, modelName, animSetName, /*isOutdoor=*/true, {place.x, place.z});
    // A failed spawn still leaves a controller, which `Stop` destroys.
    if (!ctrl->Object) return Stop();
    ctrl->Object->SetAngle(object->WorldAngles().y);
    ctrl->Object->ForceUpdatePhysics();
    if (!clipIdles.empty()) ctrl->SetAnimIdle(clipIdles[0], /*autoIdle=*/true);
    for (size_t i = 1; i < clipIdles.size(); ++i) ctrl->SetAnimExtraIdle(clipIdles[i]);
    ctrl->PlayAnimation(clipStart);
    StartRoutine(Visit());
}

Routine TraitPropFXCreature::Visit() {
    // This is the minimum: if an extra idle clip is playing by then, the creature stays until idle
    // 0, the main one, is back.
    constexpr float stay = 15;
    YIELD(WaitForSeconds(stay));
    while (ctrl && ctrl->Object->IdleIndex() != 0) YIELD();
    if (ctrl) {
        float length = ctrl->PlayAnimation(clipEnd);
        ctrl->SetAnimIdle("", /*autoIdle=*/false);
        YIELD(WaitForSeconds(length));
    }
    // Must stay last, because `Stop` also ends this routine through `StopAllRoutines`.
    Stop();
}

void TraitPropFXCreature::Stop() {
    TraitPropFX::Stop();
    FreeCoordKey();
    Reset();
}

void TraitPropFXCreature::Reset() {
    StopAllRoutines();
    if (ctrl) CreatureManager::Instance().Destroy(std::exchange(ctrl, nullptr)->ID());
}
