#pragma once
#include "core/game/manager_base.h"
#include "foundation/kv_list.h"
#include "ui/framework/splines/base_spline.h"
#include "world/fish/fish_controller_base.h"

class WildFishFlockController;

// A fish in a school. Its object is created as soon as the player is outdoors, and hidden while they are indoors.
class WildFishController final : public FishControllerBase {
public:
    struct Place { // a fish's position in its school
        Ptr<WildFishFlockController> flock;
        bool leader = false; // moves the school along its path; the school is removed when the leader disappears
        Vec3 positionOffset;
    };
    WildFishController(int64_t number, Ref<Blueprint::Fish> fishRef, Place place);
    ~WildFishController() override;
    void ResetPhysics() override;

private:
    const Ref<Blueprint::Fish> fishRef;
    const Place place;
};

// A school: three to five fish of one species, which follow one of the ground's paths through the river or the sea.
class WildFishFlockController final : public ObjectController {
public:
    WildFishFlockController(int64_t number, Blueprint::FishHabitat habitat, SplineIterator way)
        : ObjectController({IdentifierType::WildFishFlock, number}), Habitat(habitat), PathIterator(std::move(way)) {}

    const Blueprint::FishHabitat Habitat;
    SplineIterator PathIterator;

    void MakeFlock();
    void DismissFlock(Vec3 spot); // scares the fish away if `spot` is near
    void DestroyFishes();

private:
    std::vector<InstanceID> fishes;
};

// The schools of fish along the river and the coast of the town's main area. They are only decoration.
class WildFishManager final : public ManagerBase<WildFishManager> {
public:
    WildFishManager();
    KVList<InstanceID, Ref<WildFishController>> Ctrls;

    // Adds a school, unless another school in that habitat is still in the first half of its path.
    void TryGenerateFishFlock(Blueprint::FishHabitat habitat);
    Ref<WildFishFlockController> SpawnFlock(Blueprint::FishHabitat habitat); // null: the ground has no path there
    Ref<WildFishController> Spawn(Ref<Blueprint::Fish> fishRef, WildFishController::Place place);
    void Despawn(InstanceID id); // removes a fish, or a school with its fish
    void Dismiss(Vec3 spot);     // scares away the schools near `spot`
    int64_t GenerateWildFishID() { return ++fishID; }

    void UnloadTown(bool switchTown) override;

private:
    void GenerateFlocks();

    std::vector<Ref<WildFishFlockController>> flocks;
    int64_t fishID = 0; // the last number given to a fish or a school
};
