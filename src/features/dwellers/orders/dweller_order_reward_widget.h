#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows what dwellers can bring back from an errand for each kind of goods. The better the goods and the higher the
// dweller's grade, the better the items that they bring.
class DwellerOrderRewardWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Dweller Order Reward Widget";

    static TItem ItemOf(const Blueprint::DwellerOrderReward& reward);
    void OnClickGradeTab() { ForceUpdateView(); }

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    Child<TabBar> gradeTabs{"Child/Tab"}; // one for each grade of goods
    Child<ScrollGrid> orderGrid{"Child/List"};
};

// One kind of goods, and what a dweller of one grade can bring back for it.
class DwellerOrderRewardSlot final : public Component {
public:
    void Show(int32_t stuffRef, Blueprint::DwellerGradeType grade, int32_t rewardGroup);

private:
    Child<TItemView> goods{"Goods"};
    Child<SpriteView> badge{"Grade"};
    Child<TItemGrid> rewards{"Rewards"};
};
