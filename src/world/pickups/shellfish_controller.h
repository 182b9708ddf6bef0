#pragma once
#include "world/pickups/pickup_controller.h"

class ShellfishData;

class ShellfishObject final : public WildObject {
    float PadlockHeight() const override { return 1; }
};

// A shellfish on the beach.
class ShellfishController final : public DugPickupController {
public:
    explicit ShellfishController(Ref<ShellfishData> data); // shows the shellfish, unless the player is indoors
    ~ShellfishController() override;

    const Ref<ShellfishData> Data;
    void OnLoad() override;
};
