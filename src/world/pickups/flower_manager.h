#pragma once
#include "world/objects/controller_registry.h"
#include "world/pickups/empty_slots.h"
#include "world/pickups/flower_controller.h"
#include "world/pickups/spawn_queue.h"

// The wild flowers of the town's main area. The server says what grows in each of its slots and when; here each gets a
// free place of the map.
class FlowerManager final : public ManagerBase<FlowerManager, ControllerRegistry<InstanceID, FlowerController>> {
public:
    FlowerManager();
    ~FlowerManager() override;

    void LoadSlots() { emptySlots.LoadFieldSlots(Blueprint::FieldSlotType::WildFlower); }
    int PopEmptySlot() { return emptySlots.Pop(); }

    // In place of what that slot has had, at a place drawn anew. It is left out when no place or no such flower exists.
    void Plant(Ref<Orvo::FlowerSlot> slot);
    void Add(Ref<FlowerData> data); // now, or when it blooms
    Ref<FlowerController> Spawn(Ref<FlowerData> data);
    void Despawn(int flowerSlotNo);                     // also one that has yet to bloom; its place is free again
    Ref<FlowerController> Find(int flowerSlotNo) const; // null: none blooms there

    void UnloadTown(bool switchTown) override;

private:
    EmptySlots emptySlots;
    SpawnQueue<FlowerData> spawner;
};
