#pragma once
#include "world/construction/constructed_object.h"

// The holder of a building.
class BuildingObject final : public ConstructedObject {
public:
    bool delayUnderconstruct = false; // a store shows its enlarging when this next comes on

    void LoadSocketObject(); // the template "<model>_Socket", if there is one: points that are needed before the model
    void ShowBird(bool wanted); // on the model's NestPoint, once the model is there; needs a CueBirdNest beside this

    void OnEnable() override;

private:
    void OnModelLoaded() override;
    bool birdWanted = false;
};
