#pragma once
#include "engine/object/component.h"

// On the root of the beauty shop's room, which has skies of its own.
class IndoorBeautyShop final : public Component {
public:
    Ptr<SceneObject> frontWall, rearWall; // seen only while nobody sits, and only while the player does; or none
    Ptr<SceneObject> seat;                // has the action point

    void ShowWalls(bool playerSits) const {
        if (frontWall) frontWall->SetActive(!playerSits);
        if (rearWall) rearWall->SetActive(playerSits);
    }
};

// Marks the chair in which the player gets a new look. Its mesh is its child "m".
class BeautyShopChair final : public Component {};
