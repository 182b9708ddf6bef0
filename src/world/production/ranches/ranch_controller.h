#pragma once
#include "state/production/ranch_data.h"
#include "world/construction/construction_controller.h"
#include "world/production/ranches/ranch_object.h"

class LivestockController;

InstanceID IdOf(const RanchData& data);

// A pen for livestock. Whenever it is put down, it gives each of its animals a new place within its fence.
class RanchController final : public ConstructedKind<RanchData, RanchObject> {
public:
    explicit RanchController(Ref<RanchData> data);

    int32_t RefId() const override;
    ConstructionStyle Style() const override;

    void ChangeRanchObject() { Rebuild(); }
    void ShowLivestocks(); // each on a free cell
    void HideLivestocks(); // while the player carries the ranch

    // A place within the fence, far from where the other animals stand and go. With `from`, one that can be reached from
    // there in a straight line on which it meets none of them; when none turns up, the animal stays.
    Vec2 GetEmptyGridPos(InstanceID animal, std::optional<Vec2> from = std::nullopt) const;

    void OnPlace() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;

    std::vector<Ref<LivestockController>> Animals() const;       // those that have controllers
    float RoomAt(Vec2 place, InstanceID animal) const;           // to where the nearest of the others stands or goes
    bool IsWayFree(Vec2 from, Vec2 to, InstanceID animal) const; // no other one stands on it, or is to cross it
};
