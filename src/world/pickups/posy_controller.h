#pragma once
#include "state/town/field_object_data.h"
#include "world/pickups/pickup_controller.h"

// A rose that a player has left in the town.
class PosyController final : public MailPickupController { // TODO its flower, and its end
public:
    explicit PosyController(Ref<PosyData> data) : MailPickupController(IdOf(data->PosyID), data->GridPos), Data(data) {}
    static InstanceID IdOf(int64_t no) { return {IdentifierType::Posy, no}; }

    const Ref<PosyData> Data;
};
