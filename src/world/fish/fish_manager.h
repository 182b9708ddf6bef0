#pragma once
#include "core/game/manager_base.h"
#include "foundation/kv_list.h"
#include "world/fish/fish_controller_base.h"

class FishObject;
class PondFishObject;

// A fish at a fishing rod in the river or the sea. Its object is created as soon as the player is outdoors.
class FishController final : public FishControllerBase {
public:
    FishController(int64_t number, Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject);
    ~FishController() override;
    void ResetPhysics() override;

private:
    const Ref<Blueprint::Fish> fishRef;
    const Ptr<SceneObject> corkObject;
};

// The three fish of one cast. Only the first one bites. The rod owns the flock, and FishManager owns the fish.
class FishFlockController final : public ObjectController {
public:
    explicit FishFlockController(int64_t number) : ObjectController({IdentifierType::FishFlock, number}) {}

    // The first fish is of the species targetFishRefID, or of a random one if that is 0. If the habitat has too few
    // species, some appear more than once.
    void MakeFlock(Ptr<SceneObject> corkObject, int32_t targetFishRefID, Blueprint::FishHabitat habitat);
    Ptr<FishObject> GetTargetFish() const;         // the fish that bites; null if it is gone
    void DismissFlock(Ptr<FishObject> targetFish); // makes all fish except targetFish swim away; null: all of them
    void DespawnTargetFish();

private:
    std::vector<InstanceID> fishes;
};

// The fish at a rod in the pond. Its object is created immediately.
class PondFishController final : public FishControllerBase {
public:
    PondFishController(int64_t number, Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject, Vec3 spawnPoint);
    Ptr<PondFishObject> Object() const; // null: the fish has been despawned
};

// The fish that fishing rods have attracted. They are removed by their rod, once they have swum away, or when the town
// is unloaded.
class FishManager final : public ManagerBase<FishManager> {
public:
    FishManager();

    Ref<FishFlockController> SpawnFishFlock(
        Ptr<SceneObject> corkObject, int32_t targetFishRefID, Blueprint::FishHabitat habitat);
    Ref<FishController> SpawnFish(Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject);
    Ref<FishController> FindFish(InstanceID id) const { return As<FishController>(fishes.GetOrNull(id)); }
    // The fish appears below `spawnPoint`, a point on the water's surface.
    Ref<PondFishController> SpawnPondFish(Ref<Blueprint::Fish> fishRef, Ptr<SceneObject> corkObject, Vec3 spawnPoint);
    Ref<PondFishController> FindPondFish(InstanceID id) const { return As<PondFishController>(fishes.GetOrNull(id)); }
    void Despawn(InstanceID id); // does nothing if there is no such fish
    int64_t GenerateFishID() { return ++fishID; }
    int Count() const { return fishes.Count(); }

    void UnloadTown(bool switchTown) override;

private:
    KVList<InstanceID, Ref<FishControllerBase>> fishes;
    int64_t fishID = 0; // the last number given to a fish or a flock
};
