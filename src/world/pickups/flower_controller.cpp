#include "world/pickups/flower_controller.h"
#include "engine/object/component_type.h"
#include "protocol/farm.h"
#include "state/town/field_object_data.h"

COMPONENT(FlowerObject, WildObject)

FlowerController::FlowerController(Ref<FlowerData> data)
    : WildPickupController(data->InstanceID, data->GridPos), Data(data) {
    Spawn();
}

FlowerController::~FlowerController() = default;

void FlowerController::OnLoad() {
    Object = WildObject::Create<FlowerObject>();
    Object->SetResourceInfo(Data->FlowerRef->ID, Data->FlowerRef->BundleNumber, Data->FlowerRef->Name);
    Hold(Object, Data->FieldSlotNo);
}

void FlowerController::OnFree() {
    WildPickupController::OnFree();
    Object = nullptr;
}

void FlowerController::OnPickUpField() {
    if (Object) Object->OnPickUpField();
}
