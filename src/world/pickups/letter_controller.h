// The letters that players leave in a town, and the adverts that look like them.
#pragma once
#include "state/town/field_object_data.h"
#include "world/pickups/pickup_controller.h"

class LetterController final : public MailPickupController {
public:
    explicit LetterController(Ref<LetterData> data)
        : MailPickupController(IdOf(data->LetterNo), data->GridPos), Data(data) {}
    static InstanceID IdOf(int64_t no) { return {IdentifierType::Letter, no}; }

    const Ref<LetterData> Data;

private:
    Ptr<SceneObject> NewObject(Ptr<SceneObject> group) const override;
    Status GetStatus() const override;
    bool IsUnderParentControl() const override { return true; }
    void OnGone() override;
};

// An advert that looks like a letter. The client places it without the server.
class LetterAdvertController final : public MailPickupController {
public:
    static constexpr int64_t Number = 1910002; // the same for all adverts, because a town has at most one

    explicit LetterAdvertController(GridPos pos) : MailPickupController({IdentifierType::LetterAdvert, Number}, pos) {}
    void DisappearAndDestroy() { Disappear(); }

private:
    Ptr<SceneObject> NewObject(Ptr<SceneObject> group) const override;
    Status GetStatus() const override { return {"Read"}; }
    void OnGone() override;
};
