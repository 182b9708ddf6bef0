#pragma once
#include "engine/object/date_time.h"
#include "world/objects/model_holder.h"
#include <optional>

class ConstructionController;

// Holds the model of a thing that the player sees being built: a scaffold or the thing itself. Once the model is
// loaded, this sends the workers to their posts, and shows the effects that belong to the build state.
class ConstructedObject : public ModelHolder {
public:
    void SetCtrlInfo(Ptr<ConstructionController> owner) { controller = owner; }
    void AddConstruction(ModelRef scaffold) { construct = std::move(scaffold); } // the model grows out of the scaffold
    bool ShowsScaffold() const { return ResourceInfo().kind.bundles == E_BUNDLE_TYPE::Scaffolding; }
    void SpawnLemurs(); // sends the controller's workers out, as soon as this object is active

    // Timers that use the server's clock. They end when this object is destroyed.
    void SetBuildingStatus(DateTime buildAt); // shows the finished scaffold at that time; replaces all other timers
    void RunAt(DateTime when, Action<> action);
    void ClearTimeCheck();

    void OnEnable() override;
    void OnDisable() override;

protected:
    void OnModelLoaded() override;
    void OnFreeResource() override { RemoveOldScaffold(); }
    Ptr<ConstructionController> Controller() const { return controller; }

private:
    void RunFX();
    void PlayEffect(const std::string& name, float seconds);
    Routine RemoveConstruct();
    Routine RemoveCompleteConstruct();
    bool GrowModelStep(); // grows the model by one frame's step; false: it has its full size
    void RemoveOldScaffold();
    Routine PlayCraneEffect();

    Ptr<ConstructionController> controller;
    std::optional<ModelRef> construct;
    Ptr<SceneObject> constructObject; // the scaffold that the model is growing out of, or null
    bool isHideLemur = false;
};
