/*
 * Applies changes to the player's own order board, in list order. Adds, updates, states and
 * special order limits edit the BoardOrderData in place, so BoardOrderData::Mine() must already
 * exist. After the list, `UpdatedAt` notifies its listeners and the open screen is updated from
 * the finished data.
 */
#include "jobs/orders/board_order_jobs.h"
#include "core/jobs/change_job.h"
#include "engine/time/local_clock.h"
#include "features/orders/board/board_order_widget.h"
#include "protocol/lookup.h"
#include "protocol/order.h"
#include "state/orders/board_order_data.h"
#include "ui/framework/widget_manager.h"
#include <algorithm>

namespace Jobs {
using namespace Orvo;

// Keeps the board sorted by slot: with slots 1 and 3 present, adding slot 2 gives 1, 2, 3. The
// sort is stable, so orders that share a slot stay in the order in which they were added.
static void AddOrders(BoardOrderData& board, List<Ref<BoardOrderItem>> orders) {
    for (auto& order : OrEmpty(orders)) board.Orders.push_back(New<BoardOrderItemData>(order));
    std::ranges::stable_sort(board.Orders, {}, [](auto& order) { return order->SlotNo; });
}

static void RemoveOrdersOf(BoardOrderData& board, int32_t slotNo) {
    std::erase_if(board.Orders, [=](auto& order) { return order->SlotNo == slotNo; });
}

static void SetState(BoardOrderData& board, const BoardOrderChangeItemState& change) {
    auto order = board.FindOrder(change.SlotNo);
    if (!order) return;
    order->State = change.State;
    order->CoolEndAt = change.CoolEndAt;
}

static void SetSpecialInfo(BoardOrderData& board, const BoardOrderChangeSpecialInfo& change) {
    auto& info = board.SpecialOrderInfo;
    if (!info) info = New<AvatarSpecialBoardOrder>();
    info->RemainOrderLimit = change.RemainOrderLimit;
    info->ExtraOrderCount = change.ExtraOrderCount;
    info->WillResetAt = change.WillResetAt;
}

Routine ApplyBoardOrderChanges(List<Ref<BoardOrderChangeBase>> changes) {
    auto& board = *BoardOrderData::Mine();
    for (auto& change : changes)
        if (auto add = change->BoardOrderChangeItemAdd)
            AddOrders(board, add->BoardOrderItemList);
        else if (auto update = change->BoardOrderChangeItemUpdate) {
            // The old orders go first, because AddOrders doesn't look for duplicates: without
            // this, an update of slot 2 would leave two orders there.
            for (auto& order : OrEmpty(update->BoardOrderItemList)) RemoveOrdersOf(board, order->SlotNo);
            AddOrders(board, update->BoardOrderItemList);
        } else if (auto state = change->BoardOrderChangeItemState)
            SetState(board, *state);
        else if (auto info = change->BoardOrderChangeSpecialInfo)
            SetSpecialInfo(board, *info);
    board.UpdatedAt.SetAndNotify(LocalClock::Now());
    WidgetManager::Instance().TryWith<BoardOrderWidget>([](auto screen) { screen->UpdateView(); });
    co_return;
}
CHANGE_JOB(BoardOrderChangeBase, ApplyBoardOrderChanges)
}
