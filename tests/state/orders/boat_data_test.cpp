/*
 * Checks that an update to a boat's box stores the helper in the matching box and moves the boat's
 * update time.
 */
#include "game_test.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "state/orders/boat_data.h"

using BoatDataTest = GameTest;

TEST_F(BoatDataTest, ABoatsBoxesReportWhoFilledThem) {
    auto boat = New<Orvo::Boat>();
    boat->BoxList = {New<Orvo::BoatBox>()};
    boat->BoxList[0]->BoxNo = 4;
    BoatData data(boat);
    EXPECT_TRUE(data.RewardList.empty());
    auto change = New<Orvo::BoatChangeBoxState>();
    change->BoxState = Orvo::BoatBoxState::Closed;
    change->HelperInfo = New<Orvo::AvatarBaseInfo>();
    change->HelperInfo->AvatarID = 8;
    // No box has number 5, so that update changes the time but must leave box 4 without a helper.
    for (int box : {5, 4}) {
        auto before = data.BoxUpdatedAt.Get();
        RunFrames(1);
        change->BoxNo = int16_t(box);
        data.UpdateBoatBoxItem(change);
        EXPECT_NE(data.BoxUpdatedAt, before);
        EXPECT_EQ(data.BoxList[0]->HelperId, box == 4 ? 8 : 0);
    }
}
