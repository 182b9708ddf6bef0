#pragma once
#include "state/town/field_object_data.h"
#include "world/pickups/pickup_controller.h"

// A visitor's daily gift, waiting in the town. Its data stays in DataManager after the gift has disappeared, because
// the giver can't leave another one until the day is over.
class DailyGiftController final : public MailPickupController {
public:
    explicit DailyGiftController(Ref<FriendGiftData> data)
        : MailPickupController(IdOf(data->FriendGiftNo), data->GridPos), Data(data) {}
    static InstanceID IdOf(int64_t no) { return {IdentifierType::DailyGift, no}; }

    const Ref<FriendGiftData> Data;

private:
    Ptr<SceneObject> NewObject(Ptr<SceneObject> group) const override;
    Status GetStatus() const override;
    void OnGone() override;
};
