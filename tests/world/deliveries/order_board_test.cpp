/*
 * Tests the order board: the bird and tip that announce an order which can be filled, and the
 * balloon that carries a delivery. The fixture sets up a sample map and leaves one order on the
 * board. Board data and the prop act on each other, since the data's DeliveringOrder is what the
 * flight works on, and the progress of the flight decides when the reward can be collected or the
 * board is idle again.
 */
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "engine/animation/clip_player.h"
#include "protocol/order.h"
#include "records.h"
#include "state/avatar/storage_data.h"
#include "state/orders/board_order_data.h"
#include "town_map_test.h"
#include "world/deliveries/order_board.h"
#include "world/effects/cue_bird_nest.h"
#include "world/effects/tip_icon_manager.h"

namespace {
struct OrderBoardTest : TownMapTest {
    static constexpr int32_t Egg = 20112;
    Ref<BoardOrderData> board;
    Ptr<OrderBoard> prop;

    OrderBoardTest() {
        WorldEventManager::Instance().Awake();
        me->HomeTownID = DataManager::Instance().Town->ID;
        GameManager->SetCurrentTownScenePhase(TownScenePhase::Prepare);
        ShowSampleMap(MainMap, Veteran);
        board = BoardOrderData::Mine();
        prop = OrderBoard::OfTown();
        // The order's one demand is 3 eggs, so HoldEggs(3) fills it and HoldEggs(2) does not.
        board->Orders = {New<BoardOrderItemData>(
            MakeRecord<Orvo::BoardOrderItem>("'SlotNo':2,'MaterialList':[{'ItemRef':20112,'Count':3}]"))};
    }
    void HoldEggs(int count) {
        auto eggs = New<StorageStuffItemData>();
        eggs->SetCount(count);
        me->Stuff->Items[Egg] = eggs;
        me->Stuff->ChangedAt.SetAndNotify({});
        RunFrames(3);
    }
    // The bird in the nest and the tip must agree at each query.
    bool Invites() const {
        bool hasTip = TipIconManager::Instance().Tips.at(Blueprint::TipIconType::OrderBoard).Active;
        EXPECT_EQ(prop->Get<CueBirdNest>()->HasBird(), hasTip);
        return hasTip;
    }
};
}

TEST_F(OrderBoardTest, TheBirdAppearsWhileAnOrderCanBeFilled) {
    HoldEggs(2);
    EXPECT_FALSE(Invites());
    HoldEggs(3);
    EXPECT_TRUE(Invites());
    // An order that is still cooling cannot be filled, even with enough eggs in store.
    board->Orders[0]->CoolEndAt = ServerClock->Now() + Minutes(1);
    board->UpdatedAt.SetAndNotify({});
    RunFrames(3);
    EXPECT_FALSE(Invites());
    // Moves past the end of the cooling without a notification, so the passing of time alone must
    // bring the bird back.
    ServerClock->Set(ServerClock->Now() + Minutes(2));
    Run(1);
    EXPECT_TRUE(Invites());
}

TEST_F(OrderBoardTest, TheRewardCanBeTakenWhenTheBalloonHasNearlyLanded) {
    board->DeliveringOrder = board->Orders[0];
    board->Orders[0]->State = Orvo::BoardOrderItemState::WaitForCollectReward;
    prop->SetOrderSupplied();
    Run(1);
    EXPECT_TRUE(prop->IsBalloonFlying() && prop->balloonBox->Active() && !prop->balloonCoin->Active());
    EXPECT_FALSE(board->GetCollectableOrder());
    // After the next Run about 0.3 seconds of flight are left, and by then the coins have replaced
    // the box.
    prop->SetRemainTime(0.5f);
    Run(0.2f);
    EXPECT_TRUE(prop->IsBalloonFlying() && prop->balloonCoin->Active() && !prop->balloonBox->Active());
    EXPECT_TRUE(board->GetCollectableOrder());
    Run(1);
    EXPECT_FALSE(prop->IsBalloonFlying());
    EXPECT_TRUE(prop->balloonCoin->Active() && prop->balloonDRT->Enabled() && prop->balloon->IsPlaying("idle01"));
    prop->SetOrderDelivered();
    EXPECT_FALSE(prop->balloonCoin->Active());
}

TEST_F(OrderBoardTest, ARewardTakenBeforeTheLandingAllowsTheNextDelivery) {
    board->DeliveringOrder = board->Orders[0];
    prop->SetOrderSupplied();
    Run(0.1f);
    prop->SetRemainTime(0.5f);
    Run(0.2f);
    // Unlike in the test above, the order was not put into WaitForCollectReward, so no coins
    // appear and the board is free while the balloon still flies.
    EXPECT_TRUE(prop->IsBalloonFlying() && board->IsIdle() && !prop->balloonCoin->Active());
    auto next = New<BoardOrderItemData>(New<Orvo::BoardOrderItem>());
    // Set during the flight; the landing must not clear it.
    board->DeliveringOrder = next;
    Run(1);
    EXPECT_FALSE(prop->IsBalloonFlying());
    EXPECT_EQ(board->DeliveringOrder, next);
}

TEST_F(OrderBoardTest, AFailedFlightDoesNotBlockTheNextOrder) {
    board->DeliveringOrder = board->Orders[0];
    prop->SetOrderSupplied();
    Run(0.1f);
    // Takes away an object which the flight uses, so that the flight ends in an error.
    DestroyNow(prop->balloonBox);
    Run(0.1f);
    EXPECT_TRUE(board->IsIdle());
    EXPECT_FALSE(TakeErrors().empty());
}
