/*
 * Checks how a lemur game derives its state from the server's clock, ranks its players, places its
 * gems and ends its timers. The fixture supplies the table rows, and Begin turns short text
 * records into a game through NewGame and then GenerateGems. The tests then change scores or the
 * clock and read what the game makes of them.
 */
#include "foundation/text/format.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "state/games/lemur_game_data.h"
#include "state/games/lemur_gem_data.h"
#include "state/player_test.h"

namespace lemur_game_test {
using namespace Orvo;

// A field of 5 by 3 cells with the clover in its middle. Gems of row 1 stay 5 seconds, those of rows 2 and 4 a minute.
struct LemurGameTest : PlayerTest {
    // Created before the constructor below adds its rows, so the game can read them only later,
    // from NewGame on.
    const Ref<LemurGameData> game = New<LemurGameData>();

    LemurGameTest() {
        using enum Blueprint::ConstantType;
        // With the centre at 10, 20 the cells run from 8 to 12 in x and from 19 to 21 in y.
        for (auto [key, value] :
            {std::pair{LemurPlayerMin, 2}, {LemurPlayerMax, 3}, {LemurGemFieldSizeX, 5}, {LemurGemFieldSizeY, 3},
                {LemurGemFieldPosX, 10}, {LemurGemFieldPosY, 20}, {LemurCloverPosX, 10}, {LemurCloverPosY, 20}})
            AddRow<Blueprint::Constant>(key, Format("'Value':'{0}'", value));
        AddRow<Blueprint::LemurGem>(1, "'DurationSec':5");
        for (int row : {2, 4}) AddRow<Blueprint::LemurGem>(row, "'DurationSec':60");
    }
    void Begin(const Texts& players, const Texts& gems = {}) {
        auto record = New<LemurGame>();
        record->PlayStartAt = noon;
        record->PlayerList = MakeRecords<LemurGamePlayer>(players);
        record->GemList = MakeRecords<LemurGem>(gems);
        // The gems need the record that NewGame takes in. Their offsets count from PlayStartAt, so
        // 5 means noon plus 5 seconds.
        game->NewGame(record);
        game->GenerateGems();
    }
    static std::string Scheduled(int gemNo, int row, int second) {
        return Format("'GemNo':{0},'GemRef':{1},'CreateOffset':{2}", gemNo, row, second);
    }
    Ref<LemurGemData> Gem(int gemNo) { return At(game->Gems, LemurGemData::IdOf(int16_t(gemNo))); }
};

TEST_F(LemurGameTest, TheStateFollowsTheServersClock) {
    using enum LemurGameState;
    auto is = [&](LemurGameState state) { return [&, state] { return game->GetStateFromTime() == state; }; };
    EXPECT_TRUE(is(Idle)());
    game->JoinEndAt = noon;
    // A time stamp already belongs to the next phase, so a phase is expected to last until a tick
    // before it.
    EXPECT_TRUE(HoldsUntil(noon - tick, is(Joinable)));
    game->PlayStartAt = noon + Minutes(1);
    game->PlayEndAt = noon + Minutes(2);
    game->RewardStartAt = noon + Minutes(3);
    game->RewardEndAt = noon + Minutes(4);
    EXPECT_TRUE(HoldsUntil(noon + Minutes(1) - tick, is(Ready)));
    EXPECT_TRUE(HoldsDuring(noon + Minutes(1), noon + Minutes(2) - tick, is(Playing)));
    EXPECT_TRUE(HoldsDuring(noon + Minutes(2), noon + Minutes(3) - tick, is(Finished)));
    EXPECT_TRUE(HoldsDuring(noon + Minutes(3), noon + Minutes(4) - tick, is(Rewardable)));
    ServerClock->Set(noon + Days(30));
    EXPECT_TRUE(is(Idle)());
}

TEST_F(LemurGameTest, ThePlayersOwnScoresComeOnlyFromTheCurrentGame) {
    Begin({"'PlayerId':7", "'PlayerId':42,'PlayerScore':30,'GemNoList':[1]"},
        {Scheduled(1, 2, 0), Scheduled(2, 2, 0), Scheduled(3, 1, 0), Scheduled(4, 4, 0)});
    EXPECT_TRUE(game->CanStart() && game->CanJoin() && game->HasUIState(LemurGameState::Playing));
    EXPECT_TRUE(Gem(1)->IsBroken && !Gem(2)->IsBroken);
    auto mine = game->Players[1];
    // Gem 99 does not exist and adds to no count. With gem 1 from the record, row 1 has gem 3, row
    // 2 has gems 1 and 2, and row 4 has gem 4, hence 1, 2 and 1.
    for (int16_t gemNo : {2, 3, 4, 99}) mine->SmashedGems.Add(gemNo);
    game->SortRecord(false);
    EXPECT_EQ(Format("{0} {1} {2} {3} {4}", game->MyScore.Get(), game->MyRank.Get(), game->MyGem1Qty.Get(),
                  game->MyGem2Qty.Get(), game->MyGem4Qty.Get()),
        "30 1 1 2 1");

    Begin({"'PlayerId':7"});
    // This record belongs to the former game, so its new score must not reach the totals of a game
    // without the player.
    mine->TotalScore = 50;
    EXPECT_EQ(game->MyScore + game->MyRank + game->MyGem1Qty + game->MyGem2Qty + game->MyGem4Qty, 0);
    EXPECT_FALSE(game->CanStart() || game->HasUIState(LemurGameState::Playing));
    EXPECT_TRUE(game->Gems.empty());
}

TEST_F(LemurGameTest, ChangesAmongTheFirstThreeRanksAreRecorded) {
    Begin({"'PlayerId':1,'PlayerScore':10", "'PlayerId':2", "'PlayerId':3,'PlayerScore':30",
        "'PlayerId':4,'PlayerScore':20"});
    EXPECT_FALSE(game->CanJoin());
    game->SortRecord(true);
    auto last = game->Players[3];
    EXPECT_EQ(last->Rank, 0) << "has not scored";
    game->TopRankChanges.clear();
    // 25 points lie between 30 and 20. Avatar 4 falls from 2 to 3 and avatar 1 leaves the first
    // three; -1 stands for a place outside them.
    last->TotalScore = 25;
    game->SortRecord(true);
    std::string moves;
    for (auto& move : game->TopRankChanges)
        moves += Format("{0}:{1}>{2} ", move.AvatarID, move.PrevRank, move.FinalRank);
    EXPECT_EQ(moves, "3:1>1 4:2>3 1:3>-1 2:-1>2 ");
    Begin({});
    EXPECT_TRUE(game->TopRankChanges.empty());
}

TEST_F(LemurGameTest, AllClientsPlaceTheGemsInTheSameWay) {
    Texts gems = {Scheduled(15, 2, 5), Scheduled(16, 2, 5), Scheduled(1, 1, 0)}; // 15 takes 1's place; 16 has no room
    for (int gemNo = 2; gemNo <= 14; ++gemNo) gems.push_back(Scheduled(gemNo, 2, 1));
    Begin({}, gems);
    std::vector<int> slots;
    // Cell 7 is missing from the result because it is the middle one, under the clover. Cell 10
    // comes twice, as gem 1 is gone after its 5 seconds.
    for (int gemNo = 1; gemNo <= 15; ++gemNo) slots.push_back(Gem(gemNo)->SlotIndex);
    EXPECT_EQ(slots, (std::vector{10, 5, 12, 0, 2, 8, 4, 6, 13, 9, 1, 3, 11, 14, 10}));
    EXPECT_FALSE(Gem(16));
    EXPECT_EQ(Gem(4)->GridPos, GridPos(8, 19));
    EXPECT_EQ(Gem(14)->GridPos, GridPos(12, 21));
    EXPECT_EQ(Gem(15)->SpawnAt, noon + Seconds(5));
    // Gem 1 ends at 5 seconds, and with just one second left it no longer has enough time.
    EXPECT_TRUE(HoldsUntil(noon + Seconds(4) - tick, [&] { return Gem(1)->HasEnoughTimeToSpawn(); }));
}

TEST_F(LemurGameTest, AGemOfAnUnknownRowIsLeftOut) {
    Begin({}, {Scheduled(1, 9, 0), Scheduled(2, 1, 0)});
    EXPECT_EQ(game->Gems.size(), 1u);
    EXPECT_EQ(TakeErrors(), Texts{"LemurGemRef is null: 9"});
}

TEST_F(LemurGameTest, CancellingEndsTheJobsTimersBeforeTheStateChanges) {
    int heard = 0;
    bool timerEnded = false;
    game->State = LemurGameState::Playing;
    // The listener is added after the state was set, so a call it hears could come only from the
    // cancelling.
    game->StateUpdateDisposable = game->State.Changes().Subscribe(nullptr, [&](auto) { ++heard; });
    game->StateTimer = OnDispose([&] { timerEnded = true; });
    game->CancelSubscriptions();
    EXPECT_EQ(game->State.Get(), LemurGameState::None);
    EXPECT_EQ(heard, 0);
    EXPECT_TRUE(timerEnded && !game->StateTimer);
}
}
