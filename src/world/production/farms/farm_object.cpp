#include "world/production/farms/farm_object.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "world/traits/trait_delay_loading.h"

COMPONENT(FarmObject, OverlayObject, (), (OnLoadResource))

void FarmObject::Awake() { TraitDelayLoading::Begin(object, object->Find("default"), bool(modelObject)); }

void FarmObject::OnLoadResource() {
    modelObject = ResourceHelper::CreateFarm(modelID, modelName, object);
    if (overlayEnabled) OnEnterOverlayRenderMode();
    UpdateView();
}

void FarmObject::OnFreeResource() {
    if (overlayEnabled) SetOverlayRenderMode(false);
    if (modelObject) ResourceHelper::DestroyFarm(modelID, modelObject);
}

void FarmObject::UpdateView() {
    if (!modelObject) return;
    modelObject->Find("on")->SetActive(hasCrop);
    modelObject->Find("off")->SetActive(!hasCrop);
}

void FarmObject::OnEnterOverlayRenderMode() {
    if (modelObject) GOHelper::EnableOverlayRendering(modelObject, originalLayers);
}

Vec3 FarmObject::GetCameraLookAtPosition() { return modelObject ? modelObject->position : object->position; }
