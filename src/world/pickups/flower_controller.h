#pragma once
#include "world/pickups/pickup_controller.h"
#include "world/pickups/pickup_object.h"

class FlowerData;

class FlowerObject final : public WildObject {
    float LockHeight() const override { return 1.5f; }
};

// A wild flower in bloom. The refID of its Identity is its field slot.
class FlowerController final : public WildPickupController {
public:
    explicit FlowerController(Ref<FlowerData> data); // shows it, while the player is outdoors
    ~FlowerController() override;

    const Ref<FlowerData> Data;
    Ptr<FlowerObject> Object; // null while it is not loaded

    void OnPickUpField();
    void OnLoad() override;
    void OnFree() override;
};
