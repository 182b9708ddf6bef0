#pragma once
#include "state/town/building_data.h"
#include "world/buildings/building_controller.h"

// The barn or the silo. It never stands in a scaffold.
class WareHouseController final : public BuildingKind<WareHouseData> {
public:
    explicit WareHouseController(Ref<BuildingData> data) { StandWhereTold(data); }

    void UnderConstructionWareHouse(); // it has been enlarged: shows its new model, with workers for some seconds
    void SetDelayUnderConstruction();  // the same, when the player next sees it

    void SetEffectType(BuildingBuildState) override {}
    void OnLoad() override;

private:
    BuildingRow Row() const override;
    void OnHolderCreated() override;

    Ptr<Running> workersTime; // none: no workers, or they are about to go
};
