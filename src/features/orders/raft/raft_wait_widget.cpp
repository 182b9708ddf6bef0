/*
 * Shows the countdown to the next raft and the total goods that it will take, and sells an early
 * arrival for crystals. OnUpdateView fills in what stays the same for one raft, while
 * OnUpdateState follows the clock and the raft's state. Once the raft is open, OnUpdateState
 * replaces this screen with the RaftWidget.
 */
#include "features/orders/raft/raft_wait_widget.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "features/orders/raft/raft_widget.h"
#include "net/net_message_context.h"
#include "protocol/boat.h"
#include "requests/orders/raft_requests.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "state/tables/skip_prices.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(RaftWaitWidget, PopupBaseType1, (), (OnClickSkip))

void RaftWaitWidget::OnSetupView() {
    // Follows the lock of whichever raft is current, so a new raft needs no new binding.
    waitPanel->Bind(DataManager::Instance().Raft.AsStream().Switch(
        [](Ref<RaftData> raft) { return raft ? raft->Lock.AsStream() : Value<bool>().AsStream(); }));
}

void RaftWaitWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    shown = DataManager::Instance().Raft;
    // Sorts a copy, which leaves the raft's own column order alone.
    std::vector<Ref<Orvo::RaftColumn>> columns(shown->Columns.begin(), shown->Columns.end());
    std::ranges::sort(columns, {}, [](auto& column) { return column->ColumnNo; });
    TItems items;
    for (auto& column : columns) {
        const auto boxes = // 0 while the whole column is locked
            std::ranges::count_if(shown->Boxes, [&](auto& box) { return shown->ColumnOf(*box) == column; });
        // ItemCount is for one box: 4 per box and 3 boxes make 12.
        items.Add({TItemType::Stuff, column->ItemRef, column->ItemCount * int(boxes)});
    }
    goods->SetItems(items);
    time->StartTimer(shown->WillOpenAt);
}

void RaftWaitWidget::OnUpdateState() {
    PopupBaseType1::OnUpdateState();
    auto raft = DataManager::Instance().Raft.Get();
    if (raft->IsOpen()) return UIManager::Instance().ChangeToGUIView<RaftWidget>(GUIViewOption::Default);
    if (raft != shown) ForceUpdateView(); // the screen was still showing the previous raft
    const bool waits = raft->State == Orvo::RaftState::Waiting && ServerClock->Now() < raft->WillOpenAt;
    skip->object->SetActive(waits);
    if (waits) skip->Set(TItem::Crystals(DataHelper::CalcCrystalOnSkipProductionTime(raft->WillOpenAt)));
}

void RaftWaitWidget::OnClickSkip() {
    auto raft = DataManager::Instance().Raft.Get();
    // TryLock comes last, so that a click turned down by the other checks doesn't leave the raft
    // locked.
    if (!IsExpanded() || raft->WillOpenAt <= ServerClock->Now() || !raft->TryLock()) return;
    // The price depends on the time left, so it is calculated again at the click.
    const int price = DataHelper::CalcCrystalOnSkipProductionTime(raft->WillOpenAt);
    NetworkHelper::SendRaftOpenNow(price)->Unlock(raft)->OnUnderflowCrystal([] { Screens::ShowDiamondShopWidget(); });
}
