#pragma once
#include "core/game/manager_base.h"
#include "foundation/kv_list.h"
#include "world/fish/fish_controller_base.h"

class FishObject;
class PondFishObject;

// A fish at a float in the river or the sea. Outdoors it has its object at once.
class FishController final : public FishControllerBase {
public:
    FishController(int64_t number, Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject);
    ~FishController() override;
    void ResetPhysics() override;

private:
    const Ref<Blueprint::Fish> fishRef;
    const Ptr<SceneObject> corkObject;
};

// The three fish of one cast, of which the first is the one that bites. The rod keeps it; its fish are the manager's.
class FishFlockController final : public ObjectController {
public:
    explicit FishFlockController(int64_t number) : ObjectController({IdentifierType::FishFlock, number}) {}

    // The first is of the row targetFishRefID, unless that is 0. Of a habitat with too few rows, some come twice.
    void MakeFlock(Ptr<SceneObject> corkObject, int32_t targetFishRefID, Blueprint::FishHabitat habitat);
    Ptr<FishObject> GetTargetFish() const;         // null when it is gone
    void DismissFlock(Ptr<FishObject> targetFish); // all but that one swim away; null: all
    void DespawnTargetFish();

private:
    std::vector<InstanceID> fishes;
};

// The fish at a rod in the pond, which has its object at once.
class PondFishController final : public FishControllerBase {
public:
    PondFishController(int64_t number, Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject, Vec3 spawnPoint);
    Ptr<PondFishObject> Object() const; // null: it has been despawned
};

// The fish that rods have called. They end by themselves, by their rod, or with the town.
class FishManager final : public ManagerBase<FishManager> {
public:
    FishManager();

    Ref<FishFlockController> SpawnFishFlock(
        Ptr<SceneObject> corkObject, int32_t targetFishRefID, Blueprint::FishHabitat habitat);
    Ref<FishController> SpawnFish(Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject);
    Ref<FishController> FindFish(InstanceID id) const { return As<FishController>(fishes.GetOrNull(id)); }
    // spawnPoint: on the water, where the fish comes into view.
    Ref<PondFishController> SpawnPondFish(Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject, Vec3 spawnPoint);
    Ref<PondFishController> FindPondFish(InstanceID id) const { return As<PondFishController>(fishes.GetOrNull(id)); }
    void Despawn(InstanceID id); // does nothing when there is none
    int64_t GenerateFishID() { return ++fishID; }
    int Count() const { return fishes.Count(); }

    void UnloadTown(bool switchTown) override;

private:
    KVList<InstanceID, Ref<FishControllerBase>> fishes;
    int64_t fishID = 0; // the last number of a fish or a flock
};
