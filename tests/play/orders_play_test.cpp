// The order board, time orders and Willow's orders.
#include "app/startup/game_flow.h"
#include "engine/render/camera.h"
#include "features/orders/order_kind.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "features/tutorials/cutscene_manager.h"
#include "jobs/session/login_contexts.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/list_search.h"
#include "protocol/order.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/orders/board_order_data.h"
#include "state/town/town_data.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item.h"
#include "ui/states/input/input_manager.h"
#include "world/deliveries/order_board.h"

// Plays orders from the first tap to the payment and checks that client and service hold the same
// records of them. The two audits list both sides column by column. The plays share a fixture:
// AskFor and HoldAllGoods prepare the service inside the function given to StartAtLevel or
// StartGrown, and the other helpers find things on the screen or act there. A board order leaves
// by its Deliver button, flies with the balloon and is paid when collected, while the other orders
// are filled box by box and end with a reward. Refused, late or lost responses are arranged just
// before the request they concern.
AUDIT(BoardOrders) {
    auto board = BoardOrderData::Mine();
    for (auto& order : board->Orders)
        audit.AddClientValues("board order", order->SlotNo, order->State, order->CoolEndAt.ticks,
            order->MaterialList.size(), order->SpecialOrder,
            order->MaterialList.empty() ? 0 : order->MaterialList[0]->ItemRef);
    for (auto& order : Rules::Me().BoardOrderItemList)
        audit.AddServiceValues("board order", order->SlotNo, order->State, order->CoolEndAt.ticks,
            order->MaterialList.size(), order->SpecialOrder,
            order->MaterialList.empty() ? 0 : order->MaterialList[0]->ItemRef);
    for (auto& order : board->Orders) audit.CheckUnlocked("a board order", order);
}

// A template, because time orders and Willow's orders are different types that both have a
// BoxList. Comparing the state as an int lets one body serve both without naming an enum.
template<class Order> static int64_t FilledBoxes(const Order& order) {
    return std::ranges::count_if(OrEmpty(order.BoxList), [](auto& box) { return int(box->BoxState) == 1; });
}

AUDIT(OrdersInBoxes) {
    auto& quests = QuestManager::Instance();
    // A side without an order adds no row, so an order that only one side knows is left without a
    // partner.
    if (auto data = quests.TimeOrderData) {
        auto& order = *data->TimeOrder;
        audit.AddClientValues("time order", order.TimeOrderRef, order.TimeOrderState, order.ExpireAt.ticks,
            FilledBoxes(order), order.RemainSwitchCount, order.RemainExtendCount, data->IsLocked());
    }
    // The literal false stands where the client adds IsLocked(), so an order that is still locked
    // on the client differs from the service's row.
    if (auto order = Rules::Me().TimeOrder)
        audit.AddServiceValues("time order", order->TimeOrderRef, order->TimeOrderState, order->ExpireAt.ticks,
            FilledBoxes(*order), order->RemainSwitchCount, order->RemainExtendCount, /*isLock=*/false);
    if (auto data = quests.WillowOrderData) {
        auto& order = *data->WillowOrder;
        audit.AddClientValues("Willow's order", order.WillowOrderRef, order.WillowOrderState, order.ExpireAt.ticks,
            FilledBoxes(order), order.RemainExtendCount, data->IsLocked());
    }
    if (auto order = Rules::Me().WillowOrder)
        audit.AddServiceValues("Willow's order", order->WillowOrderRef, order->WillowOrderState, order->ExpireAt.ticks,
            FilledBoxes(*order), order->RemainExtendCount, /*isLock=*/false);
}

namespace {
class OrdersPlay : public PlayTest {
protected:
    static constexpr int Wheat = 20101, Corn = 20102, BoardLevel = 4, CoinsForWheat = 3;

    static Ref<BoardOrderData> Board() { return BoardOrderData::Mine(); }
    static Spot TheBoard() { return Thing(IdentifierType::OrderBoard); }
    static Spot TheBalloon() { return Thing(IdentifierType::HotAirBallon); }
    // Uses the slot's number as it is, without counting from zero: InSlot(2, "Deliver") belongs to
    // the order that AskFor changes.
    static Spot InSlot(int slot, const std::string& name) {
        return ("Board Order Widget/" + std::to_string(slot) + "/" + name).c_str();
    }

    // Sets what the board's second slot asks for. Call this on the service, before the player arrives.
    static void AskFor(int goods, int count) {
        // The slot is made if the player has none yet. The whole list is replaced, so the order
        // asks for one kind only and its pay can be foretold: 5 wheat at 3 coins are 15.
        auto order = Rules::Find(Rules::Me().BoardOrderItemList, &Orvo::BoardOrderItem::SlotNo, 2);
        if (!order) order = Rules::Add(Rules::Me().BoardOrderItemList, Rules::Make<Orvo::BoardOrderItem>(2));
        order->MaterialList = {Rules::Make<Orvo::MaterialItem>(goods, count)};
    }
    // Gives 60 of each kind whose row has TimeOrder set, so that the plays can fill orders without
    // buying goods first.
    static void HoldAllGoods() {
        for (auto [id, row] : Table<Blueprint::Stuff>())
            if (row->TimeOrder) Rules::GainEvenIfFull(id, 60);
    }
    // Builds a new TItem from type and reference alone, so nothing else that the given one
    // carries, such as a reward's amount, reaches the count.
    static int Owned(TItem thing) { return TItem{thing.type, thing.itemRef}.OwnedCount(); }
    // Both ends are included: from 2 to 3 fills two boxes, and from 2 to 1 none. The screen has
    // one tooltip for all its boxes, so a box must be tapped before Supply can mean that box.
    void FillBoxes(const std::string& screen, int from, int to) {
        for (int box = from; box <= to; ++box) {
            Tap((screen + "/Grid/" + std::to_string(box)).c_str());
            Choose((screen + "/Tooltip/Supply").c_str());
        }
    }
    // Returns at once if no balloon is flying, so it proves something only after a delivery has
    // left.
    void AwaitBalloon() {
        WaitUntil("the balloon is back", [] { return !OrderBoard::OfTown()->IsBalloonFlying(); });
    }
};
}

TEST_F(OrdersPlay, TheBoardOpensWithItsLevel) {
    // Close enough to level 4 that the single harvest below reaches it. The play can then see the
    // board closed and, without a new login, open.
    constexpr int almostALevel = 34;
    Start(
        [] { Rules::Me().AvatarLevel = Rules::Make<Orvo::AvatarLevel>(almostALevel, BoardLevel - 1, BoardLevel - 1); });
    Tap(TheBoard());
    WaitForText("Opens at level 4");
    CheckScreen("behind its curtain");
    WaitUntilCalm();
    const Spot plot = InstanceID{IdentifierType::Farm, 1};
    Tap(plot);
    // Harvesting is one gesture: the finger goes down on the button, moves over the plot and is
    // lifted there. The tap before it brings up the button.
    Press(ActionButtonID::FarmHarvest);
    MoveFingerTo(plot);
    Release();
    Tap("Level Up Widget/Ok");
    WaitUntilCalm();
    EXPECT_EQ(Board()->Orders.size(), 4u);
    EXPECT_TRUE(Board()->GetDeliverableOrder(Data().MyAvatar)) << "the first one asks for what a newcomer has";
    Choose(TheBoard());
    CheckScreen("the first orders");
    LeaveScreens();
}

TEST_F(OrdersPlay, ABalloonTakesTheGoodsAndBringsThePayment) {
    StartAtLevel(BoardLevel, [] {
        Rules::Gain(Wheat, 20);
        AskFor(Wheat, 5);
        Rules::Town().FlowerSlotList.clear(); // a flower could grow before the balloon
    });
    const int wheat = MyAvatar().GetStuffCount(Wheat), coins = MyAvatar().Money->Coin();
    Tap(TheBoard());
    WaitForText("Orders");
    EXPECT_FALSE(IsTextShown("The balloon is on its way"));
    WaitUntilCalm();
    CheckScreen("orders");
    Tap(InSlot(2, "Deliver"));
    // Delivering closes the screen by itself. The goods are gone from here on, but the coins stay
    // as they were until somebody collects them.
    WaitFor(UIState::Normal);
    EXPECT_EQ(MyAvatar().GetStuffCount(Wheat), wheat - 5);
    Play(2);
    CheckScreen("the balloon leaves");
    Choose(TheBoard());
    CheckScreen("nothing else can leave now");
    AwaitBalloon();
    WaitForText("The balloon is back with your pay.");
    CheckScreen("each card collects it");
    Choose("Board Order Widget/Close");
    // Looking at the cards and closing the screen must not collect anything.
    EXPECT_EQ(MyAvatar().Money->Coin(), coins);
    CheckScreen("the payment waits");
    TeleportTo({-33, -3});
    Vec3 basket = TheBalloon().Object()->Find("DRT/Flight/Air/Basket")->WorldPosition() + Vec3{0, 0.6f, 0};
    // Turns a point at the basket into a screen position and back into a ray, to learn what a tap
    // there would hit. Finding the balloon's object alone wouldn't show whether something stands
    // in front of it.
    Vec3 seen = Camera::Main()->WorldToScreen(basket);
    Ray sight = Camera::Main()->ScreenToRay({seen.x, seen.y, 0});
    EXPECT_EQ(InputManager::Instance().GetRaycastHitObject(sight), TheBalloon().Object()) << "no padlock covers it";

    service->Fail("BoardOrderItemCollectReq", Fault::Parse("late:1"));
    Tap(TheBalloon());
    Tap(TheBoard()); // before the response: only the screen opens
    WaitUntilCalm();
    // 5 wheat at 3 coins make 15. With 30, both taps would have collected.
    EXPECT_EQ(MyAvatar().Money->Coin(), coins + 5 * CoinsForWheat);
    LeaveScreens();
    CheckScreen("the payment is collected");
}

TEST_F(OrdersPlay, ASecondTapOnCollectDeliversNothing) {
    StartAtLevel(BoardLevel, [] {
        // The order in slot 3 must be deliverable too. Otherwise the second tap below could do
        // nothing anyway, and the play would prove nothing.
        HoldAllGoods();
        AskFor(Wheat, 5);
    });
    const int coins = MyAvatar().Money->Coin();
    Choose(TheBoard());
    Tap(InSlot(2, "Deliver"));
    WaitFor(UIState::Normal);
    Play(2);
    Choose(TheBoard());
    AwaitBalloon();
    WaitForText("The balloon is back with your pay.");
    // While a payment waits, the button on any card collects it, so slot 3's button brings the pay
    // for slot 2. Once that is done, the same button delivers slot 3's own order, as the tap
    // further down shows.
    Tap(InSlot(3, "Deliver"), /*times=*/2);
    Play(1);
    EXPECT_EQ(MyAvatar().Money->Coin(), coins + 5 * CoinsForWheat);
    EXPECT_FALSE(Board()->GetDeliveredOrder()) << "the second tap must not deliver an order";
    Tap(InSlot(3, "Deliver"));
    WaitFor(UIState::Normal);
    EXPECT_TRUE(Board()->GetDeliveredOrder());
}

TEST_F(OrdersPlay, ThePaymentWaitsIfThePlayerWasAwayDuringTheFlight) {
    StartAtLevel(BoardLevel, [] {
        HoldAllGoods();
        AskFor(Wheat, 5);
    });
    const int coins = MyAvatar().Money->Coin();
    Choose(TheBoard());
    Tap(InSlot(2, "Deliver"));
    WaitFor(UIState::Normal);
    Visit(Rules::Neighbours[0]);
    EXPECT_FALSE(OrderBoard::OfTown()->IsBalloonFlying()) << "in the neighbour's town";
    CheckScreen("a neighbour's board");
    Visit(player);
    EXPECT_TRUE(Board()->GetCollectableOrder());
    // A new login makes the client start from the service's records, so the waiting payment has to
    // be known there and not just in the client's memory.
    LogInAgain();
    // With a payment waiting, this tap collects it and opens no screen. That is why the board is
    // chosen once more before the next delivery.
    Choose(TheBoard());
    EXPECT_EQ(MyAvatar().Money->Coin(), coins + 5 * CoinsForWheat);

    Choose(TheBoard());
    Tap(InSlot(3, "Deliver"));
    WaitFor(UIState::Normal);
    TeleportTo({-34, 11});
    Enter(Thing(IdentifierType::House));
    // The flight's time passes while the player is indoors. Back outside, the balloon must already
    // stand on the ground instead of flying the rest.
    SkipTime(Seconds(10));
    Tap(Thing(IdentifierType::Warp));
    WaitUntilCalm();
    EXPECT_LT(TheBalloon().Object()->Find("DRT/Flight/Air")->position.y, 0.1f) << "the balloon has landed";
}

TEST_F(OrdersPlay, MissingGoodsAreBoughtAndUnwantedOrdersThrownAway) {
    StartAtLevel(BoardLevel, [] {
        Rules::Earn(Rules::Crystal, 100);
        // Fills up to exactly 4, whatever a new player starts with: somebody who has 1 gains 3.
        // The order asks for 6, so 2 are missing.
        Rules::Gain(Corn, 4 - Rules::OwnedCount(Rules::Stock::Stuff, Corn));
        AskFor(Corn, 6);
    });
    Choose(TheBoard());
    Choose(InSlot(3, "Trash"));
    CheckScreen("one slot rests");
    // Slot 1 holds a special order, which is thrown away only after a question. The ordinary one
    // in slot 3 went without.
    Choose(InSlot(1, "Trash"));
    WaitForText("Throw this special order away?");
    Choose(Labelled("No"));
    EXPECT_FALSE(Board()->FindOrder(1)->IsCoolingDown());
    Choose(InSlot(1, "Trash"));
    Choose(Labelled("Yes"));
    for (int slot : {1, 3}) {
        const Spot button = InSlot(slot, "RightNow");
        // Read before the taps, as the button goes away with the rest. For a price of 5, 100
        // crystals must become 95 and not 90, though the button is tapped twice.
        const int left = MyAvatar().Money->Crystal() - button.Object()->Get<PriceView>()->Price().count;
        for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap(button);
        WaitUntilCalm();
        EXPECT_EQ(MyAvatar().Money->Crystal(), left) << "the price on the button";
        EXPECT_FALSE(Board()->FindOrder(slot)->IsCoolingDown());
    }
    Choose(InSlot(3, "Trash"));
    SkipTime(Minutes(31));
    EXPECT_TRUE(InSlot(3, "Deliver").Object()) << "the next order comes while the player looks at the board";

    Choose(InSlot(2, "Deliver"));
    CheckScreen("what is missing");
    const Spot pay = "CrystalPayment Widget/Buttons/Count";
    // The sum is taken before the first purchase and checked after the last, so it covers all four
    // taps on the button, in both openings of the window.
    const int left = MyAvatar().Money->Crystal() - pay.Object()->Get<PriceView>()->Price().count;
    service->Fail("SiloItemBuyNowReq", Fault::Parse("late:2*1"));
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap(pay);
    Tap("CrystalPayment Widget/Close"); // the player doesn't wait for the goods, and then tries again
    Tap(InSlot(2, "Deliver"));
    WaitUntilCalm();
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap(pay);
    // 4 corn held and 2 bought are just the 6 asked for, so none would be left. The delivery goes
    // only after this confirmation.
    Tap("Crop Seed Confirm Widget/Yes");
    WaitFor(UIState::Normal);
    EXPECT_EQ(MyAvatar().Money->Crystal(), left) << "the goods are paid for only once";
    EXPECT_TRUE(Board()->GetDeliveredOrder());
    AwaitBalloon();
    Choose(TheBalloon());
}

TEST_F(OrdersPlay, YesterdaysSpecialOrdersDontCountToday) {
    StartAtLevel(BoardLevel, [] {
        Rules::Earn(Rules::Crystal, 100);
        Rules::Me().AvatarSpecialBoardOrder =
            Rules::Make<Orvo::AvatarSpecialBoardOrder>(/*left=*/0, /*bought=*/2, Rules::Now() + Hours(1));
    });
    // Reaches the end of the period set above, with nothing left and two bought. Neither number
    // may count any longer, so the board has to show 3/3 again.
    SkipTime(Hours(1));
    Choose(TheBoard());
    Choose(InSlot(1, "Trash"));
    Choose(Labelled("Yes"));
    WaitForText("Special 3/3");
    for (int askedTwice = 0; askedTwice < 2; ++askedTwice) Tap(InSlot(1, "RightNow")); // must cost what it shows
    WaitUntilCalm();
    EXPECT_FALSE(Board()->FindOrder(1)->IsCoolingDown());
    LeaveScreens();
}

TEST_F(OrdersPlay, ARefusedDeliveryChangesNothing) {
    StartAtLevel(BoardLevel, [] {
        Rules::Gain(Wheat, 20);
        AskFor(Wheat, 5);
    });
    const int wheat = MyAvatar().GetStuffCount(Wheat);
    Choose(TheBoard());
    // The player has enough wheat, so the client sends the request and the refusal comes from the
    // service alone. The client must then have its goods back, no order under way, and an order
    // that can be tried again.
    service->Fail("BoardOrderItemSupplyReq", Fault::Parse("UnderflowMaterial*1"));
    Tap(InSlot(2, "Deliver"));
    WaitForText("You don't have enough goods.");
    WaitFor(UIState::Normal);
    EXPECT_TRUE(Board()->IsIdle() && !Board()->GetDeliveredOrder());
    EXPECT_EQ(MyAvatar().GetStuffCount(Wheat), wheat);
    EXPECT_TRUE(Board()->FindOrder(2)->CanDeliver(MyAvatar()));
}

TEST_F(OrdersPlay, ADeliverySurvivesALostConnectionAndAVisitIndoors) {
    StartAtLevel(BoardLevel, [] {
        Rules::Gain(Wheat, 20);
        AskFor(Wheat, 5);
    });
    const int wheat = MyAvatar().GetStuffCount(Wheat), coins = MyAvatar().Money->Coin();
    Choose(TheBoard());
    // No response comes, so the client can't know whether the order was delivered until it has
    // connected again.
    service->Fail("BoardOrderItemSupplyReq", Fault::Parse("never*1"));
    Tap(InSlot(2, "Deliver"));
    Play(0.5f);
    service->DropConnections();
    Play(2); // until a message appears
    Reconnect();
    EXPECT_TRUE(Board()->IsIdle());
    const bool hasLeft = MyAvatar().GetStuffCount(Wheat) < wheat; // the service may have done it before
    // Both outcomes are right, but they must fit together: wheat is missing exactly if an order is
    // on its way.
    EXPECT_EQ(hasLeft, bool(Board()->GetDeliveredOrder()));
    // Brings both outcomes to the same point, so the sums at the end hold either way: 5 wheat
    // less, not 10, and 15 coins more.
    if (!hasLeft) {
        Choose(TheBoard());
        Tap(InSlot(2, "Deliver"));
        WaitFor(UIState::Normal);
    }

    Enter(Thing(IdentifierType::House));
    SkipTime(Minutes(1));
    Choose(Thing(IdentifierType::Warp));
    AwaitBalloon();
    Choose(TheBalloon());
    EXPECT_EQ(MyAvatar().GetStuffCount(Wheat), wheat - 5);
    EXPECT_EQ(MyAvatar().Money->Coin(), coins + 5 * CoinsForWheat);
}

// ---- orders in boxes

TEST_F(OrdersPlay, AnNpcsOrderIsAcceptedFilledExtendedAndPaid) {
    constexpr int TimeOrderLevel = 19;
    StartAtLevel(TimeOrderLevel, [] {
        HoldAllGoods();
        Rules::Earn(Rules::Coin, 2000);
    });
    // Asks the manager anew each time, since a response may put another record in the place of the
    // one seen before.
    auto record = [] { return QuestManager::Instance().TimeOrderData->TimeOrder; };
    WaitUntil("an NPC has an order", [] { return QuestManager::Instance().TimeOrderData; });
    Choose("Quest Widget/TimeOrder");
    Tap(ActionButtonID::TimeTalk);
    Choose("Dialog Widget/1_Next");
    CheckScreen("the offer");
    const int firstRef = record()->TimeOrderRef;
    Choose("Dialog Widget/1_SwitchReward");
    CheckScreen("another reward");
    Choose("TimeOrder Switch Reward Widget/Switch");
    EXPECT_NE(record()->TimeOrderRef, firstRef);
    CheckScreen("it has changed");
    service->Fail("TimeOrderAcceptReq", Fault::Parse("late:8*1"));
    Tap("Dialog Widget/2_Accept");
    Tap(Thing(IdentifierType::Npc, QuestManager::Instance().TimeOrderData->TimeOrderRef->NpcID)); // still has its mark
    Tap(ActionButtonID::TimeTalk);
    // The acceptance is still unanswered when the player talks to the NPC again, so the same offer
    // can be accepted a second time below.
    Choose("Dialog Widget/1_Next"); // until the response has arrived
    // A tutorial begins when the talk ends. The player couldn't close the order's screen during it.
    auto lastBefore = [] { return Rules::Make<Orvo::Tutorial>(4020, Orvo::TutorialState::Closed); };
    // Both sides need the same last tutorial, or they would disagree about the next one. Calling
    // lastBefore twice gives each its own record, so that a change on one side doesn't reach the
    // other.
    RunOnService([=] { Rules::Me().Tutorial = lastBefore(); });
    MyAvatar().Tutorial = lastBefore();
    CutsceneManager::Instance().StartNextTutorial();
    Tap("Dialog Widget/2_Accept");
    // Checked on its own, because the loop below would also end quietly if no tutorial had begun.
    EXPECT_TRUE(DoNextTutorialStep());
    while (DoNextTutorialStep()) continue;
    WaitUntilCalm();
    CheckScreen("the boxes");

    const int boxes = int(record()->BoxList.size());
    Tap("TimeOrder Supply Widget/Grid/1");
    CheckScreen("a box explained");
    // The first tap fills the box and the tooltip goes. The other two land on whatever lies
    // beneath it.
    Tap("TimeOrder Supply Widget/Tooltip/Supply", /*times=*/3);
    WaitUntilCalm();
    EXPECT_FALSE(IsTextShown("Give this order up?")) << "that button is below";
    // The number of boxes depends on the order that came. With a single box, filling it completes
    // the order, so the checks of a half-filled one make sense only with more.
    EXPECT_TRUE(boxes == 1 || FilledBoxes(*record()) == 1);
    if (boxes > 1) {
        EXPECT_FALSE(Spot("TimeOrder Supply Widget/Grid/1/Enough").Object()) << "nothing more is asked for";
        CheckScreen("a filled box");
        SkipTime(Hours(9));
        WaitFor(UIState::Normal);
        Choose("Quest Widget/TimeOrder");
        CheckScreen("out of time");
        Choose("TimeOrder Extend Widget/Extend");
        // Extending gives more time and must keep what was already supplied. Filling therefore
        // goes on with box 2.
        EXPECT_EQ(FilledBoxes(*record()), 1);
        Choose("Quest Widget/TimeOrder");
        FillBoxes("TimeOrder Supply Widget", 2, boxes);
    }
    LogInAgain(); // before the reward is collected
    // An order with all its boxes filled must not run out: a day later, its reward is still there.
    SkipTime(Days(1));
    Choose("Quest Widget/TimeOrder");
    CheckScreen("the reward");
    auto screen = WidgetManager::Instance().GetWidget("Quest Reward Widget");
    Choose("Quest Widget/TimeOrder");
    // Compares the widget itself, as a second one opened over the first would look the same.
    EXPECT_EQ(WidgetManager::Instance().GetWidget("Quest Reward Widget"), screen) << "it is already open";
    // Must be read before collecting, since the order is gone from the quest list afterwards.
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
        // Without an order from the start, the one that comes is new and has all its time left for
        // the journey to the other area.
        Rules::Me().TimeOrder = nullptr;
    });
    WaitUntil("an NPC has an order", [] { return QuestManager::Instance().TimeOrderData; });
    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(player, otherArea, /*tryVisitHouse=*/false));
    WaitUntil("the player is there", [] { return Data().Town && Data().Town->TownRefID == otherArea; });
    WaitUntilCalm();
    auto order = [] { return QuestManager::Instance().TimeOrderData->TimeOrder; };
    order()->RemainSwitchCount = 0; // as happens after the last switch
    Choose("Quest Widget/TimeOrder");
    CheckScreen("a call");
    Choose("Dialog Widget/1_Next");
    // The first tap brings up the question. The other two must not answer it, so the order isn't
    // Dropped until Yes is chosen.
    Tap("Dialog Widget/1_AvandonQuest", /*times=*/3);
    WaitUntilCalm();
    WaitForText("Give this order up?");
    EXPECT_NE(order()->TimeOrderState, Orvo::TimeOrderState::Dropped);
    Choose(Labelled("Yes"));
    EXPECT_EQ(order()->TimeOrderState, Orvo::TimeOrderState::Dropped);

    SkipTime(Hours(4));
    WaitUntil("the next call comes", [=] { return order()->TimeOrderState == Orvo::TimeOrderState::Added; });
    Choose("Quest Widget/TimeOrder");
    Choose("Dialog Widget/1_Next");
    // The offer runs out while its dialog is open. The switch after it must be refused and cost no
    // coins.
    SkipTime(Minutes(31));
    const int coins = MyAvatar().Money->Coin();
    Choose("Dialog Widget/1_SwitchReward");
    Tap("TimeOrder Switch Reward Widget/Switch");
    WaitForText("Its time has run out.");
    CheckScreen("the offer is over");
    EXPECT_EQ(MyAvatar().Money->Coin(), coins) << "the order can't be accepted any more";
    LeaveScreens();
    Visit(player);
}

TEST_F(OrdersPlay, WillowsOrdersBringWhatCraftingNeeds) {
    constexpr int Willow = 1372, WillowTicket = 3201;
    StartGrown([] { HoldAllGoods(); });
    Enter(Thing(IdentifierType::CraftShop));
    auto askWillow = [this] {
        Tap(Thing(IdentifierType::Npc, Willow));
        Choose(ActionButtonID::WillowOrder);
    };
    askWillow();
    CheckScreen("clothes");
    Choose("WillowOrder Buy Widget/Tab/1/Off");
    CheckScreen("furniture");
    Choose("WillowOrder Buy Widget/Add");
    CheckScreen("her tickets");
    Choose("Multi Shop Widget/Slots/0/Button");
    Choose("Multi Shop Widget/Close");
    service->Fail("WillowOrderBuyReq", Fault::Parse("late:5*1"));
    // Counted after the tickets were bought. The button is then tapped three times, in two
    // openings of the screen, and only one ticket may go.
    const int tickets = Owned({TItemType::Ticket, WillowTicket});
    Tap("WillowOrder Buy Widget/Button");
    Tap("WillowOrder Buy Widget/Button"); // before the response
    Back();
    Tap(Thing(IdentifierType::Npc, Willow));
    Tap(ActionButtonID::WillowOrder);
    Tap("WillowOrder Buy Widget/Button"); // the first response hasn't arrived yet
    WaitUntil("Willow speaks", [] { return Spot("Dialog Widget/2_End").Object(); });
    CheckScreen("her words");
    EXPECT_EQ(Owned({TItemType::Ticket, WillowTicket}), tickets - 1);
    Choose("Dialog Widget/2_End");
    CheckScreen("her boxes");
    SkipTime(Hours(31));
    // The boxes' screen closes by itself when the order's time is over. Asking Willow again then
    // leads to the extension instead of the boxes.
    WaitFor(UIState::Normal);
    askWillow();
    Choose("WillowOrder Extend Widget/Extend");
    // The player was cut off during the tutorial of the shop, and has accepted the order before it continues.
    EXPECT_TRUE(CutsceneManager::Instance().StartTriggerTutorial("CraftShop", /*buildingRef=*/951));
    while (DoNextTutorialStep()) continue;
    askWillow();
    // Keeps the record itself, so that its state can still be read at the end, whatever the
    // manager holds by then.
    auto order = QuestManager::Instance().WillowOrderData->WillowOrder;
    int coins = MyAvatar().Money->Coin();
    // Each box pays its goods' WillowOrderCoin times their number when it is filled: 4 pieces at
    // 10 coins would add 40. The coins are there before the reward is collected.
    for (auto& box : order->BoxList) coins += Row<Blueprint::Stuff>(box->ItemRef)->WillowOrderCoin * box->ItemCount;
    FillBoxes("WillowOrder Supply Widget", 1, int(order->BoxList.size()));
    EXPECT_EQ(MyAvatar().Money->Coin(), coins);
    service->Fail("WillowOrderCloseReq", Fault::Parse("late:3*1"));
    Tap("Quest Reward Widget/Collect");
    WaitFor(UIState::Normal);
    // Offers the reward again while the first collection is unanswered. Collecting it twice must
    // still end with a closed order.
    WillowOrders().OfferReward(); // the response hasn't arrived yet
    Choose("Quest Reward Widget/Collect");
    EXPECT_EQ(order->WillowOrderState, Orvo::WillowOrderState::Closed);
}
