#pragma once
#include "engine/object/date_time.h"
#include "world/objects/model_holder.h"
#include <optional>

class ConstructionController;

// The holder of a thing that is built before the player's eyes. Its model is a scaffold or the thing itself. When that
// comes, it sends the workers to their posts and shows what the build state asks for.
class ConstructedObject : public ModelHolder {
public:
    void SetCtrlInfo(Ptr<ConstructionController> owner) { controller = owner; }
    void AddConstruction(ModelRef scaffold) { construct = std::move(scaffold); } // the model grows out of it
    bool IsScaffolding() const { return ResourceInfo().kind.bundles == E_BUNDLE_TYPE::Scaffolding; }
    void SpawnLemurs(); // the controller's; while this is off, when it comes on

    // By the server's clock. Their actions are dropped with the holder.
    void SetBuildingStatus(DateTime buildAt); // in place of all others: then the finished scaffold is shown
    void RunAt(DateTime when, Action<> action);
    void ClearTimeCheck();

    void OnEnable() override;
    void OnDisable() override;

protected:
    void OnModelLoaded() override;
    void OnFreeResource() override { EndCompletion(); }
    Ptr<ConstructionController> Controller() const { return controller; }

private:
    void RunFX();
    void PlayEffect(const std::string& name, float seconds);
    Routine RemoveConstruct();
    Routine RemoveCompleteConstruct();
    bool GrowModel(); // a frame's worth; false once it has its full size
    void EndCompletion();
    Routine PlayCraneEffect();

    Ptr<ConstructionController> controller;
    std::optional<ModelRef> construct;
    Ptr<SceneObject> constructObject; // while the model grows out of it
    bool isHideLemur = false;
};
