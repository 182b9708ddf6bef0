/*
 * Builds a beach shellfish from its data. The constructor calls Spawn once Data is set, because
 * OnLoad reads the reward, the row and the slot from it.
 */
#include "world/pickups/shellfish_controller.h"
#include "engine/object/component_type.h"
#include "protocol/farm.h"
#include "state/production/wildlife_data.h"

COMPONENT(ShellfishObject, WildObject)

ShellfishController::ShellfishController(Ref<ShellfishData> data)
    : DugPickupController(data->InstanceID, data->GridPos), Data(data) {
    Spawn();
}

ShellfishController::~ShellfishController() = default;

void ShellfishController::OnLoad() {
    Show(WildObject::Create<ShellfishObject>(), Data->ShellfishRef->Reward, *Data->ShellfishRef, Data->SlotID);
}
