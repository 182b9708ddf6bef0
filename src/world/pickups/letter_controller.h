// The letters that players leave in a town, and the adverts that look like them.
#pragma once
#include "state/town/field_object_data.h"
#include "world/pickups/pickup_controller.h"

class LetterController final : public MailPickupController { // TODO its envelope, closed or open, and its end
public:
    explicit LetterController(Ref<LetterData> data)
        : MailPickupController(IdOf(data->LetterNo), data->GridPos), Data(data) {}
    static InstanceID IdOf(int64_t no) { return {IdentifierType::Letter, no}; }

    const Ref<LetterData> Data;
};

class LetterAdvertController final : public MailPickupController { // TODO its envelope
public:
    static constexpr int64_t Number = 1910002; // of all adverts, for a town has one at most

    explicit LetterAdvertController(GridPos pos) : MailPickupController({IdentifierType::LetterAdvert, Number}, pos) {}
    void DisappearAndDestroy() {} // TODO LetterAdvertObject: it fades out first
};
