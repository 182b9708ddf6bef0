/*
 * Checks which slot of an order board is picked for collecting a reward and which for delivery,
 * and that switching towns ends a delivery. The first test fills both of the player's storages,
 * because an order's materials are compared with the counts from both.
 */
#include "protocol/factory.h"
#include "protocol/order.h"
#include "protocol/storage.h"
#include "state/avatar/storage_data.h"
#include "state/orders/board_order_data.h"
#include "state/player_test.h"

using BoardOrderTest = PlayerTest;

TEST_F(BoardOrderTest, TheFirstSlotThatIsReadyIsOffered) {
    AddRow<Blueprint::Stuff>(1, "'Type':'Silo'");
    AddRow<Blueprint::Stuff>(2, "'Type':'Barn'");
    me->Seed =
        New<StorageStuffData>(MakeRecord<Orvo::SiloInfo>("'SiloItemList':[{'SiloItemRef':1,'SiloItemCount':3}]"));
    me->Stuff =
        New<StorageStuffData>(MakeRecord<Orvo::BarnInfo>("'BarnItemList':[{'BarnItemRef':2,'BarnItemCount':1}]"));
    EXPECT_EQ(me->GetStuffCount(1) * 10 + me->GetStuffCount(2), 31);
    // The slots are out of order, so taking the first match in the list would give 5 instead of 3.
    // Slot 2 asks for two of item 2 while the player has one, which leaves 4.
    auto board = New<BoardOrderData>(
        nullptr, MakeRecords<Orvo::BoardOrderItem>({"'SlotNo':6", "'SlotNo':5,'State':'WaitForCollectReward'",
                     "'SlotNo':4,'MaterialList':[{'ItemRef':1,'Count':3},{'ItemRef':2,'Count':1}]",
                     "'SlotNo':3,'State':'WaitForCollectReward'", "'SlotNo':1,'State':'WaitForCoolTime'",
                     "'SlotNo':2,'MaterialList':[{'ItemRef':1,'Count':3},{'ItemRef':2,'Count':2}]"}));
    EXPECT_EQ(board->GetDeliveredOrder()->SlotNo, 3);
    EXPECT_EQ(board->GetDeliverableOrder(me)->SlotNo, 4);
}

TEST_F(BoardOrderTest, GoingToAnotherAreaEndsADelivery) {
    me->BoardOrder->DeliveringOrder = New<BoardOrderItemData>(New<Orvo::BoardOrderItem>());
    EXPECT_FALSE(me->BoardOrder->IsIdle());
    me->ResetFromSwitchTown();
    EXPECT_TRUE(me->BoardOrder->IsIdle());
}
