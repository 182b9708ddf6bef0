#pragma once
#include "world/objects/model_holder.h"

// The ground of a farm plot, which looks sown or empty.
class FarmObject final : public ModelHolder {
public:
    void SetFarmState(bool crop);            // shows the state as soon as the model is loaded
    Vec3 GetCameraLookAtPosition() override; // above the ridges, which would hide a frame on the ground

private:
    void OnModelLoaded() override { UpdateView(); }
    void UpdateView();

    bool hasCrop = false;
};
