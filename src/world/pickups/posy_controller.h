#pragma once
#include "state/town/field_object_data.h"
#include "world/pickups/pickup_controller.h"

// A rose that a player has left in the town.
class PosyController final : public MailPickupController { // TODO its flower, and its end
public:
    explicit PosyController(Ref<PosyData> data)
        : MailPickupController({IdentifierType::Posy, data->PosyID}, data->GridPos), Data(data) {}

    const Ref<PosyData> Data;
};
