#pragma once
#include "world/objects/model_holder.h"

// The ground of a farm plot, which looks sown or empty.
class FarmObject final : public ModelHolder {
public:
    void SetFarmState(bool crop);            // shows sown or empty ground, as soon as the model is loaded
    Vec3 GetCameraLookAtPosition() override; // above the ridges, which would hide the frame of a selected plot

private:
    void OnModelLoaded() override { UpdateView(); }
    void UpdateView();

    bool hasCrop = false;
};
