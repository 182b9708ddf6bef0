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

    // A cell within the fence on which no other animal stands, and to which none is walking. With `from`, one that can
    // be reached from there in a straight line. Cells without a neighbour come first; when none turns up, any will do.
    Vec2 GetEmptyGridPos(InstanceID animal, std::optional<Vec2> from = std::nullopt) const;

    void OnLoad() override;
    void OnPlace() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;

    std::vector<Ref<LivestockController>> Animals() const;              // those that have controllers
    bool IsOtherNear(GridPos cell, InstanceID animal, int reach) const; // or walking there; reach 0: on the cell itself
};
