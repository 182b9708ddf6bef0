#pragma once
#include "world/pickups/pickup_controller.h"

class FlowerData;

class FlowerObject final : public WildObject {
    float PadlockHeight() const override { return 1.5f; }
};

// A wild flower in bloom.
class FlowerController final : public DugPickupController {
public:
    explicit FlowerController(Ref<FlowerData> data); // shows the flower, unless the player is indoors
    ~FlowerController() override;

    const Ref<FlowerData> Data;
    void OnLoad() override;
};
