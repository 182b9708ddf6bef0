/*
 * Lists what errands can bring, with one tab for each grade of goods. OnUpdateView collects the
 * orders of the current tab and turns each into three lines, for dwellers of grades B, A and S.
 * Each line goes to a slot, which gathers the rewards of its group, sorts them and shows them as
 * items.
 */
#include "features/dwellers/orders/dweller_order_reward_widget.h"
#include "engine/object/component_type.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/table.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/buttons/tab_button.h"
#include <algorithm>

COMPONENT(DwellerOrderRewardWidget, PopupBaseType1, (), (OnClickGradeTab))
COMPONENT(DwellerOrderRewardSlot, Component)

static TItemType KindOf(Blueprint::DwellerOrderRewardType type) {
    using enum Blueprint::DwellerOrderRewardType;
    switch (type) {
    case Artifact: return TItemType::Artifact;
    case Equipment: return TItemType::Equipment;
    case Furniture: return TItemType::Furniture;
    case Stuff: return TItemType::Stuff;
    case Ticket: return TItemType::Ticket;
    default: return TItemType::None;
    }
}

TItem DwellerOrderRewardWidget::ItemOf(const Blueprint::DwellerOrderReward& reward) {
    return {KindOf(reward.RewardItemType), reward.RewardItemId, reward.Qty};
}

void DwellerOrderRewardWidget::OnSetupView() {
    PopupBaseType1::OnSetupView();
    UseBackscreen();
    // The last tab is hidden while this constant is 0 or less.
    const bool hasThird = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::SpecialtyGradeOpen) > 0;
    gradeTabs->object->Children().back()->SetActive(hasThird);
}

void DwellerOrderRewardWidget::OnUpdateView() {
    using enum Blueprint::DwellerGradeType;
    PopupBaseType1::OnUpdateView();
    struct Line {
        int32_t stuffRef;
        Blueprint::DwellerGradeType grade;
        int32_t rewardGroup;
    };
    std::vector<Line> lines;
    // Tabs count from 0 but grades of goods from 1, so tab 0 lists the orders of grade 1. Two such
    // orders give six lines.
    for (auto [stuffRef, order] : Table<Blueprint::DwellerOrder>())
        if (order->Grade == gradeTabs->Current() + 1) {
            lines.push_back({stuffRef, B, order->RewardGroupB});
            lines.push_back({stuffRef, A, order->RewardGroupA});
            lines.push_back({stuffRef, S, order->RewardGroupS});
        }
    orderGrid->Fill(lines, [](Ptr<SceneObject> row, const Line& line) {
        row->Get<DwellerOrderRewardSlot>()->Show(line.stuffRef, line.grade, line.rewardGroup);
    });
    orderGrid->ScrollToStart();
}

void DwellerOrderRewardSlot::Show(int32_t stuffRef, Blueprint::DwellerGradeType grade, int32_t rewardGroup) {
    goods->SetItem(TItemType::Stuff, stuffRef, 1);
    badge->spriteName = "Grade" + Name(grade);
    std::vector<Ref<Blueprint::DwellerOrderReward>> found;
    // Rows are keyed by their own id and several can share a group, so the whole table is
    // searched. A group without rows leaves the reward list empty.
    for (auto [id, reward] : Table<Blueprint::DwellerOrderReward>())
        if (reward->RewardGroup == rewardGroup) found.push_back(reward);
    // Being stable, the sort leaves rewards with the same SortingOrder in the order of the table.
    std::ranges::stable_sort(found, {}, &Blueprint::DwellerOrderReward::SortingOrder);
    TItems items;
    for (auto& reward : found) items.Add(DwellerOrderRewardWidget::ItemOf(*reward));
    rewards->SetItems(items);
}
