#pragma once
#include "state/town/shop_data.h"
#include "world/buildings/building_controller.h"

// The clothes shop or the furniture shop. A bird shows the owner that there are new goods. The portrait of a buyer
// floats above the shop.
class ShopController final : public BuildingKind<ShopData> {
public:
    explicit ShopController(Ref<BuildingData> data) { SetDataAndPlacement(data); }

    // These functions show nothing while Object is null.
    void SpawnBuyer(); // shows a random player who has bought some of the current goods
    void DespawnBuyer();
    void UpdateActionMark();
    // Stops all timers. If the current goods haven't expired yet, starts a timer for their expiry.
    void UpdateTimeCheck();
    // Called when the server has sent new goods, or a new expiry time for the current ones. Starts another timer for
    // that time. The previous timer keeps running, because the next goods may arrive a moment before it ends.
    void AddExpiryTimer();
    void UpdateExpireTime(); // shows that the goods on display have expired

    void OnFree() override;
    void OnPlace() override;

private:
    BuildingRow Row() const override;
    void OnHolderCreated() override;
    void OnBuildingShown() override;
    Ptr<SceneObject> buyerWidget;
};
