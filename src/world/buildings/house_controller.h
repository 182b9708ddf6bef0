#pragma once
#include "state/town/house_data.h"
#include "world/buildings/building_controller.h"

// The home of the town's owner. If its data has a TutorialResource, it shows that model, with workers.
class HouseController final : public BuildingKind<HouseData> {
public:
    explicit HouseController(Ref<BuildingData> data) { SetDataAndPlacement(data); }

    void UpgradeFx(); // celebrates the upgrade, but only outdoors in the player's own town
    void ShowHouseLocator();
    Vec3 GetHolderPos() const; // position of the locator that new furniture flies to; 0 without a locator

    void OnLoad() override;

private:
    BuildingRow Row() const override;
    void LoadFoundation();
};
