#pragma once
#include "core/game/manager_base.h"
#include "foundation/kv_list.h"
#include "ui/framework/splines/base_spline.h"
#include "world/fish/fish_controller_base.h"

class WildFishFlockController;

// A fish of a school. It has its object while the player is outdoors, or has been since it came.
class WildFishController final : public FishControllerBase {
public:
    struct Place { // within its school
        Ptr<WildFishFlockController> flock;
        bool leader = false; // it moves the school on, and ends it
        Vec3 positionOffset;
    };
    WildFishController(int64_t number, Ref<Blueprint::Fish> fishRef, Place place);
    ~WildFishController() override;
    void ResetPhysics() override;

private:
    const Ref<Blueprint::Fish> fishRef;
    const Place place;
};

// A school: three to five fish of one kind, which follow one of the ground's ways through their water to its end.
class WildFishFlockController final : public ObjectController {
public:
    WildFishFlockController(int64_t number, Blueprint::FishHabitat habitat, SplineIterator way)
        : ObjectController({IdentifierType::WildFishFlock, number}), Habitat(habitat), PathIterator(std::move(way)) {}

    const Blueprint::FishHabitat Habitat;
    SplineIterator PathIterator;

    void MakeFlock();
    void DismissFlock(Vec3 spot); // they scatter when it is near
    void DestroyFishes();

private:
    std::vector<InstanceID> fishes;
};

// The schools that swim along the river and the coast of the main town, only for the eye.
class WildFishManager final : public ManagerBase<WildFishManager> {
public:
    WildFishManager();
    KVList<InstanceID, Ref<WildFishController>> Ctrls;

    void TryGenerateFishFlock(Blueprint::FishHabitat habitat); // unless one of that water has not come halfway yet
    Ref<WildFishFlockController> SpawnFlock(Blueprint::FishHabitat habitat); // null: the ground has no way there
    Ref<WildFishController> Spawn(Ref<Blueprint::Fish> fishRef, WildFishController::Place place);
    void Despawn(InstanceID id); // a fish, or a school with its fish
    void Dismiss(Vec3 spot);     // the player has touched the water there
    int64_t GenerateWildFishID() { return ++fishID; }

    void UnloadTown(bool switchTown) override;

private:
    void GenerateFlocks();

    std::vector<Ref<WildFishFlockController>> flocks;
    int64_t fishID = 0; // the last number of a fish or a school
};
