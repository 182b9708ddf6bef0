#pragma once
#include "core/game/manager_base.h"
#include "foundation/ordered_map.h"
#include "world/pickups/empty_slots.h"
#include "world/pickups/spawn_queue.h"

class AnimalController;
class AnimalData;
class SceneObject;

// The wild animals of the town on screen. Each lives at a slot of the map, from when its time has come and the owner's
// level allows it.
class AnimalManager final : public ManagerBase<AnimalManager> {
public:
    AnimalManager();
    ~AnimalManager() override;
    OrderedMap<InstanceID, Ref<AnimalController>> Ctrls; // those that are there

    void LoadSlots() { emptySlots.LoadAnimalSlots(); }
    int PopEmptySlot() { return emptySlots.Pop(); }

    bool Settle(Ref<AnimalData> data); // gives it a slot, and adds it; false: none is free
    void Add(Ref<AnimalData> data);    // one that has its slot: it comes now, or when it may
    Ref<AnimalController> Spawn(Ref<AnimalData> data);
    void Despawn(InstanceID id); // at once, wherever it waits; does nothing for an unknown one

    // The first; null when there is none.
    Ptr<SceneObject> FindByRefID(int32_t animalRefID) const;
    Ref<AnimalController> GetAnimalController() const;

    void HideAll(); // for the lemur game; they keep their slots
    void UnhideAll();
    void UnloadTown(bool switchTown) override;

private:
    void OnDue(Ref<AnimalData> data);
    void OnLevelUp();

    EmptySlots emptySlots;
    SpawnQueue<AnimalData> spawner;
    std::vector<Ref<AnimalData>> locked;  // above the owner's level
    std::vector<Ref<AnimalData>> hiddens; // until UnhideAll
};
