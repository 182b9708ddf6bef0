#pragma once
#include "core/resources/model_ref.h"
#include "engine/rx/value.h"
#include "world/objects/overlay_object.h"

class TraitPropActionPoint;
class VFXGlow;
class VFXLight;

// The scene's side of a thing, on a holder such as "+Farm" that shows nothing itself. It loads the thing's model below
// itself, at its first frame or, when the holder has a child "default" to show meanwhile, when its turn comes. Whatever
// was asked before the model came (overlay, cells, light) holds for the model when it comes.
class ModelHolder : public OverlayObject {
public:
    void SetResourceInfo(ModelRef shown) { model = std::move(shown); } // before the model is loaded
    const ModelRef& ResourceInfo() const { return model; }
    const std::string& GetModelName() const { return model.name; }

    Value<Ptr<SceneObject>> ModelObject; // null until it is loaded, and when it can't be made
    Ptr<SceneObject> Model() const { return ModelObject.Get(); }
    bool IsLoaded() const { return bool(Model()); }
    void EnsureModelLoaded();                                  // it doesn't wait for its turn any longer
    Ptr<TraitPropActionPoint> GetTraitPropActionPoint() const; // null: the model has none, or is not loaded

    // The cells of the model's own PropGrids or PropSubGrids, where the holder stands now.
    void SetGridOccupied() { MarkFootprint(/*taken=*/true); }
    void UnsetGridOccupied() { MarkFootprint(/*taken=*/false); }
    void ApplyLuminance(float pointLightValue, float glowValue);

    void Free(); // gives the model and its cells back, and destroys the holder

    void Start() override;
    void OnLoadResource(); // TraitDelayLoading sends it
    Vec3 GetCameraLookAtPosition() override;

protected:
    virtual void OnModelLoaded() {}
    virtual void OnFreeResource() {} // the model, if there is one, is about to go back to its pool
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
    int64_t asyncOpID = 0; // of the load in the background; 0: none is under way
    Ptr<VFXLight> cachedVfxLight;
    Ptr<VFXGlow> cachedVfxGlow;
};
