#pragma once
#include "state/town/building_data.h"
#include "world/buildings/building_controller.h"

// The barn or the silo. It never has a scaffold.
class WareHouseController final : public BuildingKind<WareHouseData> {
public:
    explicit WareHouseController(Ref<BuildingData> data) { SetDataAndPlacement(data); }

    // Called when the barn or silo has been enlarged. Shows its new model, with workers for a few seconds.
    void UnderConstructionWareHouse();
    void SetDelayUnderConstruction(); // like UnderConstructionWareHouse, but delayed until the player sees the building

    void SetEffectType(BuildingBuildState) override {}
    void OnLoad() override;

private:
    BuildingRow Row() const override;
    void OnHolderCreated() override;

    Ptr<Running> workersTime; // the routine that sends the workers home after a few seconds
};
