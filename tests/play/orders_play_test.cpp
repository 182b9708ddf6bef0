// The order board, time orders and Willow's orders.
#include "app/startup/game_flow.h"
#include "engine/render/camera.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "jobs/session/login_contexts.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/list_search.h"
#include "protocol/order.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/orders/board_order_data.h"
#include "state/town/town_data.h"
#include "ui/framework/items/t_item.h"
#include "ui/states/input/input_manager.h"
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

template<class Order> static int64_t FilledBoxes(const Order& order) {
    return std::ranges::count_if(OrEmpty(order.BoxList), [](auto& box) { return int(box->BoxState) == 1; });
}

AUDIT(OrdersInBoxes) {
    auto& quests = QuestManager::Instance();
    if (auto data = quests.TimeOrderData) {
        auto& order = *data->TimeOrder;
        audit.Client("time order", order.TimeOrderRef, order.TimeOrderState, order.ExpireAt.ticks, FilledBoxes(order),
            order.RemainSwitchCount, order.RemainExtendCount, data->IsLocked());
    }
    if (auto order = Rules::Me().TimeOrder)
        audit.Service("time order", order->TimeOrderRef, order->TimeOrderState, order->ExpireAt.ticks,
            FilledBoxes(*order), order->RemainSwitchCount, order->RemainExtendCount, /*isLock=*/false);
    if (auto data = quests.WillowOrderData) {
        auto& order = *data->WillowOrder;
        audit.Client("Willow's order", order.WillowOrderRef, order.WillowOrderState, order.ExpireAt.ticks,
            FilledBoxes(order), order.RemainExtendCount, data->IsLocked());
    }
    if (auto order = Rules::Me().WillowOrder)
        audit.Service("Willow's order", order->WillowOrderRef, order->WillowOrderState, order->ExpireAt.ticks,
            FilledBoxes(*order), order->RemainExtendCount, /*isLock=*/false);
}

namespace {
class OrdersPlay : public PlayTest {
protected:
    static constexpr int Wheat = 20101, Corn = 20102, BoardLevel = 4, CoinsForWheat = 3;

    static Ref<BoardOrderData> Board() { return BoardOrderData::Mine(); }
    static Spot TheBoard() { return Thing(IdentifierType::OrderBoard); }
    static Spot TheBalloon() { return Thing(IdentifierType::HotAirBallon); }
    static Spot InSlot(int slot, const std::string& name) {
        return ("Board Order Widget/" + std::to_string(slot) + "/" + name).c_str();
    }

    // Sets what the board's second slot asks for. Call it on the service, before the player arrives.
    static void AskFor(int goods, int count) {
        auto order = Rules::Find(Rules::Me().BoardOrderItemList, &Orvo::BoardOrderItem::SlotNo, 2);
        if (!order) order = Rules::Add(Rules::Me().BoardOrderItemList, Rules::Make<Orvo::BoardOrderItem>(2));
        order->MaterialList = {Rules::Make<Orvo::MaterialItem>(goods, count)};
    }
    static void HoldAllGoods() {
        for (auto [id, row] : Table<Blueprint::Stuff>())
            if (row->TimeOrder) Rules::GainEvenIfFull(id, 60);
    }
    static int Owned(TItem thing) { return TItem{thing.type, thing.itemRef}.Owned(); }
    void FillBoxes(const std::string& screen, int from, int to) {
        for (int box = from; box <= to; ++box) {
            Tap((screen + "/Grid/" + std::to_string(box)).c_str());
            Choose((screen + "/Tooltip/Supply").c_str());
        }
    }
    void AwaitBalloon() {
        WaitUntil("the balloon is back", [] { return !OrderBoard::OfTown()->IsFlying(); });
    }
};
}

TEST_F(OrdersPlay, TheBoardOpensWithItsLevel) {
    constexpr int almostALevel = 34;
    Start(
        [] { Rules::Me().AvatarLevel = Rules::Make<Orvo::AvatarLevel>(almostALevel, BoardLevel - 1, BoardLevel - 1); });
    Tap(TheBoard());
    See("Opens at level 4");
    Moment("behind its curtain");
    WaitUntilCalm();
    const Spot plot = InstanceID{IdentifierType::Farm, 1};
    Tap(plot);
    Press(ActionButtonID::FarmHarvest);
    MoveTo(plot);
    Release();
    Tap("Level Up Widget/Ok");
    WaitUntilCalm();
    EXPECT_EQ(Board()->Orders.size(), 4u);
    EXPECT_TRUE(Board()->GetDeliverableOrder(Data().MyAvatar)) << "the first one asks for what a newcomer has";
    Choose(TheBoard());
    Moment("the first orders");
    LeaveScreens();
}

TEST_F(OrdersPlay, ABalloonTakesTheGoodsAndBringsThePay) {
    StartAtLevel(BoardLevel, [] {
        Rules::Gain(Wheat, 20);
        AskFor(Wheat, 5);
    });
    const int wheat = Mine().GetStuffCount(Wheat), coins = Mine().Money->Coin();
    Tap(TheBoard());
    See("Orders");
    EXPECT_FALSE(Shows("The balloon is on its way"));
    WaitUntilCalm();
    Moment("orders");
    Tap(InSlot(2, "Deliver"));
    WaitFor(UIState::Normal);
    EXPECT_EQ(Mine().GetStuffCount(Wheat), wheat - 5);
    Play(2);
    Moment("the balloon leaves");
    Choose(TheBoard());
    Moment("nothing else can leave now");
    AwaitBalloon();
    See("The balloon is back with your pay.");
    Moment("each card collects it");
    Choose("Board Order Widget/Close");
    EXPECT_EQ(Mine().Money->Coin(), coins);
    Moment("the pay waits");
    StandAt({-33, -3});
    Vec3 basket = TheBalloon().Object()->Find("DRT/Flight/Air/Basket")->WorldPosition() + Vec3{0, 0.6f, 0};
    Vec3 seen = Camera::Main()->WorldToScreen(basket);
    Ray sight = Camera::Main()->ScreenToRay({seen.x, seen.y, 0});
    EXPECT_EQ(InputManager::Instance().GetRaycastHitObject(sight), TheBalloon().Object()) << "no padlock covers it";

    service->Fail("BoardOrderItemCollectReq", Fault::Parse("late:1"));
    Tap(TheBalloon());
    Tap(TheBoard()); // before the response: only the screen opens
    WaitUntilCalm();
    EXPECT_EQ(Mine().Money->Coin(), coins + 5 * CoinsForWheat);
    LeaveScreens();
    Moment("the pay was taken");
}

TEST_F(OrdersPlay, ASecondTapOnCollectDeliversNothing) {
    StartAtLevel(BoardLevel, [] {
        HoldAllGoods();
        AskFor(Wheat, 5);
    });
    const int coins = Mine().Money->Coin();
    Choose(TheBoard());
    Tap(InSlot(2, "Deliver"));
    WaitFor(UIState::Normal);
    Play(2);
    Choose(TheBoard());
    AwaitBalloon();
    See("The balloon is back with your pay.");
    Tap(InSlot(3, "Deliver"), /*times=*/2);
    Play(1);
    EXPECT_EQ(Mine().Money->Coin(), coins + 5 * CoinsForWheat);
    EXPECT_FALSE(Board()->GetDeliveredOrder()) << "the second tap has delivered an order";
    Tap(InSlot(3, "Deliver"));
    WaitFor(UIState::Normal);
    EXPECT_TRUE(Board()->GetDeliveredOrder());
}

TEST_F(OrdersPlay, ThePayWaitsIfThePlayerWasAwayDuringTheFlight) {
    StartAtLevel(BoardLevel, [] {
        Rules::Gain(Wheat, 20);
        AskFor(Wheat, 5);
    });
    const int coins = Mine().Money->Coin();
    Choose(TheBoard());
    Tap(InSlot(2, "Deliver"));
    WaitFor(UIState::Normal);
    Visit(Rules::Neighbours[0]);
    EXPECT_FALSE(OrderBoard::OfTown()->IsFlying()) << "in the neighbour's town";
    Moment("a neighbour's board");
    Visit(player);
    EXPECT_TRUE(Board()->GetCollectableOrder());
    LogInAgain();
    Choose(TheBoard());
    EXPECT_EQ(Mine().Money->Coin(), coins + 5 * CoinsForWheat);
}

TEST_F(OrdersPlay, MissingGoodsAreBoughtAndUnwantedOrdersThrownAway) {
    StartAtLevel(BoardLevel, [] {
        Rules::Earn(Rules::Crystal, 100);
        Rules::Gain(Corn, 4 - Rules::Held(Rules::Stock::Stuff, Corn));
        AskFor(Corn, 6);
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
    Tap("Crop Seed Confirm Widget/Yes");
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
    service->Fail("BoardOrderItemSupplyReq", Fault::Parse("UnderflowMaterial*1"));
    Tap(InSlot(2, "Deliver"));
    See("You don't have enough goods.");
    WaitFor(UIState::Normal);
    EXPECT_TRUE(Board()->IsIdle() && !Board()->GetDeliveredOrder());
    EXPECT_EQ(Mine().GetStuffCount(Wheat), wheat);
    EXPECT_TRUE(Board()->FindOrder(2)->CanDeliver(Mine()));
}

TEST_F(OrdersPlay, ADeliverySurvivesALostConnectionAndAVisitIndoors) {
    StartAtLevel(BoardLevel, [] {
        Rules::Gain(Wheat, 20);
        AskFor(Wheat, 5);
    });
    const int wheat = Mine().GetStuffCount(Wheat), coins = Mine().Money->Coin();
    Choose(TheBoard());
    service->Fail("BoardOrderItemSupplyReq", Fault::Parse("never*1"));
    Tap(InSlot(2, "Deliver"));
    Play(0.5f);
    service->LoseConnections();
    Play(2); // until a message appears
    ComeBack();
    EXPECT_TRUE(Board()->IsIdle());
    const bool hasLeft = Mine().GetStuffCount(Wheat) < wheat; // the service may have done it before
    EXPECT_EQ(hasLeft, bool(Board()->GetDeliveredOrder()));
    if (!hasLeft) {
        Choose(TheBoard());
        Tap(InSlot(2, "Deliver"));
        WaitFor(UIState::Normal);
    }

    Enter(Thing(IdentifierType::House));
    Skip(Minutes(1));
    Choose(Thing(IdentifierType::Warp));
    AwaitBalloon();
    Choose(TheBalloon());
    EXPECT_EQ(Mine().GetStuffCount(Wheat), wheat - 5);
    EXPECT_EQ(Mine().Money->Coin(), coins + 5 * CoinsForWheat);
}

// ---- orders in boxes

TEST_F(OrdersPlay, AnNpcsOrderIsAcceptedFilledProlongedAndPaid) {
    constexpr int TimeOrderLevel = 19;
    StartAtLevel(TimeOrderLevel, [] {
        HoldAllGoods();
        Rules::Earn(Rules::Coin, 2000);
    });
    auto record = [] { return QuestManager::Instance().TimeOrderData->TimeOrder; };
    WaitUntil("an NPC has an order", [] { return QuestManager::Instance().TimeOrderData; });
    Choose("Quest Widget/TimeOrder");
    Tap(ActionButtonID::TimeTalk);
    Choose("Dialog Widget/1_Next");
    Moment("the offer");
    const int firstRef = record()->TimeOrderRef;
    Choose("Dialog Widget/1_SwitchReward");
    Moment("another reward");
    Choose("TimeOrder Switch Reward Widget/Switch");
    EXPECT_NE(record()->TimeOrderRef, firstRef);
    Moment("it has changed");
    Choose("Dialog Widget/2_Accept");
    Moment("the boxes");

    const int boxes = int(record()->BoxList.size());
    Tap("TimeOrder Supply Widget/Grid/1");
    Moment("a box explained");
    Tap("TimeOrder Supply Widget/Tooltip/Supply", /*times=*/3);
    WaitUntilCalm();
    EXPECT_FALSE(Shows("Give this order up?")) << "that button is below";
    EXPECT_TRUE(boxes == 1 || FilledBoxes(*record()) == 1);
    if (boxes > 1) {
        EXPECT_FALSE(Spot("TimeOrder Supply Widget/Grid/1/Enough").Object()) << "nothing more is asked for";
        Moment("a filled box");
        Skip(Hours(9));
        WaitFor(UIState::Normal);
        Choose("Quest Widget/TimeOrder");
        Moment("out of time");
        Choose("TimeOrder Extend Widget/Extend");
        EXPECT_EQ(FilledBoxes(*record()), 1);
        Choose("Quest Widget/TimeOrder");
        FillBoxes("TimeOrder Supply Widget", 2, boxes);
    }
    LogInAgain(); // before the reward is collected
    Skip(Days(1));
    Choose("Quest Widget/TimeOrder");
    Moment("the reward");
    auto screen = WidgetManager::Instance().GetWidget("Quest Reward Widget");
    Choose("Quest Widget/TimeOrder");
    EXPECT_EQ(WidgetManager::Instance().GetWidget("Quest Reward Widget"), screen) << "it is already open";
    auto rewards = QuestRewards::Of(QuestManager::Instance().TimeOrderData->TimeOrderRef).Items();
    const int before = Owned(rewards.back());
    Choose("Quest Reward Widget/Collect");
    EXPECT_EQ(Owned(rewards.back()), before + 1);
    EXPECT_FALSE(Spot("Quest Widget/TimeOrder").Object());
}

TEST_F(OrdersPlay, APlayerInAnotherAreaIsCalledAndMayDecline) {
    constexpr int otherArea = 2;
    StartGrown([] {
        Rules::MyTown().TownRefList.push_back(otherArea);
        Rules::Me().TimeOrder = nullptr;
    });
    WaitUntil("an NPC has an order", [] { return QuestManager::Instance().TimeOrderData; });
    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(player, otherArea, /*tryVisitHouse=*/false));
    WaitUntil("the player is there", [] { return Data().Town && Data().Town->TownRefID == otherArea; });
    WaitUntilCalm();
    auto order = [] { return QuestManager::Instance().TimeOrderData->TimeOrder; };
    order()->RemainSwitchCount = 0; // as after the last switch
    Choose("Quest Widget/TimeOrder");
    Moment("a call");
    Choose("Dialog Widget/1_Next");
    Tap("Dialog Widget/1_AvandonQuest", /*times=*/3);
    WaitUntilCalm();
    See("Give this order up?");
    EXPECT_NE(order()->TimeOrderState, Orvo::TimeOrderState::Dropped);
    Choose(Labelled("Yes"));
    EXPECT_EQ(order()->TimeOrderState, Orvo::TimeOrderState::Dropped);
    Visit(player);
}

TEST_F(OrdersPlay, WillowsOrdersBringWhatCraftingNeeds) {
    constexpr int WillowTicket = 3201;
    StartGrown([] { HoldAllGoods(); });
    Enter(Thing(IdentifierType::CraftShop));
    auto askWillow = [this] {
        Tap(Thing(IdentifierType::Npc, /*Willow=*/1372));
        Choose(ActionButtonID::WillowOrder);
    };
    askWillow();
    Moment("clothes");
    Choose("WillowOrder Buy Widget/Tab/1/Off");
    Moment("furniture");
    Choose("WillowOrder Buy Widget/Add");
    Moment("her tickets");
    Choose("Multi Shop Widget/Slots/0/Button");
    Choose("Multi Shop Widget/Close");
    service->Fail("WillowOrderBuyReq", Fault::Parse("late:1"));
    const int tickets = Owned({TItemType::Ticket, WillowTicket});
    Tap("WillowOrder Buy Widget/Button");
    Tap("WillowOrder Buy Widget/Button"); // before the response
    WaitUntil("Willow speaks", [] { return Spot("Dialog Widget/2_End").Object(); });
    Moment("her words");
    EXPECT_EQ(Owned({TItemType::Ticket, WillowTicket}), tickets - 1);
    Choose("Dialog Widget/2_End");
    Moment("her boxes");
    Skip(Hours(31));
    WaitFor(UIState::Normal);
    askWillow();
    Choose("WillowOrder Extend Widget/Extend");
    askWillow();
    auto order = QuestManager::Instance().WillowOrderData->WillowOrder;
    int coins = Mine().Money->Coin();
    for (auto& box : order->BoxList) coins += Row<Blueprint::Stuff>(box->ItemRef)->WillowOrderCoin * box->ItemCount;
    FillBoxes("WillowOrder Supply Widget", 1, int(order->BoxList.size()));
    EXPECT_EQ(Mine().Money->Coin(), coins);
    Choose("Quest Reward Widget/Collect");
    EXPECT_EQ(order->WillowOrderState, Orvo::WillowOrderState::Closed);
}
