#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// What dwellers can find for each of the goods: the better the goods and the dweller's grade, the better the things.
class DwellerOrderRewardWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Dweller Order Reward Widget";

    static TItem ItemOf(const Blueprint::DwellerOrderReward& reward);
    void OnClickGradeTab() { ForceUpdateView(); }

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    Child<TabBar> gradeTabs{"Child/Tab"}; // of the goods' grades
    Child<ScrollGrid> orderGrid{"Child/List"};
};

// Some goods, and what a dweller of one grade can find for them.
class DwellerOrderRewardSlot final : public Component {
public:
    void Show(int32_t stuffRef, Blueprint::DwellerGradeType grade, int32_t rewardGroup);

private:
    Child<TItemView> goods{"Goods"};
    Child<SpriteView> badge{"Grade"};
    Child<TItemGrid> rewards{"Rewards"};
};
