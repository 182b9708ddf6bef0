#pragma once
#include "ui/states/placement/indoor/furniture_place_state.h"

// The player places a piece of furniture from storage in the house. Afterwards the catalogue opens again.
class UIStatePlaceIndoor final : public FurniturePlaceState {
public:
    // targetRefId: the furniture's row. The piece appears near touchScreenPos.
    UIStatePlaceIndoor(int32_t targetRefId, Vec3 touchScreenPos);

    void Enter() override;
    void OkPlace() override;
    void CancelPlace() override { ReturnToCatalogue(); }

private:
    void OnTouchedBeside(Ptr<SceneObject> began, Ray ray, bool isTap) override;
    const int32_t targetRefId;
};
