// The rankings and the hall of fame, as the service keeps them.
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/guild_puzzle.h"
#include "protocol/ranking.h"
#include "services/rule_test.h"
#include "services/rules/guild/guild.h"
#include "services/rules/guild/guild_scores.h"
#include "services/rules/people/rankings.h"
#include "services/rules/player.h"

namespace Rules {
constexpr auto Lemurs = Blueprint::RankingCategory::LemurScore;
constexpr auto Daily = Blueprint::RankingPeriod::Daily;

// Ranking() asks for the daily ranking that is still running, while Results() asks for finished
// ones, in which the player appears after scoring on that day.
struct RankingRulesTest : RuleTest {
    Ref<Orvo::Ranking> Ranking() { return Ask<RankingRecordAck>(Make<RankingRecordReq>(Daily, Lemurs))->Ranking; }
    List<Ref<Orvo::RankingResultRecord>> Results() {
        return Ask<RankingResultRecordAck>(Make<RankingResultRecordReq>())->ResultRecordList;
    }
};

TEST_F(RankingRulesTest, ThePlayersRankIsTheSameEverywhere) {
    // The player is placed with no points, with a few, and finally with enough to lead, which the
    // two checks after the loop rely on.
    for (int points : {0, 50, 100000}) {
        AtHome([=] { AddScore(MyId(), Lemurs, points); });
        auto ranking = Ranking();
        EXPECT_EQ(ranking->RecordList.size(), SimulatedPlayers().size() + 1);
        for (int rank = 1; auto& record : ranking->RecordList) {
            EXPECT_EQ(record->Rank, rank);
            // The record before this one has index rank - 2, so rank 3 is compared with index 1.
            // For rank 1 the index would be -1, and max() makes the first record compare with
            // itself.
            EXPECT_LE(record->Score, ranking->RecordList[std::max(rank - 2, 0)]->Score);
            // Compares two conditions, so it fails both when the player's record has another rank
            // than MyRecord and when somebody else has the same rank.
            EXPECT_EQ(record->AvatarId == player, record->Rank == ranking->MyRecord->Rank);
            ++rank;
        }
    }
    EXPECT_EQ(Ranking()->MyRecord->Rank, 1);
    EXPECT_EQ(Ranking()->TopRanker->TownId, player);
}

TEST_F(RankingRulesTest, YesterdaysRankGivesItsRewardOnce) {
    AtHome([] { AddScore(MyId(), Lemurs, 100000); });
    EXPECT_EQ(Results().size(), 0u) << "the day isn't over";
    // For yesterday, this unknown category would have the same number as Lemurs for today.
    constexpr auto unknown = Blueprint::RankingCategory(int(Lemurs) + 10);
    EXPECT_EQ(ResultOf(Make<RankingRewardCollectReq>(Daily, unknown)), "BadRankingRef");
    service->Skip(Days(1));
    auto results = Results();
    ASSERT_EQ(results.size(), 1u);
    EXPECT_EQ(results[0]->Rank, 1);
    // The turn tells one day's ranking from another's. The turn before has no prize for this
    // player and is refused as unknown.
    int64_t turn = results[0]->TurnId;
    EXPECT_EQ(ResultOf(Make<RankingRewardCollectReq>(Daily, Lemurs, turn - 1)), "BadRankingRef");
    int coins = 0;
    AtHome([&] { coins = Me().AvatarMoney->Coin; });
    EXPECT_EQ(ResultOf(Make<RankingRewardCollectReq>(Daily, Lemurs, turn)), "Success");
    EXPECT_EQ(ResultOf(Make<RankingRewardCollectReq>(Daily, Lemurs, turn)), "BadRewardCollectState");
    // Read after the refused second attempt, so a reward that was paid twice would show up here.
    AtHome([&] { EXPECT_EQ(Me().AvatarMoney->Coin, coins + results[0]->RankingReward->Coin); });
    EXPECT_EQ(Results()[0]->RewardCollectState, RankingRewardCollectState::Collected);
    service->Skip(Days(1));
    EXPECT_EQ(Results().size(), 0u) << "the player didn't play on the next day";
    AtHome([] { AddScore(MyId(), Lemurs, 100000); });
    service->Skip(Days(1));
    // The same request is sent twice. Its success shows that the reward collected for the earlier
    // day doesn't block a later one, and its refusal that this one is also paid once.
    auto collect = Make<RankingRewardCollectReq>(Daily, Lemurs, Results()[0]->TurnId);
    EXPECT_EQ(ResultOf(collect), "Success");
    EXPECT_EQ(ResultOf(collect), "BadRewardCollectState");
}

TEST_F(RankingRulesTest, APrizeWaitsForAWeek) {
    auto collect = [&](int64_t turn) { return ResultOf(Make<RankingRewardCollectReq>(Daily, Lemurs, turn)); };
    // Scoring on two days in a row leaves two finished rankings, both still to be collected.
    for (int day = 0; day < 2; ++day) {
        AtHome([] { AddScore(MyId(), Lemurs, 100000); });
        service->Skip(Days(1));
    }
    auto both = Results();
    ASSERT_EQ(both.size(), 2u);
    for (auto& result : {both[1], both[0]}) { // in any order
        EXPECT_EQ(result->Rank, 1);
        EXPECT_EQ(collect(result->TurnId), "Success");
        EXPECT_EQ(collect(result->TurnId), "BadRewardCollectState");
    }
    EXPECT_EQ(Results().size(), 1u) << "yesterday's, marked as collected";

    AtHome([] { AddScore(MyId(), Lemurs, 100000); });
    // A result is listed up to seven days after the day of its score. On the eighth day it is
    // gone, and its turn, which must be noted before, is refused like an unknown one.
    service->Skip(Days(7));
    ASSERT_EQ(Results().size(), 1u) << "the player wasn't there yesterday";
    const int64_t turn = Results()[0]->TurnId;
    service->Skip(Days(1));
    EXPECT_EQ(Results().size(), 0u);
    EXPECT_EQ(collect(turn), "BadRankingRef");
}

TEST_F(RankingRulesTest, EachGradeHasItsHallWithThreeFamousPlayersAndTheirComments) {
    int64_t turn = 0;
    for (int16_t no = 1; no <= 5; ++no) {
        auto hall = Ask<FameHallRecordAck>(Make<FameHallRecordReq>(no))->Hall;
        turn = hall->TurnId;
        // The halls are numbered from the highest grade down: hall 1 has grade 5 and hall 5 has
        // grade 1.
        EXPECT_EQ(hall->FameRef, 6 - no);
        EXPECT_EQ(hall->RecordList.size(), 3u);
        EXPECT_EQ(hall->Comment->CommentList.size(), 6u);
    }
    EXPECT_EQ(ResultOf(Make<FameHallRecordReq>(6)), "BadHallNo");
    // Carries the turn that the loop read last. The texts to be refused are tried first, because
    // an accepted comment starts the waiting time, and "Again" is then refused for that reason.
    auto comment = [&](std::string text) { return Make<FameHallCommentAddReq>(turn, 1, text); };
    EXPECT_EQ(ResultOf(comment("moron")), "BadCommentText");
    EXPECT_EQ(ResultOf(comment(std::string(61, 'a'))), "BadUnicodeLength");
    EXPECT_EQ(ResultOf(comment("Hooray | for you")), "Success");
    EXPECT_EQ(ResultOf(comment("Again")), "BadCommentAddCoolTime");
    auto comments = Ask<FameHallCommentAck>(Make<FameHallCommentReq>(turn, 1))->Comment->CommentList;
    // A new comment is appended, so it is the last of the list.
    EXPECT_EQ(comments[comments.size() - 1]->Text, "Hooray | for you");
    service->Skip(Days(7));
    // A week later the hall has its six comments again, without the one added here.
    EXPECT_EQ(Ask<FameHallRecordAck>(Make<FameHallRecordReq>(1))->Hall->Comment->CommentList.size(), 6u);
}

TEST_F(RankingRulesTest, EachMemberCollectsTheGuildsRewardForLastWeekOnce) {
    constexpr auto Puzzle = Blueprint::GuildRankingCategory::PuzzlePoint;
    // Prepares the player for founding a guild, which the rest of the test needs.
    AtHome([] {
        Me().AvatarLevel->Level = 20;
        Earn(Coin, 10000);
    });
    Enter();
    auto founding = Make<GuildAddReq>(std::string("Sunrise"), std::string("Hello!"), Make<GuildEmblem>(1, 1, 1, 1),
        std::string("en"), 16, GuildJoinType::Auto);
    int64_t guild = Ask<GuildAddAck>(founding)->Guild->GuildId;
    // The points go to the guild, not to the player, so the result after the week belongs to the
    // guild.
    AtHome([=] { AddGuildScore(guild, Puzzle, 100000); });
    auto results = [&] {
        return Ask<GuildRankingResultRecordAck>(Make<GuildRankingResultRecordReq>(guild))->ResultRecordList;
    };
    EXPECT_EQ(results().size(), 0u) << "the week isn't over";
    service->Skip(Days(7));
    ASSERT_EQ(results().size(), 1u);
    EXPECT_EQ(results()[0]->Rank, 1);
    auto collect =
        Make<GuildRankingRewardCollectReq>(guild, Blueprint::GuildRankingPeriod::Weekly, Puzzle, results()[0]->TurnId);
    // A copy, so that the wrong category doesn't get into the request that is used again below.
    auto unknown = New<GuildRankingRewardCollectReq>(*collect);
    unknown->Category = Blueprint::GuildRankingCategory(1000);
    EXPECT_EQ(ResultOf(unknown), "BadCategory");
    // The request still carries the turn read a week ago. It has to stay valid when another week
    // has ended in the meantime.
    service->Skip(Days(7)); // with the results on the screen
    EXPECT_EQ(ResultOf(collect), "Success");
    EXPECT_EQ(ResultOf(collect), "BadRewardCollectState");
    // Asks anew at each call, so the last check sees the changed membership.
    auto ranking = [&] {
        return Ask<GuildRankingRecordAck>(
            Make<GuildRankingRecordReq>(guild, Blueprint::GuildRankingPeriod::All, Puzzle))
            ->GuildRanking;
    };
    EXPECT_EQ(ranking()->RecordList[0]->GuildId, guild);
    EXPECT_EQ(ranking()->MyGuildId, guild);
    // Turns the founder into an applicant directly in the stored guild. The ranking must then no
    // longer name it as the player's own.
    AtHome([] { MemberOf(*JoinedOrAppliedGuildOf(MyId()), MyId())->MemberState = GuildMemberState::JoinPending; });
    EXPECT_EQ(ranking()->MyGuildId, 0) << "the player has only applied";
}
}
