#pragma once
#include "engine/object/component.h"

// Marks where the player is walking to: drops into the ground whenever it is shown, and fades as the player comes near.
class MoveTarget final : public Component {
public:
    Ptr<SceneObject> rotateAtCamera; // turns with the camera
    Ptr<SceneObject> child, soil;    // the part that drops, and the soil that appears when it has landed

    void OnEnable() override;
    void Update() override;

private:
    Routine ShowSoilWhenLanded();
};
