#pragma once
#include "world/objects/controller_registry.h"
#include "world/pickups/empty_slots.h"
#include "world/pickups/shellfish_controller.h"
#include "world/pickups/spawn_queue.h"

struct GridRect;

// The shellfish on the beach of the town's main area. The server decides when each one appears. This class chooses a
// free marker of the map for it.
class ShellfishManager final
    : public ManagerBase<ShellfishManager, ControllerRegistry<InstanceID, ShellfishController>> {
public:
    ShellfishManager();
    ~ShellfishManager() override;

    void LoadSlots() { emptySlots.LoadFieldSlots(Blueprint::FieldSlotType::WildShellfish); }
    // Chooses a random marker and shows the shellfish there when it is due. Returns false if no marker is free.
    bool AddToFreeSlot(Ref<ShellfishData> data);
    void Despawn(InstanceID id); // also removes a shellfish that hasn't appeared yet; frees its marker
    std::vector<Ref<ShellfishController>> FindInRect(GridRect rect) const; // includes the rectangle's border

    // Used by the lemur game, because no shellfish appear while it is running. Hidden shellfish keep their markers.
    void HideAll();
    void UnhideAll();

    void UnloadTown(bool switchTown) override;

private:
    void Spawn(Ref<ShellfishData> data);
    Ref<ShellfishData> TakeHidden(InstanceID id); // null: the shellfish isn't hidden

    EmptySlots emptySlots;
    SpawnQueue<ShellfishData> spawner;
    std::vector<Ref<ShellfishData>> hiddens;
    bool isHiding = false;
};
