#pragma once
#include "state/production/ranch_data.h"
#include "world/objects/outdoor_grid_object_controller.h"
#include "world/production/ranches/livestock_object.h"

// An animal of a ranch. It takes no cells; its ranch chooses where it stands. Without a ranch, as while the player
// places it, it stands where its Placement says.
class LivestockController final : public OutdoorGridObjectController {
public:
    explicit LivestockController(Ref<LivestockData> data);

    const Ref<LivestockData> Data; // shared with DataManager
    Ptr<LivestockObject> Object;   // null while the player is indoors

    Ptr<SceneObject> GetSceneObject() const override { return Object ? Object->object : nullptr; }

    // These show what Data says now. They do nothing without an Object.
    void UpdateState(bool forced); // forced: also what it shows already begins anew
    void Feed() { UpdateState(/*forced=*/false); }
    void Gather(); // it hands over its product first
    void ApplyQualitySetting();

    void Sell(); // the server has removed it: its manager forgets it

    // For its ranch.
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
