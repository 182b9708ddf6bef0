#pragma once
#include "state/town/field_object_data.h"
#include "world/pickups/pickup_controller.h"

// A parcel that a player has left in the town: closed, opened, or empty.
class PackageController final : public MailPickupController {
public:
    explicit PackageController(Ref<PackageData> data)
        : MailPickupController(IdOf(data->PackageID), data->GridPos), Data(data) {}
    static InstanceID IdOf(int64_t no) { return {IdentifierType::Package, no}; }

    const Ref<PackageData> Data;

private:
    Ptr<SceneObject> NewObject(Ptr<SceneObject> group) const override;
    Status GetStatus() const override;
    bool IsUnderParentControl() const override { return true; }
    void OnGone() override;
};
