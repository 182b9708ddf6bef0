/*
 * Lists the orders of the town's board, with a video offer among them if there is one, and carries
 * out what the player taps in the slots. ResetLayout rebuilds the list from BoardOrderData, while
 * OnUpdateState follows the balloon that brings the reward. Requests that change an order go out
 * under that order's lock, which the request releases, so the same order can't be sent twice at
 * once. A waiting reward comes before a new delivery. The screen also shows which dwellers at work
 * raise the board's rewards.
 */
#include "features/orders/board/board_order_widget.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/orders/board/board_order_slot.h"
#include "foundation/text/format.h"
#include "platform/in_game_tools.h"
#include "platform/publisher/reward_ads.h"
#include "protocol/dweller.h"
#include "protocol/event.h"
#include "protocol/table.h"
#include "requests/orders/board_order_requests.h"
#include "requests/request_helper.h"
#include "requests/social/gift_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/orders/board_order_data.h"
#include "state/town/dweller_data.h"
#include "state/town/town_data.h"
#include "ui/framework/popups/handing_over.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"
#include "world/deliveries/order_board.h"

COMPONENT(BuffNpcSlot, Component)
COMPONENT(BoardOrderWidget, PopupBaseType1, (buffNpcSlot), (OnShowBuffNpc, OnHideBuffNpc))

static Ptr<RewardAds> RewardVideos() { // null in samples
    return GameManager->Tools ? Ptr<RewardAds>(GameManager->Tools->ads) : nullptr;
}

static int32_t AdvertOfBoard() {
    auto advert = RewardVideos() ? RewardVideos()->boardOrderAdvertRef : nullptr;
    // Gives 0 if there are no videos or no advert is set for the board.
    return advert ? advert->ID : 0;
}

static std::vector<Ref<BoardOrderItemData>> OrdersOnBoard() {
    // This is a copy, so erasing the delivered order here doesn't remove it from the player's
    // data.
    std::vector<Ref<BoardOrderItemData>> orders = BoardOrderData::Mine()->Orders;
    std::erase_if(orders, [](auto& order) { return order->SlotNo == BoardOrderData::DeliveredSlot; });
    return orders;
}

// ---- what is shown

void BoardOrderWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    if (BoardOrderData::Mine()->Orders.empty()) NetworkHelper::SendBoardOrderOpen();
    // Once offered, the video stays in the list even if it is no longer ready, until
    // DisableAdvertSlot clears the flag. OnClickPlayAd therefore checks again.
    offersAdvert |= RewardVideos() && RewardVideos()->IsReadyBoardOrderAd();
    ResetLayout();
    OnUpdateState(); // shows the balloon's progress while the screen is still opening
}

void BoardOrderWidget::UpdateView() {
    // Does nothing until the screen is fully open. The first layout comes from OnUpdateView.
    if (IsExpanded()) ResetLayout();
}

void BoardOrderWidget::ResetLayout() {
    constexpr int placeOfAdvert = 2;
    auto entries = OrdersOnBoard();
    auto before = std::ranges::find(entries, placeOfAdvert, [](auto& order) { return order->SlotNo; });
    // A null entry stands for the video. The slots 1, 2 and 3 become 1, 2, video, 3; without an
    // order in slot 2 there is no place for it, and it isn't shown.
    if (offersAdvert && before != entries.end()) entries.insert(before + 1, nullptr);
    list->Fill(entries, [](Ptr<SceneObject> cell, auto& order) {
        // The name 2-AD sorts after 2 and before 3, which matches the place in the list.
        cell->name = order ? std::to_string(order->SlotNo) : std::to_string(placeOfAdvert) + "-AD";
        auto slot = cell->template Get<BoardOrderSlot>();
        order ? slot->UpdateSlot(order) : slot->UpdateAdSlot();
    });
    FillDwellerTooltip();
}

void BoardOrderWidget::OnEndExpand() {
    PopupBaseType1::OnEndExpand();
    auto orders = OrdersOnBoard();
    auto first =
        std::ranges::find_if(orders, [](auto& order) { return order->CanDeliver(*DataManager::Instance().MyAvatar); });
    size_t index = size_t(first - orders.begin());
    // An order among the first SlotsInView is already visible and needs no scrolling.
    if (index >= SlotsInView && index < list->Count()) list->ScrollToCell(index, /*glides=*/true);
}

void BoardOrderWidget::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    // `hasPay` becomes true just before the balloon lands.
    const bool hasPay = bool(BoardOrderData::Mine()->GetCollectableOrder());
    auto board = OrderBoard::OfTown();
    // As soon as the reward can be collected, the progress bar gives way to the hint, even if the
    // balloon is still in the air.
    const bool flies = !hasPay && board && board->IsBalloonFlying();
    delivery->SetActive(flies);
    hint->SetActive(!flies);
    hint->text = StringUtil::GetUIString(hasPay ? "OrderBoard_PayIsHere" : "OrderBoard_Hint");
    // `board` can be null, but `flies` is true only if it isn't.
    if (flies) deleverGage->value = board->GetAnimProgressValue();
}

// ---- the dwellers at work

void BuffNpcSlot::UpdateView(Ref<Blueprint::Dweller> dwellerRef) {
    // A dweller and its NPC share the same ID, so one leads to the table row of the other.
    auto npc = Row<Blueprint::Npc>(dwellerRef->ID);
    icon->texture = ResourceHelper::GetNpcIconTexture(npc->Name + "_" + Name(dwellerRef->Grade));
    coin->SetActive(dwellerRef->BoostType == Blueprint::DwellerBoostType::BoardOrderCoin);
    exp->SetActive(dwellerRef->BoostType == Blueprint::DwellerBoostType::BoardOrderExp);
    // The boost is stored in thousandths: 125 is shown as +12.5%.
    label->text = Format("+{0}%", double(dwellerRef->BoostPml) / 10);
}

void BoardOrderWidget::FillDwellerTooltip() {
    constexpr size_t PerLine = 3, MostLines = 3;
    constexpr float LineHeight = 140, Edges = 85;
    std::vector<Ref<DwellerData>> working = DataManager::Instance().Town->Dwellers;
    // Works on a copy, so the town keeps its idle dwellers.
    std::erase_if(working, [](auto& dweller) { return !dweller->IsAtWork(); });
    npcPanel->SetActive(!working.empty());
    while (!npcGrid->object->Children().empty()) DestroyNow(npcGrid->object->Children().front());
    // The entries of the last layout were destroyed just before, so repeated layouts don't pile
    // them up.
    for (auto& dweller : working)
        Instantiate(buffNpcSlot, npcGrid->object)->Get<BuffNpcSlot>()->UpdateView(dweller->DwellerRef);
    npcGrid->Reposition();
    // Rounds up to whole lines, but the background grows to three at most. Seven dwellers need (7
    // + 2) / 3 = 3 lines, which makes it 85 + 3 * 140 = 505 high; ten would need four and get the
    // same height.
    size_t lines = std::min((working.size() + PerLine - 1) / PerLine, MostLines);
    npcBack->size.y = Edges + LineHeight * float(lines);
    npcTooltip->SetActive(false);
}

void BoardOrderWidget::OnShowBuffNpc() {
    npcTooltip->SetActive(true);
    // A countdown from an earlier release may still be running and would hide the tooltip while
    // the player is reading it.
    if (hidingTooltip) hidingTooltip->Stop();
}

// Hides the tooltip after a delay, so that a tap is enough to read it.
void BoardOrderWidget::OnHideBuffNpc() { StartUnlessRunning(hidingTooltip, HideBuffNpcSoon()); }

Routine BoardOrderWidget::HideBuffNpcSoon() {
    constexpr float TimeToRead = 2;
    YIELD(WaitForSeconds(TimeToRead));
    npcTooltip->SetActive(false);
}

// ---- the video

void BoardOrderWidget::ShowAdvertSlot() {
    offersAdvert = true;
    ResetLayout();
}

void BoardOrderWidget::DisableAdvertSlot() {
    offersAdvert = false;
    ResetLayout();
}

void BoardOrderWidget::OnClickPlayAd() {
    // The offer is withdrawn first, so it is gone whether the video plays or not, and can't be
    // tapped again.
    DisableAdvertSlot();
    if (RewardVideos() && RewardVideos()->IsReadyBoardOrderAd()) return RewardVideos()->PlayBoardOrderAd();
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_OutOfAdvert");
    // If no video is ready, the player is told so, and the server gets a request for the reward
    // for a failed advert instead.
    NetworkHelper::SendAdvertFailRewardCollect(AdvertOfBoard());
}

void BoardOrderWidget::OnClickGiveUpAd() {
    DisableAdvertSlot();
    NetworkHelper::SendAdvertAbandon(AdvertOfBoard());
}

// ---- the buttons

// Returns whether the board accepts the order now. Only one can be delivered at a time. Doesn't check the goods.
static bool CanTake(const BoardOrderItemData& order) {
    auto board = BoardOrderData::Mine();
    // Besides the order's own lock, this looks at the whole board: an order that is already
    // delivered blocks all others until it is gone.
    return board->IsIdle() && !board->GetDeliveredOrder() && !order.IsLocked();
}

void BoardOrderWidget::OnClickDeliver(Ref<BoardOrderItemData> order) {
    if (!IsExpanded()) return;
    // Matches the label that the slots show: while a reward waits, the button in any slot collects
    // it, and the tapped order isn't touched.
    if (auto delivered = BoardOrderData::Mine()->GetCollectableOrder()) return OrderBoard::CollectReward(delivered);
    // The goods aren't checked here but in SendSupply, which runs only when AskBeforeHandingOver
    // calls back.
    if (CanTake(*order)) AskBeforeHandingOver(order->MaterialList, [SELF, order] { SendSupply(order); });
}

void BoardOrderWidget::SendSupply(Ref<BoardOrderItemData> order) {
    // Time may have passed since the tap, so the board is checked again, now together with the
    // goods. If something has changed, nothing is sent.
    bool isReady = CanTake(*order) && order->CanDeliver(*DataManager::Instance().MyAvatar);
    if (isReady && order->TryLock()) NetworkHelper::SendBoardOrderSupply(order)->Unlock(order);
}

void BoardOrderWidget::OnClickSkipWait(Ref<BoardOrderItemData> order) {
    // The lock is tried last, since a lock taken on a screen that isn't ready would never be
    // released.
    if (!IsExpanded() || !order->TryLock()) return;
    // If the player has too few crystals, the shop for them opens.
    NetworkHelper::SendBoardOrderSkipCoolTime(order)->Unlock(order)->OnUnderflowCrystal(
        [] { Screens::ShowDiamondShopWidget(); });
}

void BoardOrderWidget::OnClickTrash(Ref<BoardOrderItemData> order) {
    // Only looks at the lock without taking it, because the question may stay open for long or be
    // declined. SendRefuse takes it when the request really goes out.
    if (!IsExpanded() || order->IsLocked()) return;
    // Ordinary orders are thrown away without a question; only special ones need a confirmation.
    if (!order->SpecialOrder) return SendRefuse(order);
    QuestionWidget::Ask(
        object, StringUtil::GetUIString("OrderBoard_SpecialOrderTrash_Desc"), [SELF, order] { SendRefuse(order); });
}

void BoardOrderWidget::SendRefuse(Ref<BoardOrderItemData> order) {
    // The order may have been locked while the question was open. Then TryLock fails and nothing
    // is sent.
    if (order->TryLock()) NetworkHelper::SendBoardOrderRefuse(order)->Unlock(order);
}
