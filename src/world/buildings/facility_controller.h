#pragma once
#include "world/construction/construction_controller.h"

class FacilityData;
class FacilityObject;

InstanceID IdOf(const FacilityData& data);

// One facility in the field: its building site, or the finished thing, which characters sit, lie or play on.
class FacilityController final : public ConstructedKind<FacilityData, FacilityObject> {
public:
    explicit FacilityController(Ref<FacilityData> data);
    int32_t RefId() const override;
    ConstructionStyle Style() const override;

    void ChangeFacilityObject() { Rebuild(); }
    // Returns true if the town's attraction is this facility, and still needs plays. For a visitor, it also has to be
    // one that they haven't helped with yet.
    bool IsAttraction() const;
    // Called when a visitor has used the facility. Counts it for the attraction, if IsAttraction.
    void HelpWithAttraction() const;

    // These do nothing while it has no object.
    void UpdateActionMark();     // shows the bird on a site that can be completed
    void UpdateAttractionMark(); // shows the cue above it and, for a visitor, the tip

    void OnLoad() override;
    void OnFree() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;
    void UpdateAttractionTip(bool forceClear);
};
