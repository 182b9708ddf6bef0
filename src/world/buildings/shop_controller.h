#pragma once
#include "state/town/shop_data.h"
#include "world/buildings/building_controller.h"

// The clothes shop or the furniture shop. A bird shows the owner that there are new goods. The picture of a buyer
// floats above the shop.
class ShopController final : public BuildingKind<ShopData> {
public:
    explicit ShopController(Ref<BuildingData> data) { SetDataAndPlacement(data); }

    // None of these shows anything while the shop has no holder.
    void SpawnBuyer(); // shows a random player who has bought from this display
    void DespawnBuyer();
    void UpdateActionMark();
    void UpdateTimeCheck(); // waits for the end of the current display, unless that is over; stops all other timers
    // Called when the server has sent a new display, or a new end for the current one. Starts another timer for that
    // end. The timer for the previous end keeps running, because the next goods may arrive a moment before it.
    void AwaitNewGoods();
    void UpdateExpireTime(); // called when a display has ended

    void OnFree() override;
    void OnPlace() override;

private:
    BuildingRow Row() const override;
    void OnHolderCreated() override;
    void OnStanding() override;
    Ptr<SceneObject> buyerWidget;
};
