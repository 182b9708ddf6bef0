/*
 * Switches between the two looks of the ground, and keeps the choice in hasCrop so that it can be
 * made before the model is loaded.
 */
#include "world/production/farms/farm_object.h"
#include "engine/object/component_type.h"

COMPONENT(FarmObject, ModelHolder)

void FarmObject::SetFarmState(bool crop) {
    hasCrop = crop;
    UpdateView();
}

void FarmObject::UpdateView() {
    if (!IsLoaded()) return;
    Model()->Find("on")->SetActive(hasCrop);
    Model()->Find("off")->SetActive(!hasCrop);
}

Vec3 FarmObject::GetCameraLookAtPosition() {
    constexpr Vec3 TopOfRidges{0, 0.15f, 0};
    return ModelHolder::GetCameraLookAtPosition() + TopOfRidges;
}
