// The analytics records of the player's actions: examples of each kind.
#include "foundation/text/format.h"
#include "logged_events.h"
#include "platform/eventlog/game_events.h"
#include "platform/eventlog/guild_events.h"
#include "platform/eventlog/order_events.h"
#include "platform/eventlog/production_events.h"
#include "platform/eventlog/quest_events.h"
#include "platform/eventlog/reward_events.h"
#include "platform/eventlog/shop_events.h"
#include "platform/eventlog/social_events.h"
#include "platform/eventlog/town_events.h"
#include "platform/platform_test.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/craft.h"
#include "protocol/dweller.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/friend.h"
#include "protocol/gacha.h"
#include "protocol/guild_race.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/orders/raft_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"

namespace action_events_test {
using namespace Analytics;
using namespace Orvo;

class ActionEventsTest : public PlatformTest {};

TEST_F(ActionEventsTest, EachActionIsLoggedWithItsRecordsUnderOneNumber) {
    // Some events take values from the game's state instead of their arguments: the fish 31, the
    // total score 900 and the resident 8 in the expected texts come from here.
    auto& data = DataManager::Instance();
    data.NewMyAvatar(42)->Keepnet.push_back(MakeRecord<FishKeepnet>("'FishRef':31"));
    data.Town = New<TownData>();
    data.Town->LemurGame->TotalScore = 900;
    data.Resident = New<ResidentData>();
    data.Resident->ID = 8;
    data.Raft = New<RaftData>(
        MakeRecord<Raft>("'ColumnList':[{},{},{}],'BoxList':[{'BoxNo':11},{'BoxNo':12,'BoxState':'Closed'},"
                         "{'BoxNo':21,'BoxState':'Closed'},{'BoxNo':23,'BoxState':'Closed'},{'BoxNo':24}]"));
    // One change of 5 coins. An action that gets it, directly or within `assets` or `args`, logs a
    // CoinChanged event in addition to any event of its own.
    auto money = MakeRecords<AvatarMoneyChangeBase>({"'AvatarMoneyChangeCoin':{'DeltaCoin':5}"});
    auto assets = AssetArgs::New(money);
    auto args = EventLogArgs::New(assets, nullptr);
    // The expected coin event. For example, coins("RanchAdd", "RanchRef:4") gives "CoinChanged
    // SourceRef:RanchAdd,Delta:5,Total:0,RanchRef:4".
    auto coins = [](std::string source, std::string tags = "") {
        return Format("CoinChanged SourceRef:{0},Delta:5,Total:0{1}{2}", source, tags.empty() ? "" : ",", tags);
    };
    auto payment = MakeRecord<PaymentInfo>("'MarketCode':'m','OrderId':'o','ReceiptData':'r','Signature':'s'");
    // The end that both payment events have in common. It begins with a comma because the result
    // is written before it.
    std::string purchase = ",SaleItemRef:3,ProductID:p,MarketCode:m,OrderID:o,ReceiptData:r,Signature:s";

    // `heard` lists the events in the order in which they are logged. It is empty for
    // OnLivestockFeed, which logs nothing even though it is given coins.
    struct {
        Action<> action;
        Texts heard;
    } cases[] = {
        {[] { OnGuildJoin(77); }, {"GuildJoin GuildID:77"}},
        {[] { OnGuildJoinReply(77, 5000000000, {}); },
            {"GuildJoinReply GuildID:77,MemberID:5000000000,Result:" + Name(GuildJoinReplyType())}},
        {[] { OnParentControlRemove(); }, {"ParentControlRemove"}},
        {[&] { OnLivestockFeed(args); }, {}},
        {[&] { OnGachaPick(args); }, {coins("GachaPick")}},
        {[&] { OnRanchAdd(4, money); }, {coins("RanchAdd", "RanchRef:4")}},
        {[&] { OnTermQuestStageSkip(4, 2, args); }, {coins("TermQuestStageSkip", "TermQuestRef:4,Stage:2")}},
        {[&] { OnRoadShopItemTradeBuy(8, args); },
            {"RoadShopItemTradeBuy ResidentID:8", coins("RoadShopItemTradeBuy")}},
        {[&] { OnRoadShopItemIncomeCollect(1, 2, 99, 3, 4, assets); },
            {coins("RoadShopItemIncomeCollect", "StuffRef:1,Count:2,SlotNo:3,AvatarID:4")}},
        {[&] { OnHouseConstruct(6, assets); }, {"HouseConstruct HouseRef:6", coins("HouseConstruct", "HouseRef:6")}},
        {[&] { OnPackageCollect(8, 2, assets); }, {coins("PackageItemCollect", "PackageNo:2,SenderID:8")}},
        {[] { OnSpecialtyMakerHanderConfirm(3, 8, /*accept=*/false, nullptr); },
            {"SpecialtyMakerHanderConfirm SpecialtyRef:3,HanderID:8,Result:Reject"}},
        {[] { OnTreeRemove({4, 5}, nullptr); }, {"TreeRemove Items:[{TreeRef:4},{TreeRef:5}]"}},
        {[] { OnFacebookInvitationAdd(nullptr); }, {"FacebookInvitationAdd"}},
        {[] { OnFriendGiftAdd(8, MakeRecords<FriendGiftChangeBase>({""})); },
            {"FriendGiftAdd ResidentID:8,FriendGiftNo:0"}},
        {[] {
             // The package's number isn't an argument. It has to be found in the change that adds
             // the package.
             OnPackageAdd(8, MakeRecords<PackageChangeBase>({"'PackageChangeAdd':{'NewPackage':{'PackageNo':3}}"}),
                 "hi", nullptr);
         },
            {"PackageAdd ResidentID:8,PackageNo:3,Msg:hi"}},
        {[&] {
             // Two posies are added in one action, but the coins are changed once, so the event
             // names the first posy only.
             OnPosyAdd(8, MakeRecords<PosyChangeBase>({"'PosyChangeAdd':{'PosyNo':2}", "'PosyChangeAdd':{'PosyNo':3}"}),
                 assets);
         },
            {coins("PosyAdd", "ResidentID:8,PosyNo:2")}},
        {[] {
             // The added shop 1 is passed over: the event is about the shop whose state changes.
             OnShopConstruct(
                 MakeRecords<ShopChangeBase>({"'ShopChangeAdd':{'ShopRef':1}", "'ShopChangeState':{'ShopRef':2}"}),
                 nullptr);
         },
            {"ShopConstruct ShopRef:2"}},
        {[&] { OnShopItemUpdateNow(1, money); }, {coins("ShopItemUpdateNow", "ShopRef:0")}},
        {[&] {
             // Of the two new scores, 120 is logged although 95 comes later in the list.
             OnGuildRaceOrderTaskClose(1, 2, 3, 4,
                 MakeRecords<GuildRaceChangeBase>(
                     {"'GuildRaceChangeScore':{'NewScore':120}", "'GuildRaceChangeScore':{'NewScore':95}"}),
                 assets);
         },
            {coins("GuildRaceOrderTaskClose", "GuildID:1,TurnID:2,RaceID:3,TaskNo:4,Score:120")}},
        {[] { OnRaftBoxHelpClose(12, 8); }, {"RaftBoxHelpClose HelperID:8,BoxNo:12"}},
        {[&] { OnRaftBoxSupply(23, args); }, {coins("RaftBoxSupply", "BoxNo:23"), "RaftBoxLineClosed LineNo:2"}},
        {[&] { OnRaftClose(/*autoClose=*/true, nullptr, nullptr, args); }, {coins("RaftClose", "Auto:1")}},
        {[&] { OnFishingPlay(8, args); }, {coins("FishingPlay", "ResidentID:8,FishRef:31")}},
        {[] {
             // Each collected reward gets an event of its own. The empty change in the middle has
             // none and must be skipped without ending the loop.
             OnFishBookItemRewardCollect(8,
                 MakeRecords<FishBookChangeBase>({"'FishBookItemChangeCollectReward':{'ItemRef':1}", "",
                     "'FishBookItemChangeCollectReward':{'ItemRef':2}"}),
                 nullptr);
         },
            {"FishBookItemRewardCollect ResidentID:8,FishRef:1", "FishBookItemRewardCollect ResidentID:8,FishRef:2"}},
        {[] { OnLemurGamePlayerHit(3, 1); }, {"LemurGamePlayerHit ResidentID:8,GemNo:3,GemRef:1,Total:0"}},
        {[] {
             // Heart and Fame aren't set for this player and are written as 0, not left out.
             OnLemurGameResultInfo(
                 MakeRecords<LemurGamePlayer>({"'PlayerId':9,'Nickname':'Bo','Rank':1,'PlayerScore':70"}));
         },
            {"LemurGameResultInfo "
             "ResidentID:8,Total:900,Items:[{AvatarID:9,Nickname:Bo,Rank:1,Score:70,Heart:0,Fame:0}]"}},
        {[&] { OnSaleItemPaymentCollect(3, "p", SaleItemPaymentResult::VerificationError, payment, nullptr, nullptr); },
            {"SaleItemPaymentCollect Result:VerificationError" + purchase}},
        {[&] {
             // The change of the first payment's state adds FirstPaid, and the coins follow as a
             // second event. The refused payment above has neither.
             OnSaleItemPaymentCollect(3, "p", SaleItemPaymentResult::Success, payment,
                 MakeRecords<PaymentFirstEventChangeBase>({"'PaymentFirstEventChangeState':{'PaymentRef':1}"}), args);
         },
            {"SaleItemPaymentCollect Result:Success" + purchase + ",FirstPaid:True", coins("SaleItemPaymentCollect")}},
    };
    // Created after the preparations, so it doesn't hear of them. Take also empties it, which
    // keeps the cases apart.
    LoggedEvents events;
    for (auto& [action, heard] : cases) {
        // Asking for a number uses it up. If this gives 10, the action takes 11 and the call below
        // gets 12, hence + 2. So an action uses exactly one number, whether it logs two events or,
        // like OnLivestockFeed, none.
        uint32_t before = EventLogManager::Instance().NewSeqID();
        action();
        EXPECT_EQ(events.Take(), heard);
        EXPECT_EQ(EventLogManager::Instance().NewSeqID(), before + 2);
    }
}
}
