#pragma once
#include "state/town/field_object_data.h"
#include "world/pickups/pickup_controller.h"

// Roses that a player has left in the town. They stay until they are picked up.
class PosyController final : public MailPickupController {
public:
    explicit PosyController(Ref<PosyData> data) : MailPickupController(IdOf(data->PosyID), data->GridPos), Data(data) {}
    static InstanceID IdOf(int64_t no) { return {IdentifierType::Posy, no}; }

    const Ref<PosyData> Data;

private:
    Ptr<SceneObject> NewObject(Ptr<SceneObject> group) const override;
    Status GetStatus() const override { return {"m"}; }
    void OnGone() override {}
};
