/*
 * Gives a holder its model and takes it away again. Start or EnsureModelLoaded hands over to
 * TraitDelayLoading, which calls OnLoadResource, and the callback of that load runs
 * SetupModelObject. Overlay mode and occupied cells that were requested earlier are kept as flags
 * and applied there. Free undoes them while the model is still set, and then destroys the holder.
 */
#include "world/objects/model_holder.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/cached_scene_objects.h"
#include "world/effects/vfx_light.h"
#include "world/environment/environment_controller.h"
#include "world/grid/grid_system.h"
#include "world/grid/prop_grids.h"
#include "world/traits/trait_delay_loading.h"

COMPONENT(ModelHolder, OverlayObject, (), (OnLoadResource))

void ModelHolder::Start() {
    OverlayObject::Start();
    BeginLoading();
}

void ModelHolder::BeginLoading() {
    // The flag lets Begin run once, whether Start or EnsureModelLoaded gets here first.
    if (!std::exchange(loadingBegun, true)) GetOrAdd<TraitDelayLoading>()->Begin(proxy);
}

void ModelHolder::EnsureModelLoaded() {
    // This may run before Start, when the trait that the next line needs hasn't been added yet.
    BeginLoading();
    Get<TraitDelayLoading>()->LoadImmediately();
}

void ModelHolder::OnLoadResource() {
    // The ID is kept so that Free can cancel a load that is still running.
    asyncOpID = model.Load(object, GOAction<Ptr<SceneObject>>::New(object)->OnLive([SELF](Ptr<SceneObject> loaded) {
        asyncOpID = 0;
        SetupModelObject(loaded);
    }));
}

void ModelHolder::SetupModelObject(Ptr<SceneObject> loaded) {
    // This comes first, because the steps below reach the model through Model() and IsLoaded().
    ModelObject = loaded;
    if (overlayEnabled) OnEnterOverlayRenderMode();
    // The flag is already true, but the earlier call returned before it reached the cells, as
    // there was no model to supply the footprint.
    if (gridOccupied) SetGridOccupied();
    OnModelLoaded();
    CacheVfxComponent();
    if (auto environment = GameManager->Scene->EnvironmentController)
        ApplyLuminance(environment->CurrentSetting().pointLightLuminance, environment->CurrentSetting().glowLuminance);
}

void ModelHolder::CacheVfxComponent() {
    cachedVfxLight = Model()->Get<VFXLight>();
    cachedVfxGlow = Model()->Get<VFXGlow>();
    if (cachedVfxLight) cachedVfxLight->SetEnabled(true);
    if (cachedVfxGlow) cachedVfxGlow->SetEnabled(true);
}

void ModelHolder::ApplyLuminance(float pointLightValue, float glowValue) {
    if (cachedVfxLight) cachedVfxLight->UpdateRatio(pointLightValue);
    if (cachedVfxGlow) cachedVfxGlow->UpdateRatio(glowValue);
}

template<class Footprint> static void SetCellsTaken(Ptr<Footprint> footprint, bool outdoor, bool taken) {
    if (footprint && taken) GridSystem::Instance().SetOccupied(outdoor, footprint);
    if (footprint && !taken) GridSystem::Instance().UnsetOccupied(outdoor, footprint);
}

void ModelHolder::MarkFootprint(bool taken) {
    // Recorded even without a model, so that SetupModelObject can catch up later.
    gridOccupied = taken;
    if (!IsLoaded()) return;
    SetCellsTaken(Model()->Get<PropGrids>(), isOutdoor, taken);
    SetCellsTaken(Model()->Get<PropSubGrids>(), isOutdoor, taken);
}

void ModelHolder::Free() {
    if (overlayEnabled) SetOverlayRenderMode(false);
    // Must happen before ModelObject is cleared, because MarkFootprint needs the model's footprint
    // to find the cells.
    if (gridOccupied) UnsetGridOccupied();
    OnFreeResource();
    if (IsLoaded()) {
        ApplyLuminance(0, 0); // switches its lights off, because the pool may reuse the model for a preview in a shop
        model.Release(Model());
    }
    ModelObject = nullptr;
    if (asyncOpID) ResourceManager::Instance().CancelAsyncOperation(asyncOpID);
    if (auto loading = Get<TraitDelayLoading>()) loading->OnFreePool(); // otherwise the model could still be loaded
    object->SetActive(false);
    Destroy(object);
}

void ModelHolder::OnEnterOverlayRenderMode() {
    if (IsLoaded()) GOHelper::EnableOverlayRendering(Model(), originalLayers);
}

Ptr<TraitPropActionPoint> ModelHolder::GetTraitPropActionPoint() const {
    return IsLoaded() ? Model()->Get<TraitPropActionPoint>() : nullptr;
}

Vec3 ModelHolder::GetCameraLookAtPosition() { return (IsLoaded() ? Model() : object)->WorldPosition(); }
