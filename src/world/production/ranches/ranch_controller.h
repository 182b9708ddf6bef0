#pragma once
#include "state/production/ranch_data.h"
#include "world/construction/construction_controller.h"
#include "world/production/ranches/ranch_object.h"

class LivestockController;

InstanceID IdOf(const RanchData& data);

// A pen for livestock. Whenever it is placed, each of its animals gets a new position within its fence.
class RanchController final : public ConstructedKind<RanchData, RanchObject> {
public:
    explicit RanchController(Ref<RanchData> data);

    int32_t RefId() const override;
    ConstructionStyle Style() const override;

    void ChangeRanchObject() { Rebuild(); }
    void ShowLivestocks(); // puts each animal on a free cell
    void HideLivestocks(); // called when the player picks the ranch up

    // Returns a position within the fence, far from where the other animals are and where they are going. With `from`,
    // the position can be reached from there in a straight line without meeting another animal. If there is no such
    // position, returns `from`.
    Vec2 GetEmptyGridPos(InstanceID animal, std::optional<Vec2> from = std::nullopt) const;

    void OnPlace() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;

    std::vector<Ref<LivestockController>> Animals() const; // the animals that have controllers
    // Returns the distance from `place` to the nearest position where another animal is or is going.
    float DistanceToNearestOther(Vec2 place, InstanceID animal) const;
    bool IsWayFree(Vec2 from, Vec2 to, InstanceID animal) const; // true: no other animal is or will be in the way
};
