#pragma once
#include "engine/routine/running.h"
#include "features/shops/road_shop/road_shop_slot.h"
#include "state/lockable_base.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// The stall at the road of the town on screen: the player's own, another player's, or that of the NPCs. It follows the
// town's offers. One purchase or collection is under way at a time.
class RoadShopWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "RoadShop Widget";
    Child<SceneObject> uiGrid{"Child/List/View/Grid"};      // its children have a RoadShopSlot each
    const Ref<LockableBase> offering = New<LockableBase>(); // something is being offered: empty places rest

    bool TryLock(); // for `requests`. False: one is under way, or the screen is opening or closing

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
    void FollowStall();
    void UpgradeCapacity();
    void UpdateNotice();
    std::string Notice() const;
    std::vector<RaodShopCellData> Cells() const;

    Child<ScrollGrid> list{"Child/List"};
    Child<TextLabel> notice{"Child/Notice/Label"};
    Child<SceneObject> pen{"Child/Notice/Pen"};
    int shopSlotCapacity = 0; // as it is shown
};
