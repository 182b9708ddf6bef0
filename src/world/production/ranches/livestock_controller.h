#pragma once
#include "state/production/ranch_data.h"
#include "world/objects/outdoor_grid_object_controller.h"
#include "world/production/ranches/livestock_object.h"

// An animal on a ranch. It occupies no cells, and its ranch chooses where it stands. Without a ranch, for example while
// the player is placing it, it stands at its Placement.
class LivestockController final : public OutdoorGridObjectController {
public:
    explicit LivestockController(Ref<LivestockData> data);

    const Ref<LivestockData> Data; // shared with DataManager
    Ptr<LivestockObject> Object;   // null while the player is indoors

    Ptr<SceneObject> GetSceneObject() const override { return Object ? Object->object : nullptr; }

    // These functions do nothing without an Object. UpdateState, Feed and Gather show the current Data.
    void UpdateState(bool forced); // forced: restarts the state even if it is the current one
    void Feed() { UpdateState(/*forced=*/false); }
    void Gather(); // shows the harvest animation, then the animal's new state
    void ApplyQualitySetting();

    void Sell(); // call this when the server has removed the animal; despawns it

    // Called by the animal's ranch.
    void SetPlace();
    void SetUnPlace() { OnUnplace(); }

    void UpdatePhysics(bool floatingInPlaceMode) override;
    void OnLoad() override;
    void OnFree() override;
    void OnPlace() override;
    void OnUnplace() override;

private:
    void OnChangeOverlayRenderMode(bool enabled) override;
    Vec2 ChoosePlace() const;
};
