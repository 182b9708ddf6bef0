// The rooms of the beauty shop and of the craft shop.
#pragma once
#include "engine/object/component.h"
#include "world/interiors/interior_controller.h"

class BeautyShopInteriorData;
class CraftShopInteriorData;
class IndoorBeautyShop;

class BeautyShopInteriorController final : public InteriorController {
public:
    explicit BeautyShopInteriorController(Ref<BeautyShopInteriorData> data);
    const Ref<BeautyShopInteriorData> Data;

    static Ptr<IndoorBeautyShop> CurrentRoom(); // null while the player is elsewhere
};

class CraftShopInteriorController final : public InteriorController {
public:
    explicit CraftShopInteriorController(Ref<CraftShopInteriorData> data);
    const Ref<CraftShopInteriorData> Data;

    Ptr<SceneObject> GetCraftMaking() const; // where crafting is shown; null if the room has no such object
};

// The component on the root of the craft shop's room.
class IndoorCraftShop final : public Component {
public:
    Ptr<SceneObject> frontWall, rearWall, seat;
};
