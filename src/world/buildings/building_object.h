#pragma once
#include "world/construction/constructed_object.h"

// Holds the model of a building or of its scaffold.
class BuildingObject final : public ConstructedObject {
public:
    bool delayUnderconstruct = false; // true: when next enabled, shows the barn or silo being enlarged

    // Loads the template "<model>_Socket", if there is one. It has points that are needed before the model is loaded.
    void LoadSocketObject();
    // Shows or removes the bird on the model's NestPoint, once the model is loaded. Needs a CueBirdNest on this object.
    void SetBirdVisible(bool wanted);

    void OnEnable() override;

private:
    void OnModelLoaded() override;
    bool birdWanted = false;
};
