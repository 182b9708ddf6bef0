// The outside of the beauty shop, the craft shop and the laboratory.
#pragma once
#include "state/town/shop_data.h"
#include "world/buildings/building_controller.h"

class BeautyShopController final : public BuildingKind<BeautyShopData> {
public:
    explicit BeautyShopController(Ref<BuildingData> data);

private:
    BuildingRow Row() const override;
};

class CraftShopController final : public BuildingKind<CraftShopData> {
public:
    explicit CraftShopController(Ref<BuildingData> data);

private:
    BuildingRow Row() const override;
    void OnHolderCreated() override;
};

class LaboratoryController final : public BuildingKind<LaboratoryData> {
public:
    explicit LaboratoryController(Ref<BuildingData> data);
    void UpdateActionMark(); // shows a bird on the laboratory while the owner can raise a skill
    void OnPlace() override;

private:
    BuildingRow Row() const override;
    void OnHolderCreated() override;
};
