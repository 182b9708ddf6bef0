#pragma once
#include "state/town/field_object_data.h"
#include "world/pickups/pickup_controller.h"

// A parcel that a player has left in the town.
class PackageController final : public MailPickupController { // TODO its box: closed, opened or empty, and its end
public:
    explicit PackageController(Ref<PackageData> data)
        : MailPickupController(IdOf(data->PackageID), data->GridPos), Data(data) {}
    static InstanceID IdOf(int64_t no) { return {IdentifierType::Package, no}; }

    const Ref<PackageData> Data;
};
