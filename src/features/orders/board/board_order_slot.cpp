/*
 * Draws one slot of the order board in one of three states: an order, a wait for the next order,
 * or a video offer. The widget sets the state through UpdateSlot or UpdateAdSlot; after that,
 * Update compares the order's cooldown with the state on display and redraws the slot in full only
 * when they differ. Otherwise it refreshes just the parts that time or the player's goods can
 * change. Taps are passed on to the BoardOrderWidget, which checks them and sends the requests.
 */
#include "features/orders/board/board_order_slot.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/orders/board/board_order_widget.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/order.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/orders/board_order_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/buttons/button_subject.h"

COMPONENT(
    BoardOrderSlot, Component, (), (OnClickDeliver, OnClickSkipWait, OnClickTrash, OnClickPlayAd, OnClickGiveUpAd))

static int MostSpecialOrders() {
    return BlueprintStorage::GetConstantInt(Blueprint::ConstantType::SpecialBoardOrderCountMax);
}

// Returns today's allowance of special orders. It begins anew at midnight, without a message from the server.
static Ref<Orvo::AvatarSpecialBoardOrder> SpecialInfo() {
    auto info = BoardOrderData::Mine()->SpecialOrderInfo;
    // Once the reset time has passed, the stored record is outdated. A fresh one with the full
    // allowance takes its place for display, and the stored one isn't changed.
    if (info && ServerClock->Now() < info->WillResetAt) return info;
    auto unused = New<Orvo::AvatarSpecialBoardOrder>();
    unused->RemainOrderLimit = int16_t(MostSpecialOrders());
    return unused;
}

void BoardOrderSlot::UpdateSlot(Ref<BoardOrderItemData> newOrder) {
    order = newOrder;
    // Kept so that Update can tell when the cooldown has begun or ended since the slot was drawn.
    isWaiting = order->IsCoolingDown();
    on->SetActive(!isWaiting);
    off->SetActive(isWaiting);
    // The same cell may have shown the video before, so all three panels are set each time.
    ad->SetActive(false);
    border->spriteName = order->SpecialOrder ? "RowOn" : "RowBg";
    titleBack->color = Color::Of(order->SpecialOrder ? 0xB065D8 : 0x6DBE45);
    UpdateTitle();
    if (isWaiting) {
        waitText->text =
            StringUtil::GetUIString(order->SpecialOrder ? "OrderBoard_NoSpecialOrder_Desc" : "OrderBoard_NoOrder_Desc");
        UpdateRemainingTime();
    } else {
        items->SetItems(TItems().Add(TItemType::Stuff, order->MaterialList));
        UpdateRewardView();
        UpdateDeliverableSign();
    }
}

void BoardOrderSlot::UpdateAdSlot() {
    // Without an order, Update leaves the slot alone. If the old one stayed, the next change of
    // its cooldown would draw it over the video offer.
    order = nullptr;
    on->SetActive(false);
    off->SetActive(false);
    ad->SetActive(true);
    border->spriteName = "RowBg";
    titleBack->color = Color::Of(0x4FA8E8);
    title->text = StringUtil::GetUIString("OrderBoard_Video");
}

void BoardOrderSlot::Update() {
    if (!order) return;
    // Compares against what is on display. When the wait is over, this fills in the goods and the
    // reward, which UpdateSlot leaves out for a waiting slot.
    if (order->IsCoolingDown() != isWaiting)
        UpdateSlot(order);
    else if (isWaiting)
        UpdateRemainingTime();
    else
        UpdateDeliverableSign();
}

// Shows how many special orders are left or, for other orders, the order's number, from 1.
void BoardOrderSlot::UpdateTitle() {
    if (!order->SpecialOrder) {
        // The special order has slot 1, so the order in slot 2 is titled with number 1.
        title->text = StringUtil::GetUIString("OrderBoard_Number", std::to_string(order->SlotNo - 1));
        return;
    }
    int most = MostSpecialOrders(), left = SpecialInfo()->RemainOrderLimit;
    // An order on show with no allowance left is titled with the full number. With a maximum of 3
    // and none left, it reads 3 of 3, while a waiting slot reads 0 of 3.
    if (!isWaiting && left < 1) left = most;
    title->text = StringUtil::GetUIString("OrderBoard_Special", std::to_string(left), std::to_string(most));
}

void BoardOrderSlot::UpdateRemainingTime() {
    timeLeft->text = StringUtil::GetFullTimeSpanString(order->CoolEndAt - ServerClock->Now());
    // The price for a special order depends on how many extra ones were used, not on the time
    // left. For other orders it is worked out from the end of the wait, so it is refreshed along
    // with the time.
    int price = order->SpecialOrder ? GetSpecialOrderCrystals()
                                    : DataHelper::CalcCrystalOnSkipBoardOrderWaiting(order->CoolEndAt);
    rightNow->Set(TItem::Crystals(price));
}

int32_t BoardOrderSlot::GetSpecialOrderCrystals() const {
    int32_t price = 0;
    for (auto& cost : BlueprintStorage::GetBoardCostList()) {
        // The price is set before the test, so if no row matches, the last row's price stays. With
        // rows numbered 1 to 3, one extra order used gives the price of row 2, and five used give
        // that of row 3. An empty list gives 0.
        price = cost->PriceCrystal;
        if (cost->Num == SpecialInfo()->ExtraOrderCount + 1) break;
    }
    return price;
}

void BoardOrderSlot::UpdateRewardView() {
    auto reward = order->Reward();
    coin->Set(TItem::Coins(reward.coin));
    exp->Set({TItemType::Exp, 0, reward.exp});
}

void BoardOrderSlot::UpdateDeliverableSign() {
    bool isReady = order->CanDeliver(*DataManager::Instance().MyAvatar) && !order->IsLocked();
    glow->SetActive(isReady);
    deliverIcon->SetActive(isReady);
    // The button doesn't depend on the goods: it can be tapped while some are missing, and the
    // screen deals with that. Only the glow and the icon tell whether the order can be delivered.
    deliver->enableButton = BoardOrderData::Mine()->IsIdle();
    // A waiting reward takes over the button in each slot that shows an order, whichever order
    // earned it.
    const bool collects = bool(BoardOrderData::Mine()->GetCollectableOrder());
    deliverLabel->text = StringUtil::GetUIString(collects ? "OrderBoard_Collect" : "OrderBoard_Deliver");
    const int32_t next = collects ? BoardOrderData::DeliveredSlot : order->SlotNo;
    // The button can change its meaning under the player's finger. If slot 3 offers delivery and a
    // reward arrives, the number changes from 3 to DeliveredSlot, and a tap meant for the delivery
    // must not collect instead. The old number has to be compared before it is overwritten below.
    ButtonSubject::IgnoreTapsIfChanged(handledSlotNo, next, {deliver->object});
    handledSlotNo = next;
}

// ---- the buttons

Ptr<BoardOrderWidget> BoardOrderSlot::Screen() const { return object->GetInParents<BoardOrderWidget>(); }

void BoardOrderSlot::OnClickDeliver() { Screen()->OnClickDeliver(order); }
void BoardOrderSlot::OnClickSkipWait() { Screen()->OnClickSkipWait(order); }
void BoardOrderSlot::OnClickTrash() { Screen()->OnClickTrash(order); }
void BoardOrderSlot::OnClickPlayAd() { Screen()->OnClickPlayAd(); }
void BoardOrderSlot::OnClickGiveUpAd() { Screen()->OnClickGiveUpAd(); }
