#pragma once
#include "world/objects/physical_object.h"
#include "world/pickups/pickup_controller.h"

class CloverObject final : public FieldObject {};

// The clover where players join and start the lemur game.
class CloverController final : public PickupController {
public:
    explicit CloverController(GridPos cell); // also shows the clover if the player is outdoors
    void OnLoad() override;
};
