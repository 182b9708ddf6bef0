/*
 * Runs the form on which goods are chosen for a dweller's errand and the rewards are collected
 * afterwards. The mode isn't stored: ViewMode works it out from the town and the errands, and the
 * hint, the button and the cells follow from it. The chosen goods are kept in orderedStuff; adding
 * or removing one ends in Refresh, which draws the whole form again. Sending and collecting go
 * through DwellerOrderWidget, and the form hides when that call returns true.
 */
#include "features/dwellers/orders/dweller_order_supply_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "features/dwellers/dweller_drags.h"
#include "features/dwellers/orders/dweller_order_reward_widget.h"
#include "features/dwellers/orders/dweller_order_widget.h"
#include "net/net_message_context.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "requests/town/dweller_requests.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/dweller_orders.h"
#include "state/town/town_data.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/tooltips/t_item_tooltip.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/messages.h"
#include <algorithm>

COMPONENT(DwellerOrderSupplyWidget, DwellerScreen, (),
    (OnClickSupplyButton, OnClickHandFriend, OnClickBuySpecialty, HideGuideTooltip, OnDragStartSlot, OnDragReleaseSlot,
        ShowPossibleSlot, HidePossibleSlot, AddDwellerOrder))
COMPONENT(DwellerOrderSupplySlot, Component, (), (OnClickSlot, OnDrag, SwitchToDragView))
COMPONENT(DwellerOrderCellSlot, Component, (), (OnClickSlot))

void DwellerOrderSupplyWidget::Open(int32_t group) {
    // The screen's lookups of the grade, the errand and the whereabouts all start from this group.
    WidgetManager::Instance().Show<DwellerOrderSupplyWidget>([=](auto screen) { screen->groupID = group; });
}

DwellerOrderSupplyWidget::Mode DwellerOrderSupplyWidget::ViewMode() const {
    if (!DataManager::Instance().Town->FindDweller(groupID)) return Mode::NoDweller;
    // Any errand counts as Reward, even one that isn't ready, so Collect checks IsReady itself.
    return DwellerOrders::Of(groupID) ? Mode::Reward : Mode::Order;
}

// On a slow connection, the player can open the form again before the response says that the dweller has set out. The
// form then closes, because nothing can be sent or collected until the dweller is back.
bool DwellerOrderSupplyWidget::ShouldClose() const {
    return DwellerScreen::ShouldClose() || DwellerOrders::WhereIs(groupID) == DwellerOrders::Whereabouts::Out;
}

// ---- the view

void DwellerOrderSupplyWidget::Refresh() {
    auto grade = DwellerGrades::Of(groupID);
    const Mode mode = ViewMode();
    // Has to come first, because the counts, the hint, the button and the cells below all read
    // orderedStuff.
    RemoveUnavailableGoods();
    title->Text = DwellerTexts::NameOf(*grade);
    face->Show(grade);
    goods->Fill(OrEmpty(grade->DwellerOrderStuff), [SELF](Ptr<SceneObject> cell, int32_t stuffRef) {
        cell->Get<DwellerOrderSupplySlot>()->Show(stuffRef, RemainingCount(stuffRef));
    });
    hint->text = HintText();
    buttonLabel->text = StringUtil::GetUIString(mode == Mode::Reward ? "Dweller_Order_Collect" : "Dweller_Order_Send");
    // In Order mode the button waits for at least one chosen piece. Without the dweller it stays
    // off.
    button->enableButton = mode == Mode::Reward || (mode == Mode::Order && !orderedStuff.empty());
    cells->SetActive(mode != Mode::NoDweller);
    ShowCells();
}

std::string DwellerOrderSupplyWidget::HintText() const {
    if (ViewMode() == Mode::NoDweller) return StringUtil::GetUIString("Dweller_Order_NotHereDesc");
    if (ViewMode() == Mode::Reward) return StringUtil::GetUIString("Dweller_Order_Found");
    if (orderedStuff.empty()) return StringUtil::GetUIString("Dweller_Order_DragHint");
    int minutesForEach = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::DwellerOrderSupplyTimeMinute);
    // Each chosen piece adds the same time, even if it is of the same kind: if the constant is 30,
    // three pieces take 90 minutes.
    auto time = Minutes(double(minutesForEach) * double(orderedStuff.size()));
    return StringUtil::GetUIString("Dweller_Order_BackIn", StringUtil::GetShortTimeSpanString(time, /*skipZero=*/true));
}

static TItem ThingOfReward(int32_t rewardRef) {
    auto reward = Row<Blueprint::DwellerOrderReward>(rewardRef);
    // An unknown reward becomes an empty item, so its cell stays empty.
    return reward ? DwellerOrderRewardWidget::ItemOf(*reward) : TItem();
}

void DwellerOrderSupplyWidget::ShowCells() {
    auto grade = DwellerGrades::Of(groupID);
    auto errand = DwellerOrders::Of(groupID);
    // Without an errand this list is empty, and the cells below show the chosen goods instead.
    // Cells beyond both lists get an empty item.
    auto found = errand ? OrEmpty(errand->RewardList) : New<List<int32_t>>();
    for (size_t index = 0; auto& cell : cells->Children()) {
        TItem item;
        if (index < found.size())
            item = ThingOfReward(found[index]);
        else if (index < orderedStuff.size())
            item = {TItemType::Stuff, orderedStuff[index], 1};
        cell->Get<DwellerOrderCellSlot>()->Show(index++, item, *grade);
    }
}

int DwellerOrderSupplyWidget::RemainingCount(int32_t stuffRef) const {
    // Choosing goods doesn't take them out of the barn, so the chosen pieces are subtracted here:
    // 5 owned and 2 chosen leave 3. A negative result means that more are chosen than the barn
    // still has, which RemoveUnavailableGoods relies on.
    return TItem{TItemType::Stuff, stuffRef}.OwnedCount() - int(std::ranges::count(orderedStuff, stuffRef));
}

// Removes chosen goods that the barn no longer has, because they have been used for something else in the meantime.
void DwellerOrderSupplyWidget::RemoveUnavailableGoods() {
    // Going backwards, an erase doesn't move the pieces that are still to be checked, and the
    // latest choice goes first. The count is taken anew each time: with A, B, A chosen and one A
    // owned, the last A gives 1 - 2 = -1 and is removed, then the first A gives 0 and stays.
    // Testing before the decrement also ends the loop correctly for an empty list.
    for (size_t index = orderedStuff.size(); index-- > 0;)
        if (RemainingCount(orderedStuff[index]) < 0) orderedStuff.erase(&orderedStuff[index]);
}

// ---- choosing goods

Ptr<DwellerOrderCellSlot> DwellerOrderSupplyWidget::FindFreeCell() const {
    const size_t taken = orderedStuff.size();
    // Chosen goods have no gaps between them, so their number is the index of the next free cell.
    // The form needs at least DwellerOrderSlotCount cells, because only that count limits the
    // index.
    bool isFree = ViewMode() == Mode::Order && int(taken) < DwellerGrades::Of(groupID)->DwellerOrderSlotCount;
    return isFree ? cells->Children().at(taken)->Get<DwellerOrderCellSlot>() : nullptr;
}

void DwellerOrderSupplyWidget::ShowPossibleSlot(int64_t stuffRef) {
    // A 0 means no goods, so the cell stays empty for goods of which none are left.
    if (auto cell = FindFreeCell()) cell->ShowPossible(RemainingCount(int32_t(stuffRef)) < 1 ? 0 : int32_t(stuffRef));
}

void DwellerOrderSupplyWidget::HidePossibleSlot() {
    if (auto cell = FindFreeCell()) cell->ShowPossible(0);
}

void DwellerOrderSupplyWidget::AddDwellerOrder(int64_t stuffRef) {
    // Checked again at the drop, so the list can't outgrow the dweller's slots or the barn's
    // stock.
    if (!FindFreeCell() || RemainingCount(int32_t(stuffRef)) < 1) return;
    orderedStuff.push_back(int32_t(stuffRef));
    Refresh();
}

void DwellerOrderSupplyWidget::RemoveDwellerOrder(size_t index) {
    // A cell passes its own position whether or not it holds goods, so a tap on an empty cell ends
    // here.
    if (index >= orderedStuff.size()) return;
    orderedStuff.erase(&orderedStuff[index]);
    Refresh();
}

// ---- the button

void DwellerOrderSupplyWidget::OnClickSupplyButton() {
    if (!IsExpanded()) return;
    if (ViewMode() == Mode::Reward) return Collect();
    // This also covers a dweller who doesn't live here, because FindFreeCell lets nothing be added
    // outside Order mode.
    if (orderedStuff.empty()) return;
    // A dweller who is at work is sent only after the player has agreed to the question; others
    // set out at once.
    if (DwellerOrders::WhereIs(groupID) != DwellerOrders::Whereabouts::AtWork) return SendSupply();
    QuestionWidget::Ask(object, StringUtil::GetUIString("Dweller_Order_StopAction_Supply"), [SELF] { SendSupply(); });
}

void DwellerOrderSupplyWidget::SendSupply() {
    auto board = WidgetManager::Instance().Get<DwellerOrderWidget>();
    // If the request isn't made, the form stays open and keeps the chosen goods.
    if (board && board->SendSupply(groupID, orderedStuff)) Hide();
}

// Returns the storage that has no room for the rewards, or Undefined if they fit. Without room, the server would refuse
// to hand them out. Doesn't check the room for clothes: only the server does that.
static Blueprint::StuffType FullStoreForRewardsOf(const Orvo::DwellerOrder& errand) {
    // The rewards are checked together, because each could fit alone while their sum doesn't.
    TItems rewards;
    for (int32_t ref : OrEmpty(errand.RewardList)) rewards.Add(ThingOfReward(ref));
    return StoreWithoutRoomFor(rewards);
}

void DwellerOrderSupplyWidget::Collect() {
    // There is an errand to dereference, because this is called only in Reward mode, which
    // requires one.
    auto errand = DwellerOrders::Of(groupID);
    if (!DwellerOrders::IsReady(*errand)) return;
    auto fullStore = FullStoreForRewardsOf(*errand);
    if (fullStore != Blueprint::StuffType::Undefined) {
        Hide();
        return Screens::StorageFullOnGUI(fullStore);
    }
    auto board = WidgetManager::Instance().Get<DwellerOrderWidget>();
    if (board && board->SendCollect(groupID)) Hide();
}

// ---- getting more goods

void DwellerOrderSupplyWidget::ShowGuideTooltip() { tooltip->SetActive(true); }
void DwellerOrderSupplyWidget::HideGuideTooltip() { tooltip->SetActive(false); }

void DwellerOrderSupplyWidget::OnClickHandFriend() {
    constexpr int tabOfHands = 6;
    Hide();
    UIManager::Instance().SetTabIndex(UITabs::Social, tabOfHands);
    UIManager::Instance().ChangeToGUIView(
        "Friend Widget", GUIViewOption::NoDim | GUIViewOption::Default | GUIViewOption::CloseOnTouchBG);
}

void DwellerOrderSupplyWidget::OnClickBuySpecialty() {
    Hide();
    UIManager::Instance().ChangeToGUIView("Prop Store Widget", GUIViewOption::Default);
}

// ---- goods

void DwellerOrderSupplySlot::Show(int32_t shownRef, int left) {
    stuffRef = shownRef;
    haveCount = left;
    Get<DragDropDwellerOrderSlot>()->SetThingID(stuffRef);
    item->SetItem(TItemType::Stuff, stuffRef, 1);
    count->text = (left > 0 ? "" : "[E0341F]") + ToNumberString(left);
    // The arrow is also the sign that these goods can be dragged: OnDrag does nothing while it is
    // off.
    arrow->SetActive(left > 0 && object->GetInParents<DwellerOrderSupplyWidget>()->ViewMode() ==
                                     DwellerOrderSupplyWidget::Mode::Order);
}

void DwellerOrderSupplySlot::OnClickSlot() {
    // The guide appears only for goods that have run out, and not on top of the item's own
    // tooltip.
    if (haveCount < 1 && !Get<TItemTooltip>()->HasShownTooltip())
        object->GetInParents<DwellerOrderSupplyWidget>()->ShowGuideTooltip();
}

void DwellerOrderSupplySlot::OnDrag(Vec2) {
    auto screen = object->GetInParents<DwellerOrderSupplyWidget>();
    // An inactive arrow means that none are left or that the form isn't in Order mode. The last
    // check keeps a second drag from starting during the first.
    if (!screen || !arrow->ActiveSelf() || screen->IsSlotDragging()) return;
    if (!IsPulledOut(object, Pull::Down)) return;
    Get<DragDropDwellerOrderSlot>()->StartDragging();
}

void DwellerOrderSupplySlot::SwitchToDragView() {
    count->object->SetActive(false);
    // With the arrow off, OnDrag can't start another drag from this view.
    arrow->SetActive(false);
}

// ---- slots

void DwellerOrderCellSlot::Show(size_t place, TItem shown, const Blueprint::Dweller& grade) {
    constexpr size_t placesUpToGradeA = 3;
    index = place;
    // Positions count from 0: with a slot count of 2, cells 0 and 1 are open, cell 2 shows the
    // text for grade A and cell 3 the one for grade S.
    const bool isLock = int(index) >= grade.DwellerOrderSlotCount;
    item->object->SetActive(!isLock);
    off->SetActive(isLock);
    lockText->text = StringUtil::GetUIString(index < placesUpToGradeA ? "Dweller_OrderLockA" : "Dweller_OrderLockS");
    item->SetItem(shown);
    empty->SetActive(shown.type == TItemType::None);
}

// Changes only what the cell displays. The chosen goods aren't touched, so a call with 0 is enough
// to take a preview back.
void DwellerOrderCellSlot::ShowPossible(int32_t stuffRef) {
    item->SetItem(stuffRef ? TItem{TItemType::Stuff, stuffRef, 1} : TItem());
    empty->SetActive(stuffRef == 0);
}

void DwellerOrderCellSlot::OnClickSlot() {
    // A tap that has brought up the item's tooltip doesn't remove the item as well.
    if (item->Get<TItemTooltip>()->HasShownTooltip()) return;
    object->GetInParents<DwellerOrderSupplyWidget>()->RemoveDwellerOrder(index);
    UITouches->IgnoreSecondTap(item->object); // it would remove the item that has moved up into this cell
}
