/*
 * Checks models that turn records into what the game shows, among them account numbers, prices,
 * mail, fishing contests, boats, flowers, agents and the sums of an answer's changes. The fixture
 * sets the local clock to a fixed time, and tests place the times of their records around it.
 * Typically a test builds a record, hands it to a model and compares the derived values. Some also
 * write to payment tables, field slots or statistics that live outside the model under test.
 */
#include "characters/agents/agent_data.h"
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "engine/time/local_clock.h"
#include "foundation/text/format.h"
#include "game_test.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/road_shop.h"
#include "protocol/table.h"
#include "scripting/behaviortree/blackboard.h"
#include "state/changes/change_deltas.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/orders/boat_data.h"
#include "state/production/specialty_maker_data.h"
#include "state/session/account_info.h"
#include "state/session/app_statistics.h"
#include "state/session/iap_data.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/social/mail_boxes.h"
#include "state/town/field_object_data.h"
#include "world/sites/field_slot.h"

namespace {
struct ModelsTest : GameTest {
    // Far enough from zero for records to lie before this time as well as after it.
    const DateTime now = DateTime() + Minutes(1000);
    ModelsTest() { LocalClock::Set(now); }
};
}

TEST_F(ModelsTest, AModelIsLockedOnceAndTellsIt) {
    LockableBase model;
    int told = 0;
    auto listener = model.Lock.Changes().Subscribe(nullptr, [&](bool) { ++told; });
    EXPECT_FALSE(model.Unlock());
    EXPECT_TRUE(model.TryLock());
    EXPECT_FALSE(model.TryLock());
    EXPECT_TRUE(model.IsLocked());
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(model.Unlock());
    EXPECT_EQ(told, 2);
    listener->Dispose();
}

TEST_F(ModelsTest, AnAccountsNumberCarriesItsShard) {
    // The shard is in the last four digits. A short number loses its sign, gets four zeros and is
    // raised by 10^18, so 123 becomes 1'000'000'000'001'230'000. Four zeros at the end are left
    // off before the split: 100'000'000'000'123 then gives shard 123 and 10'000'000'000 without
    // it.
    struct {
        int64_t given, user, noShard;
        int32_t shard;
    } cases[] = {{123, 1'000'000'000'001'230'000, 10'000'000'000, 123},
        {1'234'567'890'123'450'042, 1'234'567'890'123'450'042, 123'456'789'012'345, 42},
        {5'000'000'000'000'007, 5'000'000'000'000'007, 500'000'000'000, 7}, // too long for four digits more
        {-5, 1'000'000'000'000'050'000, 10'000'000'000, 5}};
    AccountInfo account;
    for (auto& c : cases) {
        account.SetUserID(c.given);
        EXPECT_EQ(account.UserID(), c.user);
        EXPECT_EQ(account.NoShardUserID(), c.noShard);
        EXPECT_EQ(account.ShardID(), c.shard);
    }
}

TEST_F(ModelsTest, VisitsToTownsCountBySessionAndByProgram) {
    auto& stats = *GameManager->AppStats;
    for (int towns : {2, 1}) {
        // A new game session sets only its own count back: 2 towns and then 1 give 3 for the
        // program and 1 for the last session.
        stats.StartGameSession();
        while (towns-- > 0) stats.VisitTown();
    }
    EXPECT_EQ(stats.NumOfEnterTownPerAppSession, 3);
    EXPECT_EQ(stats.NumOfEnterTownPerGameSession, 1);
}

TEST_F(ModelsTest, APriceIsThatOfTheStoresProduct) {
    // Rows 1 and 2 share a code and so one store product. Asking for row 1 therefore finds its
    // price, although the product refers to row 2.
    for (int id : {1, 2, 3}) {
        auto payment = New<Blueprint::Payment>();
        payment->ID = id;
        payment->GoogleProductCode = id == 3 ? "other" : "crystals";
        Table<Blueprint::Payment>().insert_or_assign(id, payment);
    }
    IAPData store;
    for (auto* price : {"1 €", "2 €", ""}) store.SetProductInfo("crystals", "Crystals", price, "DE", "EUR", "2");
    // No payment row has this code, so the product is not kept.
    store.SetProductInfo("unknown", "?", "9 €", "DE", "EUR", "9");
    EXPECT_EQ(store.GetPriceString(1), "2 €");
    EXPECT_EQ(store.GetProduct("crystals")->PaymentRef->ID, 2) << "the last row with the code";
    EXPECT_EQ(store.GetPriceString(3), "");
    EXPECT_FALSE(store.GetProduct("unknown"));
}

TEST_F(ModelsTest, AnEmptyMailBoxIsFetchedAgainSoon) {
    auto record = New<Orvo::AvatarMail>();
    record->MailList = {New<Orvo::Mail>()};
    record->WillUpdateAt = now + Minutes(90);
    MailBoxData box(record);
    EXPECT_EQ(box.Items.size(), 1u);
    EXPECT_EQ(box.WillExpireAt, now + Minutes(90));
    // The screen shares this list with the box, so Set has to empty it in place. The record keeps
    // its mail, because the box has a list of its own.
    auto onScreen = box.Items;
    box.Set(nullptr);
    EXPECT_EQ(onScreen.size(), 0u);
    EXPECT_EQ(record->MailList.size(), 1u);
    // Without a record there is no time to take over, and the box expires after 10 minutes.
    EXPECT_EQ(box.WillExpireAt, now + Minutes(10));
}

namespace {
Ref<Orvo::PondFishingContest> Contest(DateTime willCloseAt, std::vector<std::pair<int, int>> ranks) { // by avatar
    auto contest = New<Orvo::PondFishingContest>();
    contest->WillCloseAt = willCloseAt;
    contest->PlayerList = New<List<Ref<Orvo::PondFishingPlayer>>>();
    for (auto [id, rank] : ranks) {
        auto player = New<Orvo::PondFishingPlayer>();
        player->PlayerInfo = New<Orvo::AvatarBaseInfo>();
        player->PlayerInfo->AvatarID = id;
        player->Rank = int16_t(rank);
        player->FishSizeList = {3, 9, 5};
        contest->PlayerList.push_back(player);
    }
    return contest;
}

std::string Order(const PondFishingContestData& contest) {
    std::string ids;
    for (auto& player : contest.PlayerList) ids += std::to_string(player->PlayerID.Get()) + " ";
    return ids;
}
}

TEST_F(ModelsTest, AContestKeepsThePlayersInTheirRanks) {
    // The player's avatar must exist first: MyRecord is the contest's player with the same ID,
    // here 2.
    DataManager::Instance().NewMyAvatar(2);
    PondFishingData pond(Contest(now + Minutes(1), {{1, 2}, {2, 0}, {3, 1}, {4, 3}}));
    auto& contest = *pond.Contest.Get();
    EXPECT_EQ(Order(contest), "3 1 4 2 ") << "who has no rank comes last";
    EXPECT_EQ(contest.MyRecord->FishSizeList[0], 9);
    EXPECT_TRUE(pond.IsStarted() && pond.HasMyRecord() && pond.IsJoined(4) && !pond.CanStart());

    contest.MyRecord->Rank = 1; // the servers' news: the player leads, the third falls behind
    // Player 2 was last, so these three indexes mean avatars 3, 1 and 4; the new ranks move nobody
    // before SortRecord.
    contest.PlayerList[0]->Rank = 2;
    contest.PlayerList[1]->Rank = 3;
    contest.PlayerList[2]->Rank = 4;
    pond.SortRecord(true);
    EXPECT_EQ(Order(contest), "2 3 1 4 ");
    std::string changes;
    // Here -1 stands for a place outside the first three: avatar 4 drops to rank 4, and avatar 2
    // had no rank at all.
    for (auto& c : contest.topRankChanges) changes += Format("{0}:{1}>{2} ", c.AvatarID, c.PrevRank, c.FinalRank);
    EXPECT_EQ(changes, "3:1>2 1:2>3 4:3>-1 2:-1>1 ");
    contest.MyRecord->Rank = 2;
    EXPECT_EQ(contest.MyRecord->PrevRank, 1) << "until the next sorting";
}

TEST_F(ModelsTest, AfterAContestItsRewardIsLeft) {
    using enum PondFishingContestJoinState;
    DataManager::Instance().NewMyAvatar(2);
    PondFishingData pond(nullptr);
    EXPECT_TRUE(pond.JoinState == NotJoined && pond.CanStart() && !pond.IsStarted());
    struct {
        int closesInMinutes, avatar;
        bool rewarded;
        PondFishingContestJoinState state;
    } cases[] = {{1, 2, false, Joined}, {-1, 2, false, Finished}, {-1, 2, true, NotJoined}, {1, 3, false, NotJoined}};
    for (auto& c : cases) {
        // A closing time in the past gives Finished only if the player took part and has not been
        // rewarded.
        auto contest = Contest(now + Minutes(c.closesInMinutes), {{c.avatar, 1}});
        contest->PlayerList[0]->Rewarded = c.rewarded;
        pond.SetContest(contest);
        EXPECT_EQ(pond.JoinState.Get(), c.state);
    }
}

TEST_F(ModelsTest, ABoatsBoxesTellWhoFilledThem) {
    auto boat = New<Orvo::Boat>();
    boat->BoxList = {New<Orvo::BoatBox>()};
    boat->BoxList[0]->BoxNo = 4;
    BoatData data(boat);
    EXPECT_TRUE(data.RewardList.empty());
    auto change = New<Orvo::BoatChangeBoxState>();
    change->BoxState = Orvo::BoatBoxState::Closed;
    change->HelperInfo = New<Orvo::AvatarBaseInfo>();
    change->HelperInfo->AvatarID = 8;
    // The boat has no box 5, so that update sets no helper, yet it renews BoxUpdatedAt just as the
    // one for box 4 does.
    for (int box : {5, 4}) {
        auto before = data.BoxUpdatedAt.Get();
        // Lets time pass, as two updates within one frame could bear the same time.
        Frames(1);
        change->BoxNo = int16_t(box);
        data.UpdateBoatBoxItem(change);
        EXPECT_NE(data.BoxUpdatedAt, before);
        EXPECT_EQ(data.BoxList[0]->HelperId, box == 4 ? 8 : 0);
    }
}

TEST_F(ModelsTest, WhatIsReadyGoesByTheServersTime) { // at the very moment flowers are grown, products not yet done
    auto slot = New<Orvo::FlowerSlot>();
    SpecialtyMakerData maker;
    EXPECT_FALSE(maker.HasProduct()) << "nothing is being made";
    RoadShopAdvertData paper;
    EXPECT_TRUE(paper.IsCacheExpired());
    paper.PaperItems = New<Orvo::RoadShopAdvertPaper>();
    for (int minutes : {-1, 0, 1}) {
        // One time serves all three models. At 0 minutes it equals now, the one case in which
        // their answers differ.
        slot->GrowAt = maker.FinishAt = paper.PaperItems->ExpireAt = now + Minutes(minutes);
        EXPECT_EQ(FlowerData(slot, 1).State() == FlowerData::FlowerSeedState::Normal, minutes <= 0);
        EXPECT_EQ(maker.HasProduct(), minutes < 0);
        EXPECT_EQ(paper.IsCacheExpired(), minutes <= 0);
    }
}

TEST_F(ModelsTest, AFlowerStandsOnItsSlotOfTheScene) {
    auto marker = SceneObject::Create("Slot")->Add<FieldSlot>();
    marker->object->position = {3, 1, -2};
    DataManager::Instance().FieldSlots[6] = marker;
    auto slot = New<Orvo::FlowerSlot>();
    // The grid takes x and z of the scene's position and leaves out the height of 1.
    EXPECT_EQ(FlowerData(slot, 6).GridPos, GridPos(3, -2));
    Destroy(marker->object);
    // The frame lets the destruction take effect. The test leaves the entry in FieldSlots, so
    // FlowerData has to notice that the marker is gone and fall back to the default position.
    Frames(1);
    EXPECT_EQ(FlowerData(slot, 6).GridPos, GridPos());
}

namespace {
struct TestState final : INTAgentState {
    explicit TestState(std::string id) : id(std::move(id)) {}
    std::string ID() const override { return id; }
    const std::string id;
};
}

TEST_F(ModelsTest, AnAgentComesBackToTheStateBelow) {
    auto state = [](const char* id) { return New<AgentState>(New<TestState>(id)); };
    auto agent = New<AgentData>();
    auto shown = [&] { return agent->blackboard->GetStringFromExpr("{$State.ID}"); };
    agent->PushState(state("Stand"));
    agent->currentExec->spawnLoc = New<AgentLocation>();
    // This refers to the list of the exec that is current now and would not follow currentExec to
    // another one. The null entries only show whether the list gets cleared.
    auto& sequences = agent->currentExec->currentSeqContexts;
    sequences.push_back(nullptr);
    agent->SetCurrentState(state("Walk"));
    EXPECT_TRUE(sequences.empty()) << "those of the state before";
    sequences.push_back(nullptr);
    EXPECT_EQ(shown(), "Walk");
    agent->PushState(state("Talk"));
    EXPECT_EQ(shown(), "Talk");
    EXPECT_TRUE(sequences.empty()) << "those of the state below";
    EXPECT_TRUE(agent->currentExec->spawnLoc);
    // SetCurrentState changed what ran on the lower level, not what was pushed there, so the agent
    // returns to Stand and not to Walk.
    agent->PopState();
    EXPECT_EQ(shown(), "Stand") << "as it began";
    agent->PopState();
    EXPECT_EQ(shown(), "Stand") << "the last one stays";
}

namespace {
DataHelper::MoneyChanges Coins(std::vector<int> deltas) {
    auto changes = New<DataHelper::MoneyChanges>();
    for (int delta : deltas) {
        auto change = New<Orvo::AvatarMoneyChangeBase>();
        change->AvatarMoneyChangeCoin = New<Orvo::AvatarMoneyChangeCoin>();
        change->AvatarMoneyChangeCoin->DeltaCoin = delta;
        changes.push_back(change);
    }
    return changes;
}
}

TEST_F(ModelsTest, WhatWasShownAlreadyIsTakenOutOfAnAnswer) {
    // The reserved amount is taken from changes of its own sign, in their order, and the sum of
    // what remains is returned. 40 takes all of the 30 and 10 of the 50, leaving 40. -30 takes the
    // -20, and its other 10 are dropped, not charged to the 100.
    struct {
        std::vector<int> deltas;
        int reserved, left;
        std::vector<int> after;
    } cases[] = {{{30, 50}, 40, 40, {0, 40}}, {{-20, 100}, -30, 100, {0, 100}}, {{10}, -5, 10, {10}},
        {{-7, 10}, 5, -2, {-7, 5}}};
    for (auto& c : cases) {
        auto changes = Coins(c.deltas);
        EXPECT_EQ(DataHelper::AdjustCoin(changes, c.reserved), c.left);
        std::vector<int> after;
        for (auto& change : changes) after.push_back(change->AvatarMoneyChangeCoin->DeltaCoin);
        EXPECT_EQ(after, c.after);
    }
    // Both start at 1 to show that they are overwritten and not added to.
    int earned = 1, consumed = 1;
    DataHelper::GetCoinDelta(Coins({10, -4, 0}), earned, consumed);
    EXPECT_TRUE(earned == 10 && consumed == -4);
    EXPECT_EQ(DataHelper::GetHeartDelta(Coins({10})) + DataHelper::GetCoinDelta(nullptr), 0);
}

TEST_F(ModelsTest, ExperienceCountsWithAndWithoutANewLevel) {
    auto exp = New<Orvo::AvatarLevelChangeBase>(), level = New<Orvo::AvatarLevelChangeBase>();
    exp->AvatarLevelChangeExp = New<Orvo::AvatarLevelChangeExp>();
    exp->AvatarLevelChangeExp->DeltaExp = 5;
    level->AvatarLevelChangeLevel = New<Orvo::AvatarLevelChangeLevel>();
    level->AvatarLevelChangeLevel->DeltaExp = 7;
    DataHelper::LevelChanges changes{exp, level};
    EXPECT_EQ(DataHelper::GetExpDelta(changes), 12);
    // Of the 6 points 5 come off the first change and 1 off that of the level, which leaves 12 - 6
    // = 6.
    EXPECT_EQ(DataHelper::AdjustExp(changes, 6), 6);
    EXPECT_EQ(exp->AvatarLevelChangeExp->DeltaExp, 0);
}
