/*
 * Shows the stall of the current town and keeps it in step with the town's data. Both opening the
 * screen and a change of RoadShopUpdatedAt lead to ResetLayout, which works out the number of
 * slots, has Cells build a record for each and passes the records to the RoadShopSlots. The slots
 * call back here to lock the stall, buy a slot or offer goods. The notice above the list is
 * editable at home and read-only elsewhere.
 */
#include "features/shops/road_shop/road_shop_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/shops/road_shop/road_shop_sell_widget.h"
#include "net/net_message_context.h"
#include "protocol/lookup.h"
#include "protocol/road_shop.h"
#include "requests/shops/road_shop_requests.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/popups/string_input_widget.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(RoadShopWidget, PopupBaseType1, (), (OnClickNotice, OnPressNotice, OnReleaseNotice))

using Blueprint::ConstantType;

// ---- slots

void RoadShopWidget::OnSetupView() {
    DataManager::Instance().Town->RoadShopUpdatedAt.Subscribe(this, [this](DateTime) { OnStallChanged(); });
}

void RoadShopWidget::OnUpdateView() {
    ResetLayout(/*keepPos=*/false);
    UpdateNotice();
}

void RoadShopWidget::OnStallChanged() {
    // Read before ResetLayout overwrites it. Growth from 8 to 9, say, means that the player has
    // just gained a slot, and only then does the list scroll; other changes keep its position.
    const int before = shopSlotCapacity;
    ResetLayout(/*keepPos=*/true);
    if (DataManager::Instance().IsInMyTown() && shopSlotCapacity > before) UpgradeCapacity();
    UpdateNotice();
}

void RoadShopWidget::UpgradeCapacity() { // scrolls to the end, where the new slot is
    // Until the stall reaches its maximum size, the last cell is the button for one more slot, and
    // the new slot is just before it.
    list->ScrollToCell(list->Count() - 1, /*glides=*/true);
}

std::vector<RaodShopCellData> RoadShopWidget::Cells() const {
    auto& data = DataManager::Instance();
    bool isNpcRoadShop = data.Town->IsNpcTown();
    std::vector<RaodShopCellData> cells;
    // Uses the count that ResetLayout has just set. A town without a RoadShop has a count of 0, so
    // the loop never touches the null pointer. Offers are found by slot number, whatever their
    // order in the list, and a slot without one keeps null.
    for (int slotNo = 1; slotNo <= shopSlotCapacity; ++slotNo) {
        auto& cell = cells.emplace_back(RaodShopCellData{.SlotNo = int16_t(slotNo)});
        if (isNpcRoadShop)
            cell.NpcRoadShopItem = FindBy(data.Town->NpcRoadShopItems, &Orvo::NpcTownRoadShopItem::SlotNo, cell.SlotNo);
        else
            cell.RoadShopItem = FindBy(data.Town->RoadShop->RoadShopItemList, &Orvo::RoadShopItem::SlotNo, cell.SlotNo);
    }
    int most = BlueprintStorage::GetConstantInt(ConstantType::RoadShopCapacityMax);
    // With 8 slots and a maximum of 20, the owner sees 8 slots and the button; at 20 the button is
    // gone.
    if (data.IsInMyTown() && data.Town->RoadShop && shopSlotCapacity < most)
        cells.push_back({.SlotNo = int16_t(most), .AddSlotCell = true});
    return cells;
}

void RoadShopWidget::ResetLayout(bool keepPos) {
    auto& town = *DataManager::Instance().Town;
    const int ofNpcs = BlueprintStorage::GetConstantInt(ConstantType::NpcTownRoadShopCoinCapacityDefault) +
                       BlueprintStorage::GetConstantInt(ConstantType::NpcTownRoadShopCrystalCapacityDefault);
    // An NPC stall has no empty slots: its size is the number of offers, capped at the two default
    // capacities together. With capacities of 4 and 2, 5 offers give 5 cells and 7 give 6.
    if (town.IsNpcTown())
        shopSlotCapacity = std::min(int(town.NpcRoadShopItems.size()), ofNpcs);
    else
        shopSlotCapacity = std::min<int>(town.RoadShop ? town.RoadShop->Capacity : 0,
            BlueprintStorage::GetConstantInt(ConstantType::RoadShopCapacityMax));
    list->Fill(Cells(), [](Ptr<SceneObject> cell, auto& data) { cell->Get<RoadShopSlot>()->UpdateData(data); });
    if (!keepPos) list->ScrollToStart();
}

// IsExpanded is tested first so that a closing screen doesn't take the lock, which no request
// would then release.
bool RoadShopWidget::TryLock() { return IsExpanded() && LockStorage->Stall->TryLock(); }

void RoadShopWidget::AddSlotClicked() {
    if (!DataManager::Instance().IsInMyTown() || !TryLock()) return;
    // The balance isn't checked beforehand; a shortage of crystals is handled through the request,
    // by opening the shop for them.
    NetworkHelper::SendRoadShopCapacityIncrease()->Unlock(LockStorage->Stall)->OnUnderflowCrystal([] {
        Screens::ShowDiamondShopWidget();
    });
}

void RoadShopWidget::AddItemClicked(int slotNo) {
    // StallOffer is only looked at, not taken. While an earlier offer is pending, its slot may
    // still look empty, and this keeps the player from filling it again.
    if (!IsExpanded() || !DataManager::Instance().IsInMyTown() || LockStorage->StallOffer->IsLocked()) return;
    WidgetManager::Instance().Show<RoadShopSellWidget>([=](auto screen) { screen->slotNo = slotNo; });
}

// ---- the notice

std::string RoadShopWidget::Notice() const {
    auto& data = DataManager::Instance();
    if (data.Town->RoadShop && !data.Town->RoadShop->Notice.empty()) return data.Town->RoadShop->Notice;
    return StringUtil::GetUIString("RoadShop_DefaultNotice", data.Resident->Nickname);
}

void RoadShopWidget::UpdateNotice() {
    notice->text = Notice();
    pen->SetActive(DataManager::Instance().IsInMyTown());
}

void RoadShopWidget::OnClickNotice() {
    if (!DataManager::Instance().IsInMyTown()) return;
    auto onAnswer = [](QuestionResult answer, std::string typed) {
        // Confirming an empty text sends nothing, so the notice can't be reset to the default this
        // way.
        if (answer == QuestionResult::Yes && !typed.empty()) NetworkHelper::SendRoadShopNoticeModify(typed);
    };
    WidgetManager::Instance().Show<StringInputWidget>([=, present = Notice()](auto popup) {
        popup->title = StringUtil::GetUIString("RoadShop_EditNoticeTitle");
        popup->questionText = StringUtil::GetUIString("RoadShop_EditNotice");
        popup->defaultText = present;
        popup->maxLength = BlueprintStorage::GetConstantInt(ConstantType::RoadShopNoticeLengthMax);
        popup->SetCallback(onAnswer);
    });
}

void RoadShopWidget::OnPressNotice() {
    constexpr float closesAfter = 2;
    auto& data = DataManager::Instance();
    // At home a tap edits the notice instead, and in an NPC town holding it shows nothing.
    if (data.IsInMyTown() || data.Town->IsNpcTown()) return;
    WidgetManager::Instance().Show<TooltipMessage>()->UpdateViewByText(Notice(), notice->object, closesAfter);
}

void RoadShopWidget::OnReleaseNotice() {
    if (!DataManager::Instance().IsInMyTown()) WidgetManager::Instance().Hide(TooltipMessage::Id);
}
