/*
 * Chooses the controller that fits a room's data, keeps it by ID and passes changes of light on to
 * it. Spawn registers the controller before loading the room, and Despawn and ClearAll free the
 * room as well as forgetting it.
 */
#include "world/interiors/interior_manager.h"
#include "state/town/aquarium_data.h"
#include "state/town/house_data.h"
#include "state/town/shop_data.h"
#include "world/interiors/aquarium_interior_controller.h"
#include "world/interiors/house_interior_controller.h"
#include "world/interiors/shop_interior_controller.h"
#include "world/interiors/workshop_interiors.h"

static Ref<InteriorController> NewInteriorController(Ref<InteriorData> data) {
    if (auto house = As<HouseInteriorData>(data)) return New<HouseInteriorController>(house);
    if (auto shop = As<ShopInteriorData>(data)) return New<ShopInteriorController>(shop);
    if (auto aquarium = As<AquariumInteriorData>(data)) return New<AquariumInteriorController>(aquarium);
    if (auto salon = As<BeautyShopInteriorData>(data)) return New<BeautyShopInteriorController>(salon);
    // This last case is the fallback, so a new kind of InteriorData needs its own test above it.
    return New<CraftShopInteriorController>(As<CraftShopInteriorData>(data));
}

Ref<InteriorController> InteriorManager::Spawn(Ref<InteriorData> data) {
    auto ctrl = NewInteriorController(data);
    // Find can already return the controller while the room loads. If loading throws, the entry
    // stays until Despawn or ClearAll removes it.
    Ctrls.Add(ctrl->ID(), ctrl);
    ctrl->Spawn();
    return ctrl;
}

void InteriorManager::Despawn(InstanceID id) {
    if (auto ctrl = Ctrls.GetOrNull(id)) ctrl->Despawn();
    Ctrls.Remove(id);
}

void InteriorManager::ClearAll() {
    // Ctrls is emptied first, so code that runs during a Despawn finds no room and can't change
    // the list under this loop.
    for (auto& [id, ctrl] : std::exchange(Ctrls, {})) ctrl->Despawn();
}

void InteriorManager::ApplyLuminance(float pointLightValue, float glowValue) const {
    for (auto& [id, ctrl] : Ctrls) ctrl->ApplyLuminance(pointLightValue, glowValue);
}

void InteriorManager::ApplyYardDiffuseColor(Color diffuseColor) const {
    for (auto& [id, ctrl] : Ctrls) ctrl->ApplyYardDiffuseColor(diffuseColor);
}
