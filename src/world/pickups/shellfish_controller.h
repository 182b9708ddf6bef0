#pragma once
#include "world/pickups/pickup_controller.h"
#include "world/pickups/pickup_object.h"

class ShellfishData;

class ShellfishObject final : public WildObject {
    float LockHeight() const override { return 1; }
};

// A shellfish on the beach. The refID of its Identity is its field slot.
class ShellfishController final : public WildPickupController {
public:
    explicit ShellfishController(Ref<ShellfishData> data); // shows it, while the player is outdoors
    ~ShellfishController() override;

    const Ref<ShellfishData> Data;
    Ptr<ShellfishObject> Object; // null while it is not loaded

    void OnPickUpBeach();
    void OnLoad() override;
    void OnFree() override;
};
