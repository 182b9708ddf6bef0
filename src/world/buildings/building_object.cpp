/*
 * Adds to a building's model what depends on loading or enabling: the socket, the bird and the
 * view of a store being enlarged. Requests that come too early are kept in birdWanted and
 * delayUnderconstruct, and carried out in OnModelLoaded and OnEnable.
 */
#include "world/buildings/building_object.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "world/buildings/ware_house_controller.h"
#include "world/effects/cue_bird_nest.h"

COMPONENT(BuildingObject, ConstructedObject)

void BuildingObject::LoadSocketObject() {
    auto& shown = ResourceInfo();
    auto socket = ResourceHelper::SpawnTemplate(shown.kind.bundles, shown.bundleNumber, shown.name + "_Socket", object);
    if (socket) socket->name = "_Socket";
}

void BuildingObject::OnModelLoaded() {
    ConstructedObject::OnModelLoaded();
    if (birdWanted) SetBirdVisible(true);
}

void BuildingObject::SetBirdVisible(bool wanted) {
    // Stored before any return, so that OnModelLoaded can repeat a request made before the model
    // was there.
    birdWanted = wanted;
    auto nest = Get<CueBirdNest>();
    if (wanted == nest->HasBird()) return;
    if (!wanted) return nest->DisappearBird();
    if (auto point = IsLoaded() ? GOHelper::FindChild(Model(), "NestPoint") : nullptr) nest->AppearBird(point);
}

void BuildingObject::OnEnable() {
    ConstructedObject::OnEnable();
    // Clears the flag while reading it, so that enabling the object again doesn't repeat the step.
    if (!std::exchange(delayUnderconstruct, false)) return;
    if (auto store = As<WareHouseController>(Controller())) store->UnderConstructionWareHouse();
}
