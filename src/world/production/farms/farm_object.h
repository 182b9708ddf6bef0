#pragma once
#include "world/objects/model_holder.h"

// The ground of a farm plot: looks sown or empty.
class FarmObject final : public ModelHolder {
public:
    void SetFarmState(bool crop);            // shown as soon as the model is loaded
    Vec3 GetCameraLookAtPosition() override; // the top of its ridges, where the frame of a selected plot is visible

private:
    void OnModelLoaded() override { UpdateView(); }
    void UpdateView();

    bool hasCrop = false;
};
