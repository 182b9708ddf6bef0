#pragma once
#include "core/game/manager_base.h"
#include "world/production/ranches/livestock_controller.h"

// The animals of the ranches on screen. An animal is identified by its own number and that of its ranch.
class LivestockManager final : public ManagerBase<LivestockManager> {
public:
    LivestockManager();
    std::vector<Ref<LivestockController>> Ctrls; // in the order they were spawned

    Ref<LivestockController> Spawn(Ref<LivestockData> data); // loads and places the animal unless the player is indoors

    // These functions return null if there is no such animal.
    Ref<LivestockController> Find(int64_t ranchNo, int16_t animalNo) const;
    Ref<LivestockController> Find(Ptr<SceneObject> holder) const;

    // These functions do nothing if there is no such animal.
    void Despawn(int64_t ranchNo, int16_t animalNo);
    void DespawnAnimalsOf(int64_t ranchNo);
    void DespawnDummy(); // despawns the animal that the player is placing, which has number 0

    void ApplyQualitySetting();
    void UnloadTown(bool switchTown) override;

private:
    void DespawnMatching(const Fn<bool(const LivestockData&)>& matches);
};
