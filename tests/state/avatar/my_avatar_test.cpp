/*
 * Checks the player's state object, reached as `me`: counters that refill with time, pictures and
 * frames, skills, bags, collections, events, parental controls and the contents of a town's bag.
 * The tests put blueprint rows into the tables or protocol records straight into the fields of
 * `me`, then move a clock and look at what the methods return or change. Two clocks matter:
 * refills follow the server's clock, while the stamps of a value's last change follow the device's
 * clock. Much of the state is a record that may be absent, so several tests begin with the null
 * case before they fill it in.
 */
#include "protocol/avatar.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/goal_event.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/guild_storage.h"
#include "protocol/interior.h"
#include "protocol/login.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "state/avatar/storage_data.h"
#include "state/events/global_event_data.h"
#include "state/guild/guild_race_data.h"
#include "state/player_test.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"

namespace my_avatar_test {
using namespace Orvo;
using MyAvatarTest = PlayerTest;

// The expected values below are std::vectors, so the list is copied into one to make the two
// comparable.
static std::vector<int32_t> Ids(List<int32_t> list) { return {list.begin(), list.end()}; }

TEST_F(MyAvatarTest, TheHudsMoneyIsUpdatedOnlyOnRequest) {
    // The money keeps two values, the real one and the one that the HUD shows, each with its own
    // time of change. The clock stands at another minute before each step, so a stamp tells which
    // call has set it. SetCrystal leaves FxCrystal at 0, and only ResetFX copies the 50 over.
    auto money = me->Money;
    DateTime start = LocalClock::Now();
    SetDeviceClock(start + Minutes(1));
    money->SetCrystal(50);
    EXPECT_EQ(money->FxCrystal, 0);
    EXPECT_EQ(money->ChangedAt(), start + Minutes(1));
    SetDeviceClock(start + Minutes(2));
    money->ResetFX();
    EXPECT_EQ(money->FxCrystal, 50);
    // In the third minute the same 50 is set again. That still moves ChangedAt to minute 3, but
    // ResetFX finds the HUD's value equal and leaves FxChangedAt at minute 2. Code that waits for
    // either stamp must know this difference.
    SetDeviceClock(start + Minutes(3));
    money->SetCrystal(50);
    money->ResetFX();
    EXPECT_EQ(money->ChangedAt(), start + Minutes(3)) << "even if the value is the same";
    EXPECT_EQ(money->FxChangedAt(), start + Minutes(2)) << "only if the value is different";
}

TEST_F(MyAvatarTest, EachCounterRefillsByItsOwnPeriodUpToItsOwnCap) {
    // Periods from 11 to 17 minutes and caps from 4 to 10 are all different, so a counter that
    // reads the rule of another one fails. The first five come from the constants, the token's
    // from its own row and the puzzle's from the guild's constants.
    auto& rules = *BlueprintStorage::Const;
    rules.LetterCoolTime = Minutes(11);
    rules.WaterCoolTimeMin = Minutes(12);
    rules.FeedCoolTime = Minutes(13);
    rules.PondFishingTokenCoolTime = Minutes(14);
    rules.HandCoolTime = Minutes(15);
    rules.MaxLetterCount = 4;
    rules.MaxWaterCount = 5;
    rules.MaxFeedCount = 6;
    rules.MaxPondFishingTokenCount = 7;
    rules.MaxHandCount = 8;
    AddRow<Blueprint::Token>(1, "'Type':'Lemur','CoolTime':16,'MaxQty':9");
    AddRow<Blueprint::GuildConstant>(Blueprint::GuildConstantType::GuildPuzzleTokenCoolTimeMinute, "'Value':'17'");
    AddRow<Blueprint::GuildConstant>(Blueprint::GuildConstantType::GuildPuzzleTokenCountMax, "'Value':'10'");
    auto token = me->TokenList[Blueprint::TokenType::Lemur] = New<AvatarToken>();
    auto puzzle = me->GuildPuzzleToken = New<AvatarGuildPuzzleToken>();
    // `lastAt` refers to the field inside the player's record, so the loop can both set it and see
    // how an update moves it. `count` first runs the update and then reads the count, since the
    // stored number is stale until then.
    struct Counter {
        int minutes, cap;
        DateTime& lastAt;
        Fn<int()> count;
    };
    Counter counters[] = {
        {11, 4, me->LetterPaper->LetterPaperLastUpdateAt, [&] { return me->UpdateLetterPaper()->LetterPaperCount; }},
        {12, 5, me->WaterBucket->FarmWaterBucketLastUpdateAt,
            [&] { return me->UpdateWaterBucket()->FarmWaterBucketCount; }},
        {13, 6, me->AquariumFeed->AquariumFishFeedLastUpdateAt,
            [&] { return me->UpdateAquariumFeed()->AquariumFishFeedCount; }},
        {14, 7, me->PondFishing->TokenLastUpdateAt, [&] { return me->UpdatePondFishingToken()->TokenCount; }},
        {15, 8, me->MyHandInfo->LastUpdateAt, [&] { return me->UpdateSpecialtyHandCount()->HandCount; }},
        {16, 9, token->TokenLastUpdateAt, [&] { return me->UpdateTokenLastCount(Blueprint::TokenType::Lemur); }},
        {17, 10, puzzle->TokenLastUpdateAt, [&] {
             me->UpdatePuzzleToken();
             return puzzle->TokenCount;
         }}};
    // The calls build on each other, because each update stores its count and moves `lastAt`. With
    // 11 minutes and a cap of 4: nothing just before minute 11, one at minute 11, and three at
    // minute 38, with `lastAt` at minute 33, so the five minutes already waited still count
    // towards the next one. After 400 days the count stops at 4 and `lastAt` at minute 44, which
    // means that it advances only by the periods that were paid out, not to the present.
    for (auto& counter : counters) {
        SCOPED_TRACE(counter.minutes);
        TimeSpan period = Minutes(counter.minutes);
        auto countAfter = [&](TimeSpan span) {
            ServerClock->Set(noon + span);
            return counter.count();
        };
        counter.lastAt = noon;
        EXPECT_EQ(countAfter(period - tick), 0);
        EXPECT_EQ(countAfter(period), 1);
        EXPECT_EQ(countAfter(period * 3 + Minutes(5)), 3);
        EXPECT_EQ(counter.lastAt, noon + period * 3) << "the period that has begun isn't lost";
        EXPECT_EQ(countAfter(Days(400)), counter.cap) << "immediately after a long absence";
        EXPECT_EQ(counter.lastAt, noon + period * counter.cap);
    }
}

TEST_F(MyAvatarTest, ATokenMissingInTheTablesOrForThePlayerHasTheCountZero) {
    // Lemur has a row but no record, and TreeWater has a record but no row. The stored count of 3
    // is ignored without its row, and asking for Lemur must not add an empty record, hence the
    // check of the size.
    AddRow<Blueprint::Token>(1, "'Type':'Lemur','CoolTime':1,'MaxQty':9");
    me->TokenList[Blueprint::TokenType::TreeWater] = MakeRecord<AvatarToken>("'TokenCount':3");
    EXPECT_EQ(me->UpdateTokenLastCount(Blueprint::TokenType::Lemur), 0);
    EXPECT_EQ(me->UpdateTokenLastCount(Blueprint::TokenType::TreeWater), 0);
    EXPECT_EQ(me->TokenList.size(), 1u);
    me->UpdatePuzzleToken();
    EXPECT_FALSE(me->GuildPuzzleToken);
}

TEST_F(MyAvatarTest, AnUnlockedPictureIsNewUntilItIsViewed) {
    me->AvatarHeadList = {1};
    // Null stands for an achievement that brings nothing and has to be accepted.
    me->AddNewAvatarHead(nullptr);
    // The changes name 5 twice and 1, which the player already owns. The owned list gets 5 once
    // and 1 not again. In the list of new pictures, however, 1 is entered although it was owned,
    // and one view is enough to take 5 out.
    me->AddNewAvatarHead(MakeRecord<GlobalAchievement>("'AvatarHeadUnlockChanges':[{'Id':5},{'Id':5},{'Id':1}]"));
    EXPECT_EQ(Ids(me->AvatarHeadList), (std::vector{1, 5}));
    me->ViewAvatarHead(5);
    EXPECT_EQ(Ids(me->AvatarNewHeadList), std::vector{1});
}

TEST_F(MyAvatarTest, AProfileFrameThatIsGrantedAgainKeepsItsEndAndIsNewAgain) {
    // Both grants are for frame 7 and differ only in their end. The second one adds no entry and
    // doesn't extend the first: the end stays on the first of April although May was offered. It
    // does put the frame back among the new ones, after the view had removed it.
    auto grant = [&](std::string until) {
        me->AddNewAvatarHeadFrame(MakeRecords<HeadImageFrameChangeBase>(
            {"'HeadImageFrameChangeCount':{'HeadImageFrameRef':7,'EndTime':'" + until + "'}"}));
    };
    grant("2025-04-01 00:00:00");
    me->ViewAvatarHeadFrame(7);
    EXPECT_TRUE(me->AvatarNewHeadFrameList.empty());
    grant("2025-05-01 00:00:00");
    EXPECT_EQ(me->AvatarHeadFrameList.size(), 1u);
    EXPECT_EQ(me->GetHeadImageFrame(7)->EndTime, Moment("2025-04-01"));
    EXPECT_EQ(Ids(me->AvatarNewHeadFrameList), std::vector{7});
}

TEST_F(MyAvatarTest, ASkillLevelUpNeedsExperienceCoinsAndTickets) {
    constexpr auto ranch = Blueprint::SkillType::Ranch;
    // The Farm row asks for just one point of experience, so a lookup that ignores the kind of
    // skill would let the cases with 99 points, 49 coins or one ticket pass.
    AddRow<Blueprint::Skill>(1, "'SkillType':'Farm','SkillLevel':2,'Exp':1");
    AddRow<Blueprint::Skill>(2, "'SkillType':'Ranch','SkillLevel':2,'Exp':100,'CostCoin':50,'ExpBoostPml':30,"
                                "'CostTicket':{'ItemRef':9,'Count':2}");
    AddRow<Blueprint::Skill>(3, "'SkillType':'Ranch','SkillLevel':3");
    AddRow<Blueprint::Ticket>(9);
    auto skill = MakeRecord<AvatarSkill>("'SkillType':'Ranch'");
    me->SetSkillData({skill});
    struct Case {
        int16_t level;
        int exp, coins, tickets;
        bool rises;
    };
    // The row of the current level holds the price of the next one. The first case meets the three
    // limits exactly, and the next three miss one of them by one. Level 3 has a row without any
    // price and level 4 has none, and neither can rise, so a missing price doesn't mean a free
    // level.
    for (auto [level, exp, coins, tickets, rises] : {Case{2, 100, 50, 2, true}, {2, 99, 50, 2, false},
             {2, 100, 49, 2, false}, {2, 100, 50, 1, false}, {3, 100, 50, 2, false}, {4, 100, 50, 2, false}}) {
        skill->SkillLevel = level;
        skill->SkillExp = exp;
        me->Money->SetCoin(coins);
        me->Ticket->SetCount(9, tickets);
        EXPECT_EQ(me->CanSkillLevelUp(ranch), rises) << level << " " << exp << " " << coins << " " << tickets;
        // Without an argument the question is about any of the player's skills, and Ranch is the
        // only one set here.
        EXPECT_EQ(me->CanSkillLevelUp(), rises);
        EXPECT_EQ(me->GetSkillExpBoost(ranch), level == 2 ? 30 : 0);
    }
    EXPECT_FALSE(me->CanSkillLevelUp(Blueprint::SkillType::Farm)) << "the player doesn't have it";
}

TEST_F(MyAvatarTest, ClothesNeedRoomInTheBagOfTheirKind) {
    constexpr int shirt = 1, hat = 2, scarf = 3;
    AddRow<Blueprint::Equipment>(shirt, "'Socket':'Body'");
    AddRow<Blueprint::Equipment>(hat, "'Socket':'HeadAcc'");
    AddRow<Blueprint::Equipment>(scarf, "'Socket':'BodyAcc'");
    AddRow<Blueprint::ClothBag>(1, "'Capacity':20");
    // An item's socket picks the bag, and the bag's row gives its capacity of 20. The Body bag
    // holds 5 + 7 = 12 items of two kinds, so 8 more fit and 9 don't. The other kind counts
    // towards the space even though it has no row in the table. The HeadAcc bag has no item list
    // at all and therefore takes the full 20.
    me->ClothBagList = MakeRecords<ClothBag>(
        {"'ClothBagType':'HeadAcc','ClothBagRef':1", "'ClothBagType':'Body','ClothBagRef':1,'ItemList':[{'EquipmentRef'"
                                                     ":4,'ItemCount':5},{'EquipmentRef':1,'ItemCount':7}]"});
    EXPECT_TRUE(me->IsEnableAddClothBag(shirt, 8));
    EXPECT_FALSE(me->IsEnableAddClothBag(shirt, 9));
    EXPECT_TRUE(me->IsEnableAddClothBag(hat, 20));
    EXPECT_FALSE(me->IsEnableAddClothBag(scarf, 1)) << "there is no such bag";
    EXPECT_EQ(me->GetEquipmentCountInClothBag(shirt), 7);
}

TEST_F(MyAvatarTest, ACompleteCollectionWaitsUntilItIsRewarded) {
    // A collection is complete when the player's record contains each item that its row names. The
    // row uses slots 1 and 12 and leaves those between them empty, and empty slots must not be
    // asked for.
    AddRow<Blueprint::ClothCollection>(1, "'Item1':5,'Item12':6");
    AddRow<Blueprint::FurnitureCollection>(1, "'Item2':8");
    // At this point the player has neither records of owned items nor records of rewards, and the
    // answer has to be no instead of a failure.
    EXPECT_FALSE(me->EnableRewardClothCollection() || me->EnableRewardFurnitureCollection());
    me->ClothRecord = MakeRecord<ClothRecord>("'ClothList':[5]");
    EXPECT_FALSE(me->EnableRewardClothCollection());
    me->ClothRecord->ClothList.push_back(6);
    me->FurnitureRecord = MakeRecord<FurnitureRecord>("'FurnitureList':[8]");
    EXPECT_TRUE(me->EnableRewardClothCollection() && me->EnableRewardFurnitureCollection());
    // The rewarded lists hold IDs of collections, whereas the lists above hold IDs of items. Once
    // collection 1 is in them, it no longer waits although it is still complete.
    me->ClothCollection = MakeRecord<ClothCollection>("'RewardedList':[1]");
    me->FurnitureCollection = MakeRecord<FurnitureCollection>("'RewardedList':[1]");
    EXPECT_FALSE(me->EnableRewardClothCollection() || me->EnableRewardFurnitureCollection());
}

TEST_F(MyAvatarTest, FishingTicketsAreCountedFromTheLastOneCollected) {
    // One ticket is due for each 10 of size, up to the goal of 30, so each of these grades gives
    // three.
    for (int grade : {1, 2, 3}) AddRow<Blueprint::FishingGrade>(grade, "'RewardValue':10,'GoalValue':30");
    AddRow<Blueprint::FishingGrade>(4, "'GoalValue':30"); // gives no tickets
    EXPECT_EQ(me->GetFishingGrade(), 1);
    // The first record has 20 left in grade 1, which is two tickets, and 15 in grade 2, which is
    // one more. With 19 in grade 2 and 10 collected, the remaining 9 give none. In grade 3 the
    // size of 99 is capped at 30, so nine tickets wait when nothing was collected. In the last
    // record only the 10 left in grade 3 pay, since grade 4 has no reward value.
    for (auto [record, tickets] : {std::pair{"'Grade':2,'Size':15,'RewardGrade':1,'RewardSize':10", 3},
             {"'Grade':2,'Size':20,'RewardGrade':2,'RewardSize':10", 1},
             {"'Grade':2,'Size':19,'RewardGrade':2,'RewardSize':10", 0}, {"'Grade':3,'Size':99", 9},
             {"'Grade':4,'Size':20,'RewardGrade':3,'RewardSize':20", 1}}) {
        me->FishingGrade = MakeRecord<AvatarFishingGrade>(record);
        EXPECT_EQ(me->GetUncollectedFishingGradeRewardTicketCount(), tickets) << record;
    }
}

TEST_F(MyAvatarTest, SurveysSeasonsAndTheWorldEventAreActiveOnlyDuringTheirPeriod) {
    const std::string times = "'StartAt':'2025-03-10 12:00:00','EndAt':'2025-03-11 12:00:00'";
    DateTime end = noon + Days(1);
    // The first survey runs until 2030 and would keep the answer true long after `end` if its type
    // counted. Only the Feedback one decides here.
    me->SurveyList =
        MakeRecords<Survey>({"'Type':'Survey','EndAt':'2030-01-01 00:00:00'", "'Type':'Feedback'," + times});
    EXPECT_TRUE(HoldsDuring(noon + Seconds(1), end - Seconds(1), [&] { return me->IsSupportedSurvey(); }));
    me->SeasonShopEvents = MakeRecords<SeasonShopEvent>({times});
    EXPECT_TRUE(HoldsDuring(noon + tick, end - tick, [&] { return me->FindOpendSeasonEvent(); }));

    // The event has three phases with four limits: adverts from ADStartAt to StartAt, the event
    // itself until EndAt, and collecting until RewardExpireAt. The ticks below show that the
    // limits themselves belong to neither the advert phase nor the collecting phase.
    me->WorldActionEvent = MakeRecord<WorldActionEvent>("'LevelLimit':10," + times);
    me->WorldActionEvent->ADStartAt = noon - Days(1);
    me->WorldActionEvent->RewardExpireAt = end + Days(1);
    EXPECT_FALSE(me->IsEnableGlobalEvent()) << "without the player's record";
    me->AvatarWorldActionEvent = New<AvatarWorldActionEvent>();
    EXPECT_TRUE(HoldsDuring(noon - Days(1) + tick, noon - tick, [&] { return me->IsGlobalEventADMode(); }));
    EXPECT_TRUE(HoldsDuring(end + tick, end + Days(1) - tick, [&] { return me->IsGlobalEventCollectMode(); }));
    // One level below the limit of 10 is enough to switch the event off, even though the player's
    // record exists by now.
    me->Level = 9;
    EXPECT_FALSE(me->IsEnableGlobalEvent());
}

TEST_F(MyAvatarTest, TheWorldEventReportsEachUncollectedReward) {
    me->WorldActionEvent =
        MakeRecord<WorldActionEvent>("'StepRewardList':[{'Step':1,'StepValue':10},{'Step':2,'StepValue':20}]");
    auto ranking = MakeRecord<WorldActionEventProgress>("'RecordList':[{'AvatarId':7},{'AvatarId':42}]");
    struct Case {
        const char* mine;
        bool goalAchieved, rankingIsFinal, waits;
    };
    // Three kinds of reward can wait. A step waits when the score reaches the one after
    // RewardStep: 20 does for step 2, 19 doesn't. The goal's reward needs the goal to be achieved
    // and a score above 0. The ranking's reward waits once the ranking is final, and a final
    // ranking alone isn't enough: neither the second case, without the goal, nor the fourth,
    // without a score, has anything to collect.
    for (auto [mine, goalAchieved, rankingIsFinal, waits] :
        {Case{"'MyScore':20,'RewardStep':1", false, false, true}, {"'MyScore':19,'RewardStep':1", false, true, false},
            {"'MyScore':1", true, false, true}, {"'MyScore':0", true, true, false},
            {"'MyScore':1,'RewardGoal':true", true, true, true}, {"'MyScore':1,'RewardGoal':true", true, false, false},
            {"'MyScore':1,'RewardGoal':true,'RewardRank':true", true, true, false}}) {
        me->AvatarWorldActionEvent = MakeRecord<AvatarWorldActionEvent>(mine);
        me->WorldActionEventGoalAchieved = goalAchieved;
        ranking->FinalRecord = rankingIsFinal;
        DataManager::Instance().GlobalEvent->SetEventData(1, ranking);
        EXPECT_EQ(me->IsEnableNotiGloablEventResult(), waits) << mine << goalAchieved << rankingIsFinal;
    }
    // Collecting opens in either of two ways. A ranking that isn't final opens it when its own
    // time is up, at noon exactly. A final one opens it at once, and its end is moved a day ahead
    // so that the flag and not the time has to do it.
    ranking->FinalRecord = false;
    ranking->ExpireAt = noon;
    DataManager::Instance().GlobalEvent->SetEventData(1, ranking);
    EXPECT_TRUE(HoldsUntil(noon - tick, [&] { return !me->IsEnableCollectGlobalEventReward(); }));
    ranking->FinalRecord = true;
    ranking->ExpireAt = noon + Days(1);
    DataManager::Instance().GlobalEvent->SetEventData(1, ranking);
    EXPECT_TRUE(me->IsEnableCollectGlobalEventReward());
}

TEST_F(MyAvatarTest, ParentsAndTheServerCanDisableFeatures) {
    using enum Orvo::ParentControlMode;
    EXPECT_FALSE(me->IsParentControlMode());
    // The modes are bits of one value. A question about two bits is answered with yes only if both
    // are set, so chat together with letter packages fails although chat is protected.
    me->ParentControlMode = Orvo::ParentControlMode(int(ProtectChat) | int(ProtectCrystal));
    EXPECT_TRUE(me->IsParentControlMode() && me->IsParentControlValue(ProtectCrystal));
    EXPECT_FALSE(me->IsParentControlValue(Orvo::ParentControlMode(int(ProtectChat) | int(ProtectLetterPackage))));

    // An entry in this list switches a feature off for one market. A coupon entry for this market
    // and a payment entry for another one leave payments on, because both the feature and the
    // market have to match.
    me->MarketOptions = MakeRecords<MarketOption>({"'OptionType':'Coupon','MarketType':'GooglePlayStore'",
        "'OptionType':'Payment','MarketType':'AppleAppStore'"});
    EXPECT_TRUE(me->IsPaymentEnabled());
    me->MarketOptions.push_back(MakeRecord<MarketOption>("'OptionType':'Payment','MarketType':'GooglePlayStore'"));
    EXPECT_FALSE(me->IsPaymentEnabled());
}

TEST_F(MyAvatarTest, AFullHistoryOfTheGuildsStoreDropsItsOldestLine) {
    AddRow<Blueprint::GuildConstant>(Blueprint::GuildConstantType::GuildStorageHistoryRecordMax, "'Value':'2'");
    for (auto& line : MakeRecords<GuildStorageHistory>({"'HistoryNo':1", "'HistoryNo':2", "'HistoryNo':3"}))
        me->UpdateGuildStorageHistoryList(line);
    EXPECT_EQ(me->GuildStorageHistoryList.size(), 2u);
    EXPECT_EQ(me->GuildStorageHistoryList[0]->HistoryNo, 2);
}

TEST_F(MyAvatarTest, FacilitiesAreReadFromEveryTownsBagAndRacesOnlyAtHome) {
    AddRow<Blueprint::Facility>(1);
    // Facility 9 has no row in the table. It is reported and skipped, and facility 1 after it is
    // still read.
    auto bag = MakeRecord<TownBag>("'FacilityStorageCapacity':8,'GuildRaceScheduleList':[{'TurnId':1}],'FishBook':{},"
                                   "'FacilityInvenList':[{'FacilityRef':9,'Count':1},{'FacilityRef':1,'Count':3}]");
    auto town = DataManager::Instance().Town = New<TownData>();
    town->ID = 7;
    me->SetFromTownBag(*bag);
    EXPECT_EQ(TakeErrors(), Texts{"facilityRef is null: facilityRefID=9"});
    EXPECT_EQ(me->Facility->Items.size(), 1u);
    EXPECT_EQ(me->Facility->GetCount(1), 3);
    EXPECT_EQ(me->Facility->Capacity, 8);
    EXPECT_TRUE(me->FishGuidebook->FishBookItemList.empty());
    EXPECT_EQ(me->FishGuidebookUpdatedAt.Get(), LocalClock::Now());
    // HomeTownID doesn't match the current town yet, so the race schedule in the bag is ignored
    // while the rest is taken over.
    EXPECT_TRUE(me->GuildRace->RaceScheduleList.empty());

    me->HomeTownID = 7;
    // A bag without an inventory empties the facilities, so the 3 from the previous call must not
    // survive. The same bag now also delivers its race schedule, since the town has become the
    // player's home.
    bag->FacilityInvenList = nullptr;
    me->SetFromTownBag(*bag);
    EXPECT_EQ(me->Facility->GetCount(1), 0);
    EXPECT_EQ(me->GuildRace->RaceScheduleList.size(), 1u);
}
}
