#pragma once
#include "state/town/field_object_data.h"
#include "world/pickups/pickup_controller.h"

// A parcel that a player has left in the town.
class PackageController final : public MailPickupController { // TODO its box: closed, opened or empty, and its end
public:
    explicit PackageController(Ref<PackageData> data)
        : MailPickupController({IdentifierType::Package, data->PackageID}, data->GridPos), Data(data) {}

    const Ref<PackageData> Data;
};
