/*
 * Handles the end of a term quest: the offer to buy more time with crystals, and the final reward.
 * OfferMoreTime() is the way in and opens the offer only if CanExtend() agrees, which the popup
 * relies on when it reads the cost. The same test closes the popup once the offer has run out.
 * Each button closes the popup before it sends a request or opens another screen.
 */
#include "features/quests/term_quest_popups.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/quests/quest_manager.h"
#include "protocol/lookup.h"
#include "protocol/quest.h"
#include "requests/quests/term_quest_requests.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"
#include "ui/states/screens/messages.h"

COMPONENT(TermQuestExtendWidget, PopupBaseType1, (), (OnClickButton, OnClickNo))
COMPONENT(TermQuestRewardWidget, QuestRewardWidget)

static DateTime LastMomentToExtend(const TermQuestData& quest) {
    // An extension can be bought for ExtendEndTime minutes after the expiry. With 60, a quest that
    // expired at 12:00 can be extended until just before 13:00. If no further extension has a cost
    // row, the result is an empty date.
    auto cost = quest.GetCost();
    return cost ? quest.TermQuest->ExpireAt + Minutes(cost->ExtendEndTime) : DateTime();
}

bool TermQuestExtendWidget::CanExtend(const TermQuestData& quest) {
    return quest.TermQuest->QuestState == Orvo::TermQuestState::Accepted &&
           LastMomentToExtend(quest) > ServerClock->Now();
}

void TermQuestExtendWidget::OfferMoreTime(Ref<TermQuestData> quest) {
    auto& ui = UIManager::Instance();
    ui.ChangeToBasicState();
    if (CanExtend(*quest))
        ui.ChangeToGUIView<TermQuestExtendWidget>(
            GUIViewOption::Quest, [quest](auto screen) { screen->SetTermQuest(quest); });
    else
        Screens::ShowTermQuestExpireMessage(quest->TermQuestRef->ID);
}

void TermQuestExtendWidget::OnUpdateView() {
    constexpr int minutesPerHour = 60;
    // ExtendTime is in minutes, and the whole-number division below drops the rest, so 150 is
    // shown as 2 hours.
    auto cost = data->GetCost();
    rewardItem->SetItem(FinalRewardOf(*data->TermQuestRef));
    // Counts down to the end of the offer, not to the quest's expiry, which has already passed.
    timer->StartTimer(LastMomentToExtend(*data));
    price->Set(TItem::Crystals(cost->ExtendCostCrystal));
    termQuestDesc->text =
        StringUtil::GetUIString("TermQuest_ExtendDesc", std::to_string(cost->ExtendTime / minutesPerHour));
}

void TermQuestExtendWidget::OnClickButton() {
    // Ignores a tap while the popup is closing, so that a double tap does not send the request
    // twice.
    if (!IsExpanded()) return;
    OnClickClose();
    if (price->CanPay())
        NetworkHelper::SendTermQuestExtend(data->TermQuestRef->ID);
    else
        Screens::ShowDiamondShopWidget();
}

void TermQuestExtendWidget::OnClickNo() {
    if (!IsExpanded()) return;
    OnClickClose();
    Screens::ShowTermQuestExpireMessage(data->TermQuestRef->ID);
}

void TermQuestRewardWidget::OnUpdateView() {
    auto row = QuestManager::Instance().TermQuestData->TermQuestRef;
    // Both fields must be set before the base class draws the popup from them.
    rewards = QuestRewards::Of(row);
    closeHandler = [ref = row->ID] { NetworkHelper::SendTermQuestClose(ref); };
    QuestRewardWidget::OnUpdateView();
}
