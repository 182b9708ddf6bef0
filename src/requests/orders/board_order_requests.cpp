/*
 * Sends the requests about the orders on the player's board, each identified by its slot number
 * alone. Supplying an order marks it in BoardOrderData as being delivered before the request
 * leaves, and a failure takes the mark back. After a success the changes are applied first, and
 * only then does the town's board start the delivery. Collecting the reward is the one request
 * that locks and unlocks the order itself.
 */
#include "requests/orders/board_order_requests.h"
#include "features/orders/board/board_order_widget.h"
#include "platform/eventlog/order_events.h"
#include "protocol/order.h"
#include "requests/request_helper.h"
#include "state/orders/board_order_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/deliveries/order_board.h"

namespace NetworkHelper {
using namespace Orvo;

template<class Req> static Ref<Req> NewOrderRequest(const BoardOrderItemData& order) {
    auto req = New<Req>();
    req->SlotNo = order.SlotNo;
    return req;
}

void SendBoardOrderOpen() { SendForChanges(New<BoardOrderOpenReq>(), &BoardOrderOpenAck::BoardOrderChangeList); }

Ref<NetMessageContext> SendBoardOrderRefuse(Ref<BoardOrderItemData> order) {
    auto req = NewOrderRequest<BoardOrderItemRefuseReq>(*order);
    return SendForChanges(req, &BoardOrderItemRefuseAck::BoardOrderChangeList);
}

static void LetBalloonFly() {
    // The town's board may not exist at this moment, in which case only the screen is handled. The
    // state changes only while the order screen is active, so that another screen, opened in the
    // meantime, stays open.
    if (auto board = OrderBoard::OfTown()) board->SetOrderSupplied();
    if (WidgetManager::Instance().IsActive(BoardOrderWidget::Id)) UIManager::Instance().ChangeToBasicState();
}

Ref<NetMessageContext> SendBoardOrderSupply(Ref<BoardOrderItemData> order) {
    auto board = BoardOrderData::Mine();
    // Set before sending, so the board already counts as busy while the server's answer is
    // awaited.
    board->DeliveringOrder = order;
    // Registered for failure only. After a success the order remains marked here, because the
    // delivery is just beginning.
    Action<> release = [board] { board->DeliveringOrder = nullptr; };
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->SiloChangeList, ack->BarnChangeList);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->TermQuestChangeList);
        jobs.ApplyChanges(ack->BingoChangeList, ack->BoardOrderChangeList, ack->AchievementChangeList,
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->GuildRaceOrderChangeList,
            ack->WorldActionEventChangeList);
        Push(Action<>(LetBalloonFly));
        jobs.Log(Analytics::OnBoardOrderItemSupply, order->SlotNo, order->MaterialList);
    };
    return Send<BoardOrderItemSupplyAck>(NewOrderRequest<BoardOrderItemSupplyReq>(*order), onSuccess)
        .Ignore(BoardOrderResult::UnderflowCrystal)
        ->OnFailure(release);
}

Ref<NetMessageContext> SendBoardOrderSkipCoolTime(Ref<BoardOrderItemData> order) {
    auto onSuccess = [=](auto ack, auto& jobs) {
        // The money is applied as an ordinary change, without a flight of assets.
        jobs.ApplyChanges(ack->MoneyChangeList, ack->BoardOrderChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnBoardOrderItemSkipCoolTime, order->SlotNo, ack->MoneyChangeList);
    };
    auto req = NewOrderRequest<BoardOrderItemSkipCoolTimeReq>(*order);
    return Send<BoardOrderItemSkipCoolTimeAck>(req, onSuccess);
}

void SendBoardOrderRewardCollect(Ref<BoardOrderItemData> order, Vec3 position) {
    // Returns no context on which a caller could call Unlock, so the lock is taken here and
    // released through the context below. A second call during the request ends at this line,
    // which prevents a double collection.
    if (!order->TryLock()) return;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->BoardOrderChangeList);
        jobs.AcquireAssets(FromField(position), ack->LevelChangeList, ack->MoneyChangeList);
        Push(Action<>([] {
            if (auto board = OrderBoard::OfTown()) board->SetOrderDelivered();
        }));
        jobs.Log(Analytics::OnBoardOrderItemCollect, order->SlotNo);
    };
    auto req = NewOrderRequest<BoardOrderItemCollectReq>(*order);
    Send<BoardOrderItemCollectAck>(req, onSuccess)->Unlock(order);
}
}
