#pragma once
#include "world/objects/physical_object.h"
#include "world/pickups/pickup_controller.h"

class CloverObject final : public FieldObject {};

// The clover at which the lemur game is joined and started.
class CloverController final : public PickupController {
public:
    explicit CloverController(GridPos cell); // shows it, while the player is outdoors
    void OnLoad() override;
};
