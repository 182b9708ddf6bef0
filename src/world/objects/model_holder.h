#pragma once
#include "core/resources/model_ref.h"
#include "engine/rx/value.h"
#include "world/objects/overlay_object.h"

class TraitPropActionPoint;
class VFXGlow;
class VFXLight;

// The component on a holder such as "+Farm", which represents a thing in the scene but has no model itself. It loads
// the thing's model as a child, in its first frame. If the holder has a child "default", it shows that child first, and
// the model waits for its turn. Overlay, cells and light that were set earlier are applied once the model is loaded.
class ModelHolder : public OverlayObject {
public:
    void SetResourceInfo(ModelRef shown) { model = std::move(shown); } // call this before the model is loaded
    const ModelRef& ResourceInfo() const { return model; }
    const std::string& GetModelName() const { return model.name; }

    Value<Ptr<SceneObject>> ModelObject; // null until the model is loaded, or if it can't be created
    Ptr<SceneObject> Model() const { return ModelObject.Get(); }
    bool IsLoaded() const { return bool(Model()); }
    void EnsureModelLoaded();                                  // loads the model now, without waiting for its turn
    Ptr<TraitPropActionPoint> GetTraitPropActionPoint() const; // null: the model has none, or is not loaded

    // These functions mark and free the cells of the model's PropGrids or PropSubGrids at the holder's position.
    void SetGridOccupied() { MarkFootprint(/*taken=*/true); }
    void UnsetGridOccupied() { MarkFootprint(/*taken=*/false); }
    void ApplyLuminance(float pointLightValue, float glowValue);

    void Free(); // releases the model, frees its cells and destroys the holder

    void Start() override;
    void OnLoadResource(); // called by TraitDelayLoading
    Vec3 GetCameraLookAtPosition() override;

protected:
    virtual void OnModelLoaded() {}
    virtual void OnFreeResource() {} // called before the model, if any, returns to its pool
    void OnEnterOverlayRenderMode() override;

private:
    void BeginLoading();
    void SetupModelObject(Ptr<SceneObject> loaded);
    void CacheVfxComponent();
    void MarkFootprint(bool taken);

    Child<SceneObject> proxy{"default", optional};
    ModelRef model;
    bool loadingBegun = false;
    bool gridOccupied = false;
    int64_t asyncOpID = 0; // ID of the background load; 0: none is running
    Ptr<VFXLight> cachedVfxLight;
    Ptr<VFXGlow> cachedVfxGlow;
};
