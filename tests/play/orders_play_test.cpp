// The order board, time orders and Willow's orders.
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/factory.h"
#include "protocol/list_search.h"
#include "protocol/order.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/orders/board_order_data.h"
#include "ui/framework/items/t_item.h"
#include "world/deliveries/order_board.h"

AUDIT(BoardOrders) {
    auto board = BoardOrderData::Mine();
    for (auto& order : board->Orders)
        audit.Client("board order", order->SlotNo, order->State, order->CoolEndAt.ticks, order->MaterialList.size(),
            order->SpecialOrder, order->MaterialList.empty() ? 0 : order->MaterialList[0]->ItemRef);
    for (auto& order : Rules::Me().BoardOrderItemList)
        audit.Service("board order", order->SlotNo, order->State, order->CoolEndAt.ticks, order->MaterialList.size(),
            order->SpecialOrder, order->MaterialList.empty() ? 0 : order->MaterialList[0]->ItemRef);
    for (auto& order : board->Orders) audit.Unlocked("a board order", order);
}

namespace {
class OrdersPlay : public PlayTest {
protected:
    static constexpr int Wheat = 20101, Bread = 20120, BoardLevel = 4, CoinsForWheat = 3;

    static Ref<BoardOrderData> Board() { return BoardOrderData::Mine(); }
    static Spot TheBoard() { return Thing(IdentifierType::OrderBoard); }
    static Spot TheBalloon() { return Thing(IdentifierType::HotAirBallon); }
    static Spot InSlot(int slot, const std::string& name) {
        return ("Board Order Widget/" + std::to_string(slot) + "/" + name).c_str();
    }

    // Arranged before the player comes: what the second slot asks for.
    static void AskFor(int goods, int count) {
        auto order = Rules::Find(Rules::Me().BoardOrderItemList, &Orvo::BoardOrderItem::SlotNo, 2);
        if (!order) order = Rules::Add(Rules::Me().BoardOrderItemList, Rules::Make<Orvo::BoardOrderItem>(2));
        order->MaterialList = {Rules::Make<Orvo::MaterialItem>(goods, count)};
    }
    void AwaitBalloon() {
        WaitUntil("the balloon is back", [] { return !OrderBoard::OfTown()->IsFlying(); });
    }
};
}

TEST_F(OrdersPlay, ABalloonTakesTheGoodsAndBringsThePay) {
    StartAtLevel(BoardLevel, [] {
        Rules::Gain(Wheat, 20);
        AskFor(Wheat, 5);
    });
    const int wheat = Mine().GetStuffCount(Wheat), coins = Mine().Money->Coin();
    Choose(TheBoard());
    Moment("orders");
    Tap(InSlot(2, "Deliver"));
    WaitFor(UIState::Normal);
    EXPECT_EQ(Mine().GetStuffCount(Wheat), wheat - 5);
    Play(2);
    Moment("the balloon leaves");
    Choose(TheBoard());
    Moment("nothing else can leave now");
    Tap("Board Order Widget/Close");
    AwaitBalloon();
    EXPECT_EQ(Mine().Money->Coin(), coins);
    Moment("the pay waits");

    service->Fail("BoardOrderItemCollectReq", Fault::Parse("late:1"));
    Tap(TheBalloon());
    Tap(TheBoard()); // before the answer: only the screen opens
    WaitUntilCalm();
    EXPECT_EQ(Mine().Money->Coin(), coins + 5 * CoinsForWheat);
    LeaveScreens();
    Moment("the pay was taken");
}

TEST_F(OrdersPlay, ThePayWaitsForWhoeverWasAwayDuringTheFlight) {
    StartAtLevel(BoardLevel, [] {
        Rules::Gain(Wheat, 20);
        AskFor(Wheat, 5);
    });
    const int coins = Mine().Money->Coin();
    Choose(TheBoard());
    Tap(InSlot(2, "Deliver"));
    WaitFor(UIState::Normal);
    Visit(Rules::Neighbours[0]);
    EXPECT_FALSE(OrderBoard::OfTown()->IsFlying()) << "in his town";
    Moment("a neighbour's board");
    Visit(player);
    EXPECT_TRUE(Board()->GetCollectableOrder());
    LogInAgain();
    Choose(TheBoard());
    EXPECT_EQ(Mine().Money->Coin(), coins + 5 * CoinsForWheat);
}

TEST_F(OrdersPlay, WhatIsLackingIsBoughtAndWhatNobodyWantsIsThrownAway) {
    StartAtLevel(BoardLevel, [] {
        Rules::Earn(Rules::Crystal, 100);
        AskFor(Bread, 3);
    });
    const int crystals = Mine().Money->Crystal();
    Choose(TheBoard());
    Choose(InSlot(3, "Trash"));
    Moment("one slot rests");
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap(InSlot(3, "RightNow"));
    WaitUntilCalm();
    EXPECT_LT(Mine().Money->Crystal(), crystals);
    EXPECT_FALSE(Board()->FindOrder(3)->IsCooling());

    Choose(InSlot(1, "Trash"));
    See("Throw this special order away?");
    Choose(Labelled("No"));
    EXPECT_FALSE(Board()->FindOrder(1)->IsCooling());

    Choose(InSlot(2, "Deliver"));
    Moment("what is lacking");
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap("CrystalPayment Widget/Buttons/Count");
    WaitFor(UIState::Normal);
    EXPECT_TRUE(Board()->GetDeliveredOrder());
    AwaitBalloon();
    Choose(TheBalloon());
}

TEST_F(OrdersPlay, ARefusedDeliveryChangesNothing) {
    StartAtLevel(BoardLevel, [] {
        Rules::Gain(Wheat, 20);
        AskFor(Wheat, 5);
    });
    const int wheat = Mine().GetStuffCount(Wheat);
    Choose(TheBoard());
    service->Fail("BoardOrderItemSupplyReq", Fault::Parse("UnderflowMaterial"));
    Choose(InSlot(2, "Deliver"));
    LeaveScreens();
    EXPECT_TRUE(Board()->IsIdle() && !Board()->GetDeliveredOrder());
    EXPECT_EQ(Mine().GetStuffCount(Wheat), wheat);
    EXPECT_TRUE(Board()->FindOrder(2)->CanDeliver(Mine()));
}
