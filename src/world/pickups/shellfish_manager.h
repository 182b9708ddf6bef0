#pragma once
#include "world/objects/controller_registry.h"
#include "world/pickups/empty_slots.h"
#include "world/pickups/shellfish_controller.h"
#include "world/pickups/spawn_queue.h"

struct GridRect;

// The shellfish on the beach of the town's main area. The server says from when on each lies there; here each gets a free
// place of the map.
class ShellfishManager final
    : public ManagerBase<ShellfishManager, ControllerRegistry<InstanceID, ShellfishController>> {
public:
    ShellfishManager();
    ~ShellfishManager() override;

    void LoadSlots() { emptySlots.LoadFieldSlots(Blueprint::FieldSlotType::WildShellfish); }
    bool Settle(Ref<ShellfishData> data); // draws its place, and shows it when it is due. False: no place is left
    void Despawn(InstanceID id);          // also one that is still to come; its place is free again
    std::vector<Ref<ShellfishController>> FindInRect(GridRect rect) const; // its border included

    // For the lemurs' game, during which none appears. They keep their places.
    void HideAll();
    void UnhideAll();

    void UnloadTown(bool switchTown) override;

private:
    void Spawn(Ref<ShellfishData> data);
    Ref<ShellfishData> TakeHidden(InstanceID id); // null: it is not held back

    EmptySlots emptySlots;
    SpawnQueue<ShellfishData> spawner;
    std::vector<Ref<ShellfishData>> hiddens;
    bool isHiding = false;
};
