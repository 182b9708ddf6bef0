/*
 * Checks how the shop, gacha and gift requests apply the server's answers. RespondWith first sets
 * the answer for one request type; then the test sends the request, and Play gives the answer time
 * to arrive. Callbacks write into heard, which the test compares with the text it expects, along
 * with the player's data, the requests in sent and the last warning.
 */
#include "features/rewards/reward_test.h"
#include "net/net_message_context.h"
#include "protocol/chat.h"
#include "protocol/gacha.h"
#include "protocol/login.h"
#include "protocol/money.h"
#include "protocol/road_shop.h"
#include "protocol/town.h"
#include "requests/shops/gacha_requests.h"
#include "requests/shops/road_shop_requests.h"
#include "requests/social/gift_requests.h"
#include "state/session/player_local_data.h"
#include "state/town/resident_data.h"
#include "ui/framework/widget_manager.h"

namespace road_shop_requests_test {
using namespace Orvo;
using namespace NetworkHelper;

struct RoadShopRequestsTest : RewardTest {
    std::string heard;
    // The stall starts empty, so an item found in it later must come from a response.
    Ref<RoadShop> stall = MakeRecord<RoadShop>("'Capacity':4,'RoadShopItemList':[]");

    RoadShopRequestsTest() {
        DataManager::Instance().Town->RoadShop = stall;
        DataManager::Instance().Resident = New<ResidentData>();
    }
    // Each call appends the word and a space, so that "poor next " shows both which callbacks ran
    // and in what order.
    Action<> Say(std::string word) {
        return [this, word] { heard += word + " "; };
    }
    // The text is captured by value because the handler runs later, when a request is answered,
    // and members is gone by then.
    template<class Req, class Ack> static void RespondWith(std::string members) {
        Sample::RespondTo<Req>([=](auto&) { return MakeRecord<Ack>(members); });
    }
};

TEST_F(RoadShopRequestsTest, OfferedGoodsMoveToTheStallBeforeTheCallerIsNotified) {
    // The answer puts an item into slot 2 and sets the wheat count to 3. The expected text below
    // can only be reached if both changes are applied.
    RespondWith<RoadShopItemSellReq, RoadShopItemSellAck>(
        "'CanAdvertAt':'2030-01-01','RoadShopChangeList':[{'RoadShopChangeItemAdd':{'NewItem':{'SlotNo':2,'StuffRef':"
        "20101}}}],'SiloChangeList':[{'SiloItemChangeCount':{'SiloItemRef':20101,'NewItemCount':3,'NewTypeCount':3}}]");
    // The text is made inside the callback, so it shows the state at that moment. Reading the
    // stall after Play would not prove that the goods had moved before the caller was notified.
    SendRoadShopItemSell(2, wheat, /*price=*/30, /*count=*/5, RoadShopItemAdvertState::Advert)->Then([&] {
        heard = Format("{0} offers, {1} wheat", stall->RoadShopItemList.size(), me->Seed->TotalCount());
    });
    Play(0.3f);
    EXPECT_EQ(heard, "1 offers, 3 wheat");
    EXPECT_GT(stall->CanAdvertAt, DateTime());
    EXPECT_EQ(sent, Texts{"Orvo.RoadShopItemSellReq {SlotNo: 2, StuffItemRef: 20101, Count: 5, Price: 30, AdvertState: "
                          "Advert}"});
}

TEST_F(RoadShopRequestsTest, EachRefusalIsHandledAndReleasesTheCaller) {
    Purchase purchase{.slotNo = 1, .onLackOfMoney = Say("poor")};
    // In each case, respond sets the refusal and send makes the request. The other two are the
    // callbacks expected to run and the warning expected to show, where empty means none. A lack
    // of coins calls onLackOfMoney before the caller continues, without a warning.
    struct {
        Action<> respond, send;
        std::string heard, alert;
    } cases[] = {
        {[] { RespondWith<RoadShopItemRemoveReq, RoadShopItemRemoveAck>("'Result':'UnderflowCrystal'"); },
            [&] { SendRoadShopItemRemove(MakeRecord<RoadShopItem>("'SlotNo':1"), Say("poor")); }, "poor ", ""},
        {[] { RespondWith<RoadShopItemBuyReq, RoadShopItemBuyAck>("'Result':'UnderflowCoin'"); },
            [&] { SendRoadShopItemBuy(purchase)->Then(Say("next")); }, "poor next ", ""},
        {[] { RespondWith<RoadShopItemBuyReq, RoadShopItemBuyAck>("'Result':'AlreadySoldOut'"); },
            [&] { SendRoadShopItemBuy(purchase)->Then(Say("next")); }, "next ", "Alert_AlreadySoldOut"},
        {[] { RespondWith<NpcTownRoadShopItemBuyReq, NpcTownRoadShopItemBuyAck>("'Result':'OverflowClothBag'"); },
            [&] { SendNpcRoadShopItemBuy(purchase)->Then(Say("next")); }, "next ", "Alert_OverflowClothBag"},
        {[] { RespondWith<RoadShopItemTradeSellReq, RoadShopItemTradeSellAck>("'Result':'BadTraderId'"); },
            [&] { SendRoadShopItemSellTrade(1, wheat, 1, {7, "Ann", milk, 2}); }, "", "RoadShop_Alert_LeaveVisitor"},
        {[] { RespondWith<CouponRewardCollectReq, CouponRewardCollectAck>("'Result':'ExpiredCode'"); },
            [&] { SendCouponRewardCollect("X")->Then(Say("next")); }, "next ", "Coupon_Alert_ExpiredCode"},
    };
    for (auto& c : cases) {
        c.respond();
        // The widget manager outlives each case, so an old warning would fail the next case that
        // expects none.
        WidgetManager::Instance().lastWarningMessage = "";
        c.send();
        Play(0.3f);
        // The exchange also empties heard for the next case.
        EXPECT_EQ(std::exchange(heard, ""), c.heard) << sent.back();
        EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, c.alert) << sent.back();
    }
}

TEST_F(RoadShopRequestsTest, APickOpensItsCapsuleAndNotifiesTheCaller) {
    // With two closed boxes, the test can tell that the answer's BoxNo 2 opens the second one, at
    // index 1, and leaves the first alone.
    me->Gacha = MakeRecord<Gacha>("'BoxList':[{'BoxNo':1,'BoxState':'Closed'},{'BoxNo':2,'BoxState':'Closed'}]");
    RespondWith<GachaPickReq, GachaPickAck>("'PickCount':1,'BoxNo':2,'BoxState':'Opened'");
    // PickCount is read from the player's data and not from the response, which shows that the
    // data is updated before the callback runs.
    SendGachaStart()->OnSuccess([&](Ref<GachaPickAck> response) {
        heard = Format("box {0} of pick {1}", response->BoxNo, me->Gacha->PickCount);
    });
    Play(0.3f);
    EXPECT_EQ(heard, "box 2 of pick 1");
    EXPECT_EQ(me->Gacha->BoxList[0]->BoxState, GachaBoxState::Closed);
    EXPECT_EQ(me->Gacha->BoxList[1]->BoxState, GachaBoxState::Opened);
}

TEST_F(RoadShopRequestsTest, AGiftIsRequestedOnlyOnce) {
    using enum PlayerLocalData::Key;
    auto local = DataManager::Instance().Local;
    for (std::string result : {"Success", "AlreadyRewarded"}) {
        // The result's name also serves as the gift's ID, so the two rounds use different IDs.
        local->Set(PushReward_ID, result);
        RespondWith<NotificationGiftCollectReq, NotificationGiftCollectAck>("'Result':'" + result + "'");
        SendNotificationReward(result);
        Play(0.3f);
        // The entry is emptied, not removed: a missing key would return "none". This happens after
        // a refusal too, so the same gift is not requested again.
        EXPECT_EQ(local->Get(PushReward_ID, "none"), "");
        EXPECT_EQ(local->Get(PushReward_Last_ID, ""), result);
        EXPECT_EQ(TakeErrors().empty(), result == "Success");
    }
}
}
