#pragma once
#include "ui/states/placement/indoor/furniture_place_state.h"

// The player puts a piece of furniture from storage into the house. The catalogue comes back afterwards.
class UIStatePlaceIndoor final : public FurniturePlaceState {
public:
    UIStatePlaceIndoor(int32_t targetRefId, Vec3 touchScreenPos); // its row, and the pixel below which it appears

    void Enter() override;
    void OkPlace() override;
    void CancelPlace() override { ShowCatalogue(); }

private:
    void OnTouchedBeside(Ptr<SceneObject> began, Ray ray, bool isTap) override;
    const int32_t targetRefId;
};
