#pragma once
#include "state/town/field_object_data.h"
#include "world/pickups/pickup_controller.h"

// A friend's gift of the day, which waits in the town. Its record outlasts it: until the day is over, its giver can leave
// no other.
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
