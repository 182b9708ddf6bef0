/*
 * Draws the offer to open a treasure box, starts the opening, and lists the odds of its rewards.
 * SetTreasureBoxInfo has to supply a box before the offer is drawn or tapped, because the methods
 * read its table row directly. The odds button hands just the box type to the second popup. That
 * popup collects the matching rewards, sums the ratios of those that the player's level allows,
 * and passes this sum to each slot, which turns it into a percentage.
 */
#include "features/treasure_box/treasure_box_widget.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/rewards/asset_changeset_manager.h"
#include "net/net_message_context.h"
#include "platform/in_game_tools.h"
#include "protocol/gacha.h"
#include "protocol/table.h"
#include "requests/social/treasure_box_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_basket_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/field_object_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include <algorithm>

COMPONENT(TreasureBoxWidget, PopupBaseType1, (), (OnClickOk, OnClickProbability))
COMPONENT(TreasureProbabilityWidget, PopupBaseType1)
COMPONENT(TreasureProbabilitySlot, Component)

using Blueprint::TreasureBoxType;

static int OpenCost() { return BlueprintStorage::GetConstantInt(Blueprint::ConstantType::TreasureBoxOpenCost); }

// ---- the offer

void TreasureBoxWidget::OnUpdateView() {
    auto type = treasureBoxdata->TreasureBoxRef->Type;
    message->text = StringUtil::GetUIString(type == TreasureBoxType::Free ? "TreasureBox_Free_Desc"
                                            : type == TreasureBoxType::AD ? "TreasureBox_AD_Desc"
                                                                          : "TreasureBox_Crystal_Desc");
    picture->spriteName = treasureBoxdata->TreasureBoxRef->Name;
    // Each of these three types shows its own button and hides the other two.
    okay->SetActive(type == TreasureBoxType::Free);
    watch->SetActive(type == TreasureBoxType::AD);
    crystal->SetActive(type == TreasureBoxType::Crystal);
    price->Set(TItem::Crystals(OpenCost()));
    // The price has to be set first, because CanPay judges the price that the view holds.
    crystal->Get<TButtonEnabler>()->enableButton = price->CanPay();
}

void TreasureBoxWidget::OnClickOk() {
    if (!IsExpanded()) return;
    auto row = treasureBoxdata->TreasureBoxRef;
    UIManager::Instance().ChangeToBasicState();
    // An ad box leaves here without being locked and without a collect request.
    if (row->Type == TreasureBoxType::AD) {
        auto& ads = *GameManager->Tools->ads;
        if (ads.IsReadyTreasureBoxAd()) ads.PlayTreasureBoxAd();
        return;
    }
    // If the box is already locked, the tap sends nothing. The lock is then handed to the request,
    // which gets the box for unlocking.
    if (!treasureBoxdata->TryLock()) return;
    auto paid = New<AssetBasketData>(); // the HUD deducts the cost at once, but undoes that if the box can't be opened
    // A cost of 10 is queued as -10. For a free box, the basket stays empty but is still sent
    // along.
    if (row->Type == TreasureBoxType::Crystal)
        AssetChangesetManager::Instance().EnqueueConsumeCrystal(paid, -OpenCost());
    NetworkHelper::SendTreasureBoxCollect(row->ID, paid)->Unlock(treasureBoxdata);
}

void TreasureBoxWidget::OnClickProbability() {
    if (!IsExpanded()) return;
    WidgetManager::Instance().Show<TreasureProbabilityWidget>(
        [type = treasureBoxdata->TreasureBoxRef->Type](auto odds) { odds->treasureBoxType = type; });
}

// ---- the odds

static bool IsOpen(const Blueprint::TreasureBoxReward& reward) {
    // The limit itself is enough: a LevLimit of 10 is open at level 10.
    return DataManager::Instance().MyAvatar->Level >= reward.LevLimit;
}

void TreasureProbabilityWidget::OnUpdateView() {
    std::vector<Ref<Blueprint::TreasureBoxReward>> rewards;
    int sumOfRatio = 0;
    for (auto [id, row] : Table<Blueprint::TreasureBoxReward>()) {
        if (row->BoxType != treasureBoxType) continue;
        rewards.push_back(row);
        // Locked rewards stay in the list but add nothing to the sum, so the open ones share the
        // full 100%.
        if (IsOpen(*row)) sumOfRatio += row->Ratio;
    }
    // Rewards with equal sort keys keep the order of the table.
    std::ranges::stable_sort(rewards, {}, [](auto& row) { return row->SortKey; });
    list->Fill(rewards,
        [=](Ptr<SceneObject> cell, auto& row) { cell->Get<TreasureProbabilitySlot>()->Show(*row, sumOfRatio); });
}

static TItem ItemOf(const Blueprint::TreasureBoxReward& reward) {
    using enum Blueprint::TreasureBoxItemType;
    switch (reward.RewardType) {
    case Coin: return TItem::Coins(1);
    case Crystal: return TItem::Crystals(1);
    case Heart: return TItem::Hearts(1);
    case Stuff: return {TItemType::Stuff, reward.RewardID, 1};
    case Ticket: return {TItemType::Ticket, reward.RewardID, 1};
    case Undefined: break;
    }
    // An undefined type gives a default item instead of an error.
    return {};
}

void TreasureProbabilitySlot::Show(const Blueprint::TreasureBoxReward& reward, int sumOfRatio) {
    bool isOpen = IsOpen(reward);
    item->SetItem(ItemOf(reward));
    // If the open ratios are 30 and 10, the sum is 40 and the slots show 75% and 25%, while a
    // locked reward shows "-". The check for a positive sum prevents a division by zero when all
    // open ratios are 0.
    ratio->text =
        isOpen && sumOfRatio > 0 ? FormatNumber(float(reward.Ratio) * 100 / float(sumOfRatio), "0.##") + "%" : "-";
    lock->SetActive(!isOpen);
    level->text = StringUtil::GetLevel(reward.LevLimit);
}
