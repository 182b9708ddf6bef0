// The sets of furniture, and their rewards. A piece counts once the player has ever owned it.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class FurnitureCategoryWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Furniture Category Widget";

    void UpdateList();
    void OnClickSort();

protected:
    void OnUpdateView() override { UpdateList(); }
    void OnEndShrink() override;

private:
    Child<ScrollGrid> list{"Child/Slots"};
    Child<TextLabel> labelSort{"Child/Sort/Label"};
    bool isSort = false; // by the number of owned pieces; else as the table has them
};

// One set.
class FurnitureCategorySlot final : public Component {
public:
    void UpdateData(Ref<Blueprint::FurnitureCollection> collection);
    void OnClickReward();

private:
    void UpdateRewardBtn();

    Child<TextLabel> title{"Title"};
    Child<TextLabel> count{"Count"};
    Child<TItemGrid> pieces{"Pieces"};
    Child<SceneObject> rewardComplete{"Reward/Complete"};
    Child<PriceView> rewardOn{"Reward/On"};
    Child<PriceView> rewardOff{"Reward/Off/Amount"};
    Ref<Blueprint::FurnitureCollection> data;
};

// One piece of a set, beside a TItemView.
class FurnitureCategoryItemSlot final : public Component {
public:
    void ShowTooltip();
    void HideTooltip();
};
