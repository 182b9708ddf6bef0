#pragma once
#include "state/town/shop_data.h"
#include "world/buildings/building_controller.h"

// The clothes shop or the furniture shop. A bird tells its owner of new goods; a buyer's picture floats above it.
class ShopController final : public BuildingKind<ShopData> {
public:
    explicit ShopController(Ref<BuildingData> data) { StandWhereTold(data); }

    // All do nothing while it has no holder.
    void SpawnBuyer(); // one of those who have bought from this display, by chance
    void DespawnBuyer();
    void UpdateActionMark();
    void UpdateTimeCheck(); // the player has seen the display: waits for its end, unless that has passed
    // Another display, or another end of it, has been told: waits for that as well. The wait for the former end goes on,
    // as the next goods may come a moment before it.
    void AwaitNewGoods();
    void UpdateExpireTime(); // an end has come

    void OnFree() override;
    void OnPlace() override;

private:
    BuildingRow Row() const override;
    void OnHolderCreated() override;
    void OnStanding() override;
    Ptr<SceneObject> buyerWidget;
};
