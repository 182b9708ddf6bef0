#pragma once
#include "core/game/manager_base.h"
#include "foundation/ordered_map.h"
#include "world/pickups/empty_slots.h"
#include "world/pickups/spawn_queue.h"

class AnimalController;
class AnimalData;
class SceneObject;

// The wild animals of the town on screen. Each lives at one of the map's slots. It appears as soon as it is due and the
// owner's level is high enough.
class AnimalManager final : public ManagerBase<AnimalManager> {
public:
    AnimalManager();
    ~AnimalManager() override;
    OrderedMap<InstanceID, Ref<AnimalController>> Ctrls; // only the animals that have appeared

    void LoadSlots() { emptySlots.LoadAnimalSlots(); }
    int PopEmptySlot() { return emptySlots.Pop(); }

    bool AddToFreeSlot(Ref<AnimalData> data); // assigns the animal a free slot and adds it; false: no slot is free
    void Add(Ref<AnimalData> data);           // spawns the animal now or later; it must have a slot
    Ref<AnimalController> Spawn(Ref<AnimalData> data);
    // Removes the animal immediately, even if it hasn't appeared yet, and frees its slot. Ignores unknown IDs.
    void Despawn(InstanceID id);

    Ptr<SceneObject> FindByRefID(int32_t animalRefID) const; // the first animal of that species, or null
    Ref<AnimalController> GetAnimalController() const;       // the first animal of any species, or null

    void HideAll(); // removes the animals during the lemur game, but they keep their slots
    void UnhideAll();
    void UnloadTown(bool switchTown) override;

private:
    void OnSpawnDue(Ref<AnimalData> data);
    void OnLevelUp();

    EmptySlots emptySlots;
    SpawnQueue<AnimalData> spawner;
    std::vector<Ref<AnimalData>> locked;  // waiting until the owner reaches a higher level
    std::vector<Ref<AnimalData>> hiddens; // hidden until UnhideAll is called
};
