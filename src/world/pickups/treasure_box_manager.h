#pragma once
#include "world/objects/controller_registry.h"
#include "world/pickups/pickup_controller.h"

class TreasureBoxData;

// The player's treasure box. It is in the same town as the player.
class TreasureBoxController final : public WildPickupController {
public:
    explicit TreasureBoxController(Ref<TreasureBoxData> data);
    ~TreasureBoxController() override;

    const Ref<TreasureBoxData> Data;

    void OpenBox();          // raises the lid
    void OnPickUpTreasure(); // fades the box out, then despawns it

    void OnLoad() override;
    void OnPlace() override;
    void OnFree() override;

private:
    Ptr<class TreasureBoxObject> box; // null while the box isn't loaded
};

class TreasureBoxManager final
    : public ManagerBase<TreasureBoxManager, ControllerRegistry<InstanceID, TreasureBoxController>> {
public:
    static constexpr int32_t NoSlot = -1;
    int32_t FindSlot() const; // a random slot that the level of the town's owner allows, or NoSlot

    void Spawn(Ref<TreasureBoxData> data); // does nothing if the box is already there
    static InstanceID IdOf(int32_t treasureBoxRef) { return {IdentifierType::TreasureBox, treasureBoxRef}; }
};
