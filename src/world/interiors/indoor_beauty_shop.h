#pragma once
#include "engine/object/component.h"

// The component on the root of the beauty shop's room. In this room, the SkyManager uses the WizardHouse states.
class IndoorBeautyShop final : public Component {
public:
    // frontWall is hidden while the player is sitting, and rearWall while they aren't. Either may be null.
    Ptr<SceneObject> frontWall, rearWall;
    Ptr<SceneObject> seat; // the object with the action point

    void UpdateWalls(bool playerSits) const {
        if (frontWall) frontWall->SetActive(!playerSits);
        if (rearWall) rearWall->SetActive(playerSits);
    }
};

// Marks the chair where the player gets a new look. Its mesh is its child "m".
class BeautyShopChair final : public Component {};
