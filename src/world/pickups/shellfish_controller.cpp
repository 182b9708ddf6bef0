#include "world/pickups/shellfish_controller.h"
#include "engine/object/component_type.h"
#include "protocol/farm.h"
#include "state/production/wildlife_data.h"

COMPONENT(ShellfishObject, WildObject)

ShellfishController::ShellfishController(Ref<ShellfishData> data)
    : WildPickupController(data->InstanceID, data->GridPos), Data(data) {
    Spawn();
}

ShellfishController::~ShellfishController() = default;

void ShellfishController::OnLoad() {
    auto& row = *Data->ShellfishRef;
    Object = WildObject::Create<ShellfishObject>();
    Object->SetResourceInfo(row.Reward, row.BundleNumber, row.Name);
    Hold(Object, Data->SlotID);
}

void ShellfishController::OnFree() {
    WildPickupController::OnFree();
    Object = nullptr;
}

void ShellfishController::OnPickUpBeach() {
    if (Object) Object->OnPickUpField();
}
