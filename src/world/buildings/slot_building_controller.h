#pragma once
#include "state/town/building_data.h"
#include "world/buildings/building_controller.h"

// A building with a fixed place on the map: the dock.
class SlotBuildingController final : public BuildingKind<SlotBuildingData> {
public:
    explicit SlotBuildingController(Ref<BuildingData> data) { SetDataAndPlacement(data); }
    void UpdateActionMark(); // shows a visitor that the raft needs help

    ConstructionStyle Style() const override;
    void OnFree() override;
    void OnPlace() override;

private:
    BuildingRow Row() const override;
    Ptr<SceneObject> actionMark;
};
