/*
 * Keeps the list of spawned animals and finds or removes them by ranch and number. The despawning
 * methods differ only in the condition they hand to DespawnMatching, which takes an animal off the
 * list before it despawns it. When a scene is being prepared, the physics of the listed animals
 * are reset.
 */
#include "world/production/ranches/livestock_manager.h"
#include "core/events/world_event_manager.h"
#include "engine/object/guard.h"
#include <algorithm>

LivestockManager::LivestockManager() {
    WorldEventManager::Instance().OnScenePrepareAsObservable().Subscribe(this, [this](auto&) {
        for (auto& ctrl : Ctrls) Guard("reloading an animal", [&] { ctrl->ResetPhysics(); });
    });
}

Ref<LivestockController> LivestockManager::Spawn(Ref<LivestockData> data) {
    // The animal is listed before it spawns, so that Find already returns it during Spawn.
    auto ctrl = Ctrls.emplace_back(New<LivestockController>(data));
    ctrl->Spawn();
    return ctrl;
}

Ref<LivestockController> LivestockManager::Find(int64_t ranchNo, int16_t animalNo) const {
    for (auto& ctrl : Ctrls)
        if (ctrl->Data->RanchNo == ranchNo && ctrl->Data->AnimalNo == animalNo) return ctrl;
    return nullptr;
}

Ref<LivestockController> LivestockManager::Find(Ptr<SceneObject> holder) const {
    for (auto& ctrl : Ctrls)
        if (holder && ctrl->GetSceneObject() == holder) return ctrl;
    return nullptr;
}

void LivestockManager::DespawnMatching(const Fn<bool(const LivestockData&)>& matches) {
    // Loops over a copy, because erasing from Ctrls would invalidate the loop. The copy also keeps
    // the controller alive until Despawn returns.
    for (auto& ctrl : std::vector(Ctrls)) {
        if (!matches(*ctrl->Data)) continue;
        std::erase(Ctrls, ctrl);
        ctrl->Despawn();
    }
}

void LivestockManager::Despawn(int64_t ranchNo, int16_t animalNo) {
    DespawnMatching([=](auto& animal) { return animal.RanchNo == ranchNo && animal.AnimalNo == animalNo; });
}

void LivestockManager::DespawnAnimalsOf(int64_t ranchNo) {
    DespawnMatching([=](auto& animal) { return animal.RanchNo == ranchNo; });
}

void LivestockManager::DespawnDummy() {
    DespawnMatching([](auto& animal) { return animal.AnimalNo == 0; });
}

void LivestockManager::UnloadTown(bool) {
    DespawnMatching([](auto&) { return true; });
}

void LivestockManager::ApplyQualitySetting() {
    for (auto& ctrl : Ctrls) ctrl->ApplyQualitySetting();
}
