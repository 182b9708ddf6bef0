/*
 * Fills a popup with one row for each fame grade, and fills the rows themselves. The popup passes
 * each table row to a slot's UpdateView, which also stores the bonus percentage that ShowToolTip
 * later puts into its text.
 */
#include "features/rankings/fame_reward_info_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/rankings/fame_info_widget.h"
#include "foundation/text/format.h"
#include "protocol/achievement.h"
#include "protocol/table.h"
#include "ui/framework/labels/player_facts.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"

COMPONENT(FameRewardInfoWidget, PopupBaseType1, (), (OnClickFameInfo))
COMPONENT(FameRewardSlot, Component, (), (ShowToolTip))

void FameRewardInfoWidget::OnSetupView() {
    UseBackscreen();
    std::vector<Ref<Blueprint::Fame>> fameList;
    // Inserting at the front reverses the table's order: rows 1, 2, 3 are listed as 3, 2, 1.
    for (auto [id, row] : Table<Blueprint::Fame>()) fameList.insert(fameList.begin(), row);
    rankGrid->Fill(fameList, [](Ptr<SceneObject> cell, auto& fame) { cell->Get<FameRewardSlot>()->UpdateView(fame); });
}

void FameRewardInfoWidget::OnClickFameInfo() {
    if (IsExpanded()) WidgetManager::Instance().Show<FameInfoWidget>();
}

void FameRewardSlot::UpdateView(Ref<Blueprint::Fame> fame) {
    icon->spriteName = fame->FameIcon + "_50";
    name->text = L10N(fame)->ExtName;
    rewardTable->SetItems(TItems().Add(TItemType::Ticket, fame->RewardTicket));
    percent = FameGrades::PaymentBonusPercent(fame->ID);
    bonus->text = Format("{0}%", percent);
    bonusView->SetActive(percent > 0);
    // Shown only if the grade gives neither a bonus nor items. It reads the reward table's items,
    // so SetItems has to come first.
    none->SetActive(percent == 0 && rewardTable->items.empty());
}

void FameRewardSlot::ShowToolTip() {
    constexpr float seconds = 2;
    WidgetManager::Instance().Hide(TooltipMessage::Id);
    WidgetManager::Instance().Show<TooltipMessage>()->UpdateViewByText(
        StringUtil::GetUIString("FameReward_Payment_Desc", std::to_string(percent)), bonusView, seconds);
}
