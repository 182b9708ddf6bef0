/*
 * Connects the beauty shop's and craft shop's rooms to their data and lets other code reach into a
 * room that exists. Both constructors give the base class the interior's id and the Room made from
 * the building's interior, so the data must already have that reference. The two lookups check for
 * the room first and return null if it isn't there.
 */
#include "world/interiors/workshop_interiors.h"
#include "engine/object/component_type.h"
#include "protocol/craft.h"
#include "protocol/outfit.h"
#include "state/town/shop_data.h"
#include "world/interiors/indoor_beauty_shop.h"
#include "world/interiors/interior_manager.h"

COMPONENT(IndoorBeautyShop, Component, (frontWall, rearWall, seat))
COMPONENT(BeautyShopChair, Component)
COMPONENT(IndoorCraftShop, Component, (frontWall, rearWall, seat))

BeautyShopInteriorController::BeautyShopInteriorController(Ref<BeautyShopInteriorData> data)
    : InteriorController(data->InteriorId, Room::Of(*data->BuildingInteriorRef)), Data(data) {}

Ptr<IndoorBeautyShop> BeautyShopInteriorController::CurrentRoom() {
    auto room = InteriorManager::Instance().Find<BeautyShopInteriorController>();
    // Null covers two cases: no controller of this type is found, or it has no scene object yet.
    return room && room->GetSceneObject() ? room->GetSceneObject()->Get<IndoorBeautyShop>() : nullptr;
}

CraftShopInteriorController::CraftShopInteriorController(Ref<CraftShopInteriorData> data)
    : InteriorController(data->InteriorId, Room::Of(*data->BuildingInteriorRef)), Data(data) {}

Ptr<SceneObject> CraftShopInteriorController::GetCraftMaking() const {
    // Loaded is tested first, because the room's scene object is dereferenced without a null check
    // of its own.
    return Loaded ? GetSceneObject()->Find("Making") : nullptr;
}
