#pragma once
#include "world/construction/construction_controller.h"

class FacilityData;
class FacilityObject;

InstanceID IdOf(const FacilityData& data);

// One facility in the field: its building site, or the thing that characters sit, lie and play on.
class FacilityController final : public ConstructedKind<FacilityData, FacilityObject> {
public:
    explicit FacilityController(Ref<FacilityData> data);
    int32_t RefId() const override;
    ConstructionStyle Style() const override;

    void ChangeFacilityObject() { Rebuild(); }
    bool IsAttraction() const;       // the town's attraction is about it, and still wants plays
    void HelpWithAttraction() const; // on a visit: counts the player's use of it, if IsAttraction

    // These do nothing while it has no object.
    void UpdateActionMark();     // the bird on a site that can be completed
    void UpdateAttractionMark(); // the cue above it, and for a visitor the tip

    void OnLoad() override;
    void OnFree() override;

private:
    Ptr<ModelHolder> CreateHolder() override;
    ModelRef Model() const override;
    void UpdateAttractionTip(bool forceClear);
};
