/*
 * Applies server changes to the player's stall and to the list of capsule draws by running the
 * jobs directly, without a network. The records are written as short texts, and the stall is
 * compared through its own text, so an ignored change shows up as an identical string.
 */
#include "core/jobs/job_helper.h"
#include "jobs/shops/gacha_jobs.h"
#include "jobs/shops/road_shop_jobs.h"
#include "protocol/gacha.h"
#include "protocol/road_shop.h"
#include "records.h"
#include "screen_test.h"

namespace road_shop_jobs_test {
using namespace Orvo;

struct RoadShopJobsTest : ScreenTest {
    // The town is given this same object, not a copy, so changes made by the jobs can be read
    // here.
    Ref<RoadShop> stall = MakeRecord<RoadShop>("'Capacity':4,'RoadShopItemList':[{'SlotNo':1,'Count':5}]");

    RoadShopJobsTest() { DataManager::Instance().Town->RoadShop = stall; }
    std::string AfterChange(const std::string& change) {
        JobHelper::Run(Jobs::ApplyRoadShopChange(MakeRecords<RoadShopChangeBase>({change})));
        return Text(*stall);
    }
};

TEST_F(RoadShopJobsTest, ChangesAreAppliedToTheStall) {
    std::string before = Text(*stall);
    // Slot 1 is occupied from the start and slot 3 doesn't exist, so the first three changes must
    // leave the stall exactly as it was.
    EXPECT_EQ(AfterChange("'RoadShopChangeItemAdd':{'NewItem':{'SlotNo':1,'Count':9}}"), before) << "its slot is taken";
    EXPECT_EQ(AfterChange("'RoadShopChangeItemSellingState':{'SlotNo':3,'SellingState':'SoldOut'}"), before);
    EXPECT_EQ(AfterChange("'RoadShopChangeItemRemove':{'SlotNo':3}"), before);
    // From here each change counts: slot 2 is added and sold to Ann, then slot 1 is removed, so
    // one item is left and it is slot 2's.
    AfterChange("'RoadShopChangeItemAdd':{'NewItem':{'SlotNo':2,'Count':9}}");
    AfterChange("'RoadShopChangeItemSellingState':{'SlotNo':2,'SellingState':'SoldOut','Nickname':'Ann'}");
    AfterChange("'RoadShopChangeItemRemove':{'SlotNo':1}");
    AfterChange("'RoadShopChangeCapacity':{'Capacity':5}");
    AfterChange("'RoadShopChangeNotice':{'Notice':'Hello'}");
    ASSERT_EQ(stall->RoadShopItemList.size(), 1u);
    EXPECT_EQ(stall->RoadShopItemList[0]->Nickname + stall->Notice, "AnnHello");
    EXPECT_EQ(stall->RoadShopItemList[0]->SellingState, RoadShopItemState::SoldOut);
    EXPECT_EQ(stall->Capacity, 5);
}

TEST_F(RoadShopJobsTest, TheResponseDecidesWhetherAnOfferIsAdvertised) {
    for (auto state : {RoadShopItemAdvertState::Advert, RoadShopItemAdvertState::None}) {
        JobHelper::Run(Jobs::ApplyMyRoadShopAdState(1, state));
        EXPECT_EQ(stall->RoadShopItemList[0]->AdvertState, state);
    }
    // The fixture still holds the stall after the town has lost it. The job must cope with the
    // missing stall, and the advert state stays None from the last pass.
    DataManager::Instance().Town->RoadShop = nullptr;
    JobHelper::Run(Jobs::ApplyMyRoadShopAdState(1, RoadShopItemAdvertState::Advert));
    EXPECT_EQ(stall->RoadShopItemList[0]->AdvertState, RoadShopItemAdvertState::None) << "another town's stall";
}

TEST_F(RoadShopJobsTest, CapsuleDrawsAreListedInTheirOrder) {
    auto noti = MakeRecord<GachaChangeNoti>(
        "'GachaChangeList':[{'GachaChangePick':{'AvatarId':1}},{'GachaChangePick':{'AvatarId':2}}]");
    JobHelper::Run(Jobs::ApplyGachaChangeNoti(noti));
    ASSERT_EQ(me->GachaNoti.size(), 2u);
    // Both draws are kept, and the second entry of the message stays second in the list.
    EXPECT_EQ(me->GachaNoti[1]->AvatarId, 2);
}
}
