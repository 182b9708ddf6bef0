#pragma once
#include "state/town/field_object_data.h"
#include "world/pickups/pickup_controller.h"

// A friend's gift of the day, which waits in the town.
class DailyGiftController final : public MailPickupController { // TODO its box, and its end
public:
    explicit DailyGiftController(Ref<FriendGiftData> data)
        : MailPickupController(IdOf(data->FriendGiftNo), data->GridPos), Data(data) {}
    static InstanceID IdOf(int64_t no) { return {IdentifierType::DailyGift, no}; }

    const Ref<FriendGiftData> Data;
};
