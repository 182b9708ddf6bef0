#pragma once
#include "world/construction/constructed_object.h"

class FacilityController;

// A facility in the scene. Its model may have a "SpawnPoint" for the cue that marks the town's attraction. Its site may
// have a "NestSocket" for the bird, which shows that the player can complete the facility.
class FacilityObject final : public ConstructedObject {
public:
    void UpdateActionMark();
    void UpdateAttractionMark(bool forceClear);

    // Characters send these messages when they use the facility. Its cue is hidden during that time.
    void OnSitStart() { UpdateAttractionMarkOnCharacterAction(); }
    void OnSitIdle() { UpdateAttractionMarkOnCharacterAction(); }
    void OnSitEnd() { UpdateAttractionMarkOnCharacterAction(); }
    void OnLieStart() { UpdateAttractionMarkOnCharacterAction(); }
    void OnLieIdle() { UpdateAttractionMarkOnCharacterAction(); }
    void OnLieEnd() { UpdateAttractionMarkOnCharacterAction(); }
    void OnPlayStart() { UpdateAttractionMarkOnCharacterAction(); }
    void OnPlayIdle() { UpdateAttractionMarkOnCharacterAction(); }
    void OnPlayEnd() { UpdateAttractionMarkOnCharacterAction(); }

    void OnEnable() override;
    void OnDisable() override;

private:
    void OnModelLoaded() override;
    void UpdateMarks();
    void UpdateAttractionMarkOnCharacterAction();
    Ptr<FacilityController> Facility() const;
};
