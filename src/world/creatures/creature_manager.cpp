/*
 * Owns the creature controllers by ID and despawns each one's object before dropping it. It also
 * passes on scene changes, so that creatures are shown or hidden to match.
 */
#include "world/creatures/creature_manager.h"
#include "core/events/world_event_manager.h"
#include "world/creatures/creature_controller.h"

CreatureManager::CreatureManager() {
    WorldEventManager::Instance().OnScenePrepareAsObservable().Subscribe(this, [this](auto) {
        for (auto& [id, ctrl] : Ctrls) ctrl->ResetPhysics();
    });
}

CreatureManager::~CreatureManager() = default;

Ref<CreatureController> CreatureManager::New() {
    // The leading colons select the global New, because the plain name means this method here.
    auto ctrl = ::New<CreatureController>(GenerateID());
    return Ctrls[ctrl->ID()] = ctrl;
}

void CreatureManager::Destroy(InstanceID id) {
    if (auto ctrl = At(Ctrls, id)) ctrl->Despawn();
    Ctrls.erase(id);
}

void CreatureManager::UnloadTown(bool) {
    for (auto& [id, ctrl] : Ctrls) ctrl->Despawn();
    Ctrls.clear();
}
