/*
 * Creates the model of one blooming flower from its data.
 */
#include "world/pickups/flower_controller.h"
#include "engine/object/component_type.h"
#include "protocol/farm.h"
#include "state/town/field_object_data.h"

COMPONENT(FlowerObject, WildObject)

FlowerController::FlowerController(Ref<FlowerData> data)
    : DugPickupController(data->InstanceID, data->GridPos), Data(data) {
    // Runs in the body, when Data is already set, because OnLoad reads it.
    Spawn();
}

FlowerController::~FlowerController() = default;

void FlowerController::OnLoad() {
    Show(WildObject::Create<FlowerObject>(), Data->FlowerRef->ID, *Data->FlowerRef, Data->FieldSlotNo);
}
