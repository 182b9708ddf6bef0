#pragma once
#include "world/objects/controller_registry.h"
#include "world/pickups/empty_slots.h"
#include "world/pickups/flower_controller.h"
#include "world/pickups/spawn_queue.h"

// The wild flowers of the town's main area. The server decides which flower grows in each flower slot, and when. This
// class chooses a free marker of the map for each flower.
class FlowerManager final : public ManagerBase<FlowerManager, ControllerRegistry<InstanceID, FlowerController>> {
public:
    FlowerManager();
    ~FlowerManager() override;

    void LoadSlots() { emptySlots.LoadFieldSlots(Blueprint::FieldSlotType::WildFlower); }
    int PopEmptySlot() { return emptySlots.Pop(); }

    // Replaces the flower of this slot with a new one at a random free marker. If no marker is free, or the flower's
    // row is missing, the slot stays empty.
    void Plant(Ref<Orvo::FlowerSlot> slot);
    void Add(Ref<FlowerData> data); // shows the flower now, or as soon as it blooms
    Ref<FlowerController> Spawn(Ref<FlowerData> data);
    void Despawn(int flowerSlotNo); // also removes a flower that isn't blooming yet; frees its marker
    Ref<FlowerController> Find(int flowerSlotNo) const; // null: no flower is blooming in this slot

    void UnloadTown(bool switchTown) override;

private:
    EmptySlots emptySlots;
    SpawnQueue<FlowerData> spawner;
};
