/*
 * Registers three samples of the order board: a usual mix of orders, a delivered order whose
 * reward waits, and a board with the video slot. Each fills the player's board data with made-up
 * orders and then opens the screen, which reads the orders as it lays itself out. The helpers are
 * shared, and the orders are added to what the board already holds.
 */
#include "core/game/server_clock.h"
#include "features/orders/board/board_order_slot.h"
#include "features/orders/board/board_order_widget.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/order.h"
#include "state/data_manager.h"
#include "state/orders/board_order_data.h"
#include "state/town/dweller_data.h"
#include "state/town/town_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace {
using SampleThings::GoodsOf;

void HangSampleOrder(int32_t slot, const TItems& goods, TimeSpan wait = {}) {
    auto order = New<Orvo::BoardOrderItem>();
    order->SlotNo = slot;
    order->SpecialOrder = slot == 1;
    // Without a wait, the time ended a second ago, so the order is shown at once. With a wait of 4
    // minutes, the slot starts at 3:59.
    order->CoolEndAt = ServerClock->Now() + wait - Seconds(1);
    order->MaterialList = New<List<Ref<Orvo::MaterialItem>>>();
    for (auto& item : goods) {
        auto material = New<Orvo::MaterialItem>();
        material->ItemRef = item.itemRef;
        material->Count = int16_t(item.count);
        order->MaterialList.push_back(material);
    }
    BoardOrderData::Mine()->Orders.push_back(New<BoardOrderItemData>(order));
}

void FillSampleBoard() {
    using enum SampleThings::Goods;
    // These amounts cover the orders 1 and 2: 12 and 8 of 30 wheat, and 4 of 4 bread. Order 3
    // lacks eggs, with 1 of 3, and order 4 is still waiting.
    SampleThings::SetOwnedCount(GoodsOf(Wheat, 30));
    SampleThings::SetOwnedCount(GoodsOf(Bread, 4));
    SampleThings::SetOwnedCount(GoodsOf(Egg, 1));
    HangSampleOrder(1, {GoodsOf(Wheat, 12), GoodsOf(Bread, 4)});
    HangSampleOrder(2, {GoodsOf(Wheat, 8)});
    HangSampleOrder(3, {GoodsOf(Wheat, 4), GoodsOf(Bread, 2), GoodsOf(Egg, 3), GoodsOf(Cake, 10)});
    HangSampleOrder(4, {GoodsOf(Egg, 3)}, Minutes(4));
    HangSampleOrder(5, {GoodsOf(Carrot, 12), GoodsOf(Corn, 9), GoodsOf(Milk, 2)});
    HangSampleOrder(6, {GoodsOf(Strawberry, 7)});
}

void OpenBoard() { UIManager::Instance().ChangeToGUIView<BoardOrderWidget>(GUIViewOption::Default); }
}

SAMPLE("Board Order Widget") {
    FillSampleBoard();
    OpenBoard();
}

SAMPLE("Board Order Widget: the reward waits, and no special order is left") {
    auto info = BoardOrderData::Mine()->SpecialOrderInfo = New<Orvo::AvatarSpecialBoardOrder>();
    // One extra order has been used, so the price shown for skipping the wait is that of the
    // second.
    info->ExtraOrderCount = 1;
    // This must lie in the future, or the slot ignores the whole record and shows a full
    // allowance.
    info->WillResetAt = ServerClock->Now() + Hours(9);
    HangSampleOrder(1, {GoodsOf(SampleThings::Egg, 3)}, Hours(9));
    HangSampleOrder(2, {GoodsOf(SampleThings::Wheat, 3)});
    HangSampleOrder(BoardOrderData::DeliveredSlot, {GoodsOf(SampleThings::Egg, 3)});
    // Applies to the order hung just before, which is the last in the list. It isn't shown as a
    // slot, but turns the deliver buttons into collect buttons.
    BoardOrderData::Mine()->Orders.back()->State = Orvo::BoardOrderItemState::WaitForCollectReward;
    OpenBoard();
}

SAMPLE("Board Order Widget: a video") {
    FillSampleBoard();
    OpenBoard();
    // Samples have no reward videos, so the screen wouldn't offer the slot by itself. It has to be
    // open before it can be asked to.
    WidgetManager::Instance().Get<BoardOrderWidget>()->ShowAdvertSlot();
}
