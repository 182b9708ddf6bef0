#pragma once
#include "world/objects/controller_registry.h"
#include "world/pickups/pickup_controller.h"

class TreasureBoxData;

// The player's treasure box, as it lies in the town that he visits.
class TreasureBoxController final : public WildPickupController {
public:
    explicit TreasureBoxController(Ref<TreasureBoxData> data);
    ~TreasureBoxController() override;

    const Ref<TreasureBoxData> Data;

    void OpenBox();          // its lid rises
    void OnPickUpTreasure(); // it fades out and is gone

    void OnLoad() override;
    void OnPlace() override;
    void OnFree() override;

private:
    Ptr<class TreasureBoxObject> box; // null while it is not loaded
};

class TreasureBoxManager final
    : public ManagerBase<TreasureBoxManager, ControllerRegistry<InstanceID, TreasureBoxController>> {
public:
    static constexpr int32_t NoSlot = -1;
    int32_t FindSlot() const; // any that the level of the town's owner allows, or NoSlot

    void Spawn(Ref<TreasureBoxData> data); // unless it lies there
    static InstanceID IdOf(int32_t treasureBoxRef) { return {IdentifierType::TreasureBox, treasureBoxRef}; }
};
