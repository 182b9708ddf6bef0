#pragma once
#include "world/construction/construction_controller.h"

class FacilityData;
class FacilityObject;

InstanceID IdOf(const FacilityData& data);

// A facility outdoors: its building site, or the finished object that characters sit, lie or play on.
class FacilityController final : public ConstructedKind<FacilityData, FacilityObject> {
public:
    explicit FacilityController(Ref<FacilityData> data);
    int32_t RefId() const override;
    ConstructionStyle Style() const override;

    void ChangeFacilityObject() { Rebuild(); }
    // Returns true if this facility is the town's attraction, and hasn't been used often enough yet to reach the goal.
    // If the local player is a visitor who has already helped, returns false.
    bool NeedsAttractionPlays() const;
    // Called when a visitor has used the facility. Reports this to the server if the facility is the town's attraction.
    void ReportAttractionPlay() const;

    // These functions do nothing while the facility has no Object.
    void UpdateActionMark();     // shows a bird on the site while the player can complete it
    void UpdateAttractionMark(); // marks the facility while NeedsAttractionPlays() is true

    void OnLoad() override;
    void OnFree() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;
    void UpdateAttractionTip(bool forceClear);
};
