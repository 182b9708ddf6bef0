#pragma once
#include "engine/routine/running.h"
#include "features/shops/road_shop/road_shop_slot.h"
#include "state/lockable_base.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// The roadside stall of the current town: the player's own, another player's, or that of the NPCs. It is updated when
// the town's offers change. Only one purchase or collection can be in progress at a time.
class RoadShopWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "RoadShop Widget";
    Child<SceneObject> uiGrid{"Child/List/View/Grid"}; // each child has a RoadShopSlot

    // Locks LockStorage->Stall, which stays locked if the player closes the stall and opens it again before the response.
    // Returns false if it is already locked, or if the screen is closing.
    bool TryLock();

    void AddSlotClicked();
    void AddItemClicked(int slotNo);
    void ResetLayout(bool keepPos);

    void OnClickNotice();
    void OnPressNotice();
    void OnReleaseNotice();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    void OnStallChanged();
    void UpgradeCapacity();
    void UpdateNotice();
    std::string Notice() const;
    std::vector<RaodShopCellData> Cells() const;

    Child<ScrollGrid> list{"Child/List"};
    Child<TextLabel> notice{"Child/Notice/Label"};
    Child<SceneObject> pen{"Child/Notice/Pen"};
    int shopSlotCapacity = 0; // the number of slots in the stall
};
