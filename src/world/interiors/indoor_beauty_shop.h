#pragma once
#include "engine/object/component.h"

// On the root of the beauty shop's room, which has skies of its own.
class IndoorBeautyShop final : public Component {
public:
    Ptr<SceneObject> frontWall, rearWall; // while the player sits, the first is hidden and the second shown
    Ptr<SceneObject> seat;                // has the action point
};

// Marks the chair in which the player gets a new look. Its mesh is its child "m".
class BeautyShopChair final : public Component {};
