/*
 * Registers samples that open the order screens with made-up data, so that they can be looked at
 * without playing up to that point. The helpers put orders straight into QuestManager and set the
 * player's stock, and only then does a sample open its screen, which reads that state as it opens.
 * Expiry times are set relative to ServerClock, so an order has the same time left whenever its
 * sample is started.
 */
#include "core/game/server_clock.h"
#include "features/orders/order_extend_widget.h"
#include "features/orders/time/time_order_dialog.h"
#include "features/orders/time/time_order_supply_widget.h"
#include "features/orders/willow/willow_order_buy_widget.h"
#include "features/orders/willow/willow_order_supply_widget.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_widget.h"
#include "protocol/dweller.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace {
constexpr int32_t Wiz = 2001, Willow = 1372;

// A negative `left` makes an order whose time has already run out.
template<class Record> Ref<Record> SampleOrder(TimeSpan left) {
    auto order = New<Record>();
    order->ExpireAt = ServerClock->Now() + left;
    return order;
}

// Fills in nothing but the NPC, for samples that pair an order with its terms by hand instead of
// looking them up.
template<class Row> Ref<Row> SampleTerms(int32_t npc) {
    auto row = New<Row>();
    row->NpcID = npc;
    return row;
}
}

SAMPLE("Quest Widget: orders, and more than it can show") {
    constexpr int32_t FirstQuest = 20000, ZodusBet = 21000, HazelsOrder = 22000;
    constexpr int levelOfCollecting = 18;
    auto& quests = QuestManager::Instance();
    quests.FillMainQuestData(FirstQuest, Orvo::MainQuestState::Opened, /*action=*/1, 0, 0, 0);
    quests.FillSideQuestData(ZodusBet, Orvo::SideQuestState::Add, /*action=*/1, /*value1=*/0);
    quests.FillEventQuestData(HazelsOrder, Orvo::EventQuestState::Add, New<Orvo::NpcOrder>(), /*action=*/1, 0, 0);
    auto box = New<Orvo::TimeOrderBox>();
    box->ItemRef = SampleThings::Egg;
    box->ItemCount = 5;
    // 570 seconds are nine and a half minutes, inside the window from 9 to 10 minutes in
    // OrderSlot::TimeWarningKeyFor. The warning can thus show for the first 30 seconds, unless the
    // Action badge takes its place.
    auto timeOrder = SampleOrder<Orvo::TimeOrder>(Seconds(570));
    timeOrder->BoxList = {box};
    timeOrder->TimeOrderState = Orvo::TimeOrderState::Accepted;
    quests.TimeOrderData = New<TimeOrderData>(timeOrder, SampleTerms<Blueprint::TimeOrder>(Wiz));
    // Ran out a minute ago although its state is still Accepted, which is the case that OrderSlot
    // settles by testing for expiry before it looks at the step.
    auto willowOrder = SampleOrder<Orvo::WillowOrder>(Minutes(-1));
    willowOrder->WillowOrderState = Orvo::WillowOrderState::Accepted;
    quests.WillowOrderData = New<WillowOrderData>(willowOrder, SampleTerms<Blueprint::WillowOrder>(Willow));
    auto me = DataManager::Instance().MyAvatar;
    me->Level = me->FXLevel = levelOfCollecting;
    WidgetManager::Instance().Show("Main HUD Widget");
    WidgetManager::Instance().Show<QuestWidget>();
}

// ---- the screens of the orders

static void HaveSampleTimeOrder(Orvo::TimeOrderState state) {
    using enum SampleThings::Goods;
    auto order = SampleOrder<Orvo::TimeOrder>(Minutes(437));
    order->TimeOrderRef = 5;
    order->TimeOrderState = state;
    // With 2 left, NextStep picks the last row but one of both the extension table and the switch
    // table.
    order->RemainExtendCount = order->RemainSwitchCount = 2;
    order->BoxList = New<List<Ref<Orvo::TimeOrderBox>>>();
    int16_t number = 0;
    // The boxes are numbered from 1 and each asks for three times its number: 3 Bread, 6 Egg, 9
    // Wheat and 12 Cake.
    for (auto goods : {Bread, Egg, Wheat, Cake}) {
        auto box = New<Orvo::TimeOrderBox>();
        box->BoxNo = ++number;
        box->ItemRef = goods;
        box->ItemCount = int16_t(3 * number);
        order->BoxList.push_back(box);
    }
    // The second box, with the eggs, is already filled, so the supply screen shows a finished box
    // beside open ones.
    order->BoxList[1]->BoxState = Orvo::TimeOrderBoxState::Closed;
    // 5 Bread are enough for the 3 that are needed, while 8 Wheat are one short of 9, so both
    // cases appear on one screen.
    SampleThings::SetOwnedCount(SampleThings::GoodsOf(Bread, 5));
    SampleThings::SetOwnedCount(SampleThings::GoodsOf(Wheat, 8));
    SampleThings::SetOwnedCount(TItem::Coins(900));
    QuestManager::Instance().TimeOrderData = TimeOrderData::GetTimeOrderData(order);
}

static void HaveSampleWillowOrder() {
    auto order = SampleOrder<Orvo::WillowOrder>(Minutes(1300));
    order->WillowOrderRef = 2;
    order->WillowOrderState = Orvo::WillowOrderState::Accepted;
    // The last extension, so the extend screen shows the last row of Willow's table.
    order->RemainExtendCount = 1;
    auto box = New<Orvo::WillowOrderBox>();
    box->BoxNo = 1;
    box->ItemRef = SampleThings::Milk;
    box->ItemCount = 12;
    // A single box, which leaves the other slots of the supply screen hidden.
    order->BoxList = {box};
    QuestManager::Instance().WillowOrderData = WillowOrderData::GetWillowOrderData(order);
}

template<class Screen> static void OpenScreen() { UIManager::Instance().ChangeToGUIView<Screen>(GUIViewOption::Quest); }

SAMPLE("TimeOrder Supply Widget") {
    HaveSampleTimeOrder(Orvo::TimeOrderState::Accepted);
    OpenScreen<TimeOrderSupplyWidget>();
}

SAMPLE("TimeOrder Extend Widget") {
    // The order still has 437 minutes left, but the extend screen opens all the same: its
    // ShouldClose asks only whether there is an order.
    HaveSampleTimeOrder(Orvo::TimeOrderState::Accepted);
    OpenScreen<TimeOrderExtendWidget>();
}

SAMPLE("TimeOrder Switch Reward Widget") {
    // The other samples of time order screens use Accepted; this one needs an order that is only
    // Added, which is why the helper takes the state as a parameter.
    HaveSampleTimeOrder(Orvo::TimeOrderState::Added);
    WidgetManager::Instance().Show<TimeOrderSwitchRewardWidget>();
}

SAMPLE("WillowOrder Supply Widget") {
    HaveSampleWillowOrder();
    OpenScreen<WillowOrderSupplyWidget>();
}

SAMPLE("WillowOrder Extend Widget") {
    HaveSampleWillowOrder();
    OpenScreen<WillowOrderExtendWidget>();
}

SAMPLE("WillowOrder Buy Widget") {
    constexpr int32_t WillowTicket = 3201;
    auto me = DataManager::Instance().MyAvatar;
    me->Level = me->FXLevel = 15;
    // Gives the player two tickets. The next sample leaves this step out.
    SampleThings::SetOwnedCount({TItemType::Ticket, WillowTicket, 2});
    UIManager::Instance().ChangeToGUIView<WillowOrderBuyWidget>(GUIViewOption::Default);
}

SAMPLE("WillowOrder Buy Widget: furniture, without a ticket") {
    auto me = DataManager::Instance().MyAvatar;
    me->Level = me->FXLevel = 15;
    // The function receives the shop and picks the tab and the item, where the sample above leaves
    // the shop as it opens.
    UIManager::Instance().ChangeToGUIView<WillowOrderBuyWidget>(GUIViewOption::Default,
        [](auto shop) { shop->UpdateView(WillowOrderBuyWidget::Tab_Furniture, /*selectItemRefId=*/80006); });
}
