// The rankings of guilds, by their weekly and all-time scores.
#include "protocol/guild_puzzle.h"
#include "services/rules/events/event_records.h"
#include "services/rules/guild/guild.h"
#include "services/rules/guild/guild_scores.h"
#include "services/rules/people/rankings.h"

namespace Rules {
using GuildCategory = Blueprint::GuildRankingCategory;
using GuildPeriod = Blueprint::GuildRankingPeriod;

static constexpr GuildCategory guildCategories[] = {
    GuildCategory::ExpPoint, GuildCategory::RacePoint, GuildCategory::PuzzlePoint};

static void NeedCategory(GuildCategory category) {
    Need(std::ranges::count(guildCategories, category) == 1, GuildRankingResult::BadCategory);
}

static std::vector<Ref<GuildRankingRecord>> GuildStandings(GuildCategory category, int64_t weekNo) {
    std::vector<Ref<GuildRankingRecord>> standings;
    for (auto& guild : AllGuilds())
        standings.push_back(Make<GuildRankingRecord>(/*Rank=*/0, ScoreOfGuild(guild->GuildId, category, weekNo),
            guild->GuildId, NameOf(*guild), guild->GuildLv, int(JoinedMembers(*guild).size())));
    std::ranges::sort(standings,
        [](auto& a, auto& b) { return std::pair(-a->Score, a->GuildId) < std::pair(-b->Score, b->GuildId); });
    for (int rank = 1; auto& record : standings) record->Rank = rank++;
    return standings;
}

RULE(GuildRankingRecord) {
    NeedCategory(req.Category);
    bool isWeekly = req.Period == GuildPeriod::Weekly;
    auto& ranking = *(ack.GuildRanking = Make<GuildRanking>(isWeekly ? WeekNo() : AllWeeks));
    ranking.TurnCloseAt = StartOfWeek(WeekNo() + 1);
    for (auto& record : GuildStandings(req.Category, isWeekly ? WeekNo() : AllWeeks)) Add(ranking.RecordList, record);
    if (auto mine = JoinedGuildOf(MyId())) ranking.MyGuildId = mine->GuildId;
    ranking.ExpireAt = std::min(ranking.TurnCloseAt,
        Now() + Seconds(Constant(isWeekly ? Blueprint::GuildConstantType::GuildRankingWeeklyUpdateIntervalSec
                                          : Blueprint::GuildConstantType::GuildRankingAllUpdateIntervalSec)));
    for (auto [id, row] : Table<Blueprint::GuildRanking>())
        if (row->Period == req.Period && row->Category == req.Category)
            Add(ranking.RankingRewardList, RecordFromRow<GuildRankingReward>(*row));
}

// ---- the results of past weeks

// The results are calculated on request. Only the last week for which a member has collected the reward is stored.

static Ref<GuildRankingResultRecord> MemberRecordIn(GuildCategory category, int64_t player = MyId()) {
    auto kept = StoredOrNew<GuildRankingResultRecordAck>(player).ResultRecordList;
    auto mine = Find(kept, &GuildRankingResultRecord::Category, category);
    return mine ? mine : Add(kept, Make<GuildRankingResultRecord>(GuildPeriod::Weekly, category));
}

// Returns null if the member joined after that week or has only applied, or if the guild didn't score in it.
static Ref<GuildRankingResultRecord> ResultFor(
    const Guild& guild, const GuildMember& member, GuildCategory category, int64_t weekNo) {
    if (member.MemberState != GuildMemberState::Joined || member.JoinAt >= StartOfWeek(weekNo + 1)) return nullptr;
    for (auto& record : GuildStandings(category, weekNo)) {
        if (record->GuildId != guild.GuildId || record->Score == 0) continue;
        auto result = Make<GuildRankingResultRecord>(GuildPeriod::Weekly, category, weekNo, record->Rank);
        result->RewardTurnId = MemberRecordIn(category, member.MemberId)->RewardTurnId;
        if (auto prize = PrizeFor<Blueprint::GuildRanking>(record->Rank, category))
            result->RankingReward = RecordFromRow<GuildRankingReward>(*prize);
        return result;
    }
    return nullptr;
}

static Ref<GuildRankingResultRecord> MyResultIn(GuildCategory category, int64_t weekNo) {
    auto guild = JoinedGuildOf(MyId());
    return guild ? ResultFor(*guild, *MemberOf(*guild, MyId()), category, weekNo) : nullptr;
}

RULE(GuildRankingResultRecord) {
    for (auto category : guildCategories)
        if (auto result = MyResultIn(category, WeekNo() - 1)) Add(ack.ResultRecordList, result);
}

// Also accepts the week before last, because a new week may have begun while the player was looking at the results.
RULE(GuildRankingRewardCollect) {
    NeedCategory(req.Category);
    Need(req.TurnId == WeekNo() - 1 || req.TurnId == WeekNo() - 2, GuildRankingResult::BadTrunId);
    auto result = Need(MyResultIn(req.Category, req.TurnId), GuildRankingResult::BadRewardData);
    Need(result->RankingReward, GuildRankingResult::BadTrunId);
    Need(result->RewardTurnId < result->TurnId, GuildRankingResult::BadRewardCollectState);
    MemberRecordIn(req.Category)->RewardTurnId = req.TurnId;
    GainRewards(*PrizeFor<Blueprint::GuildRanking>(result->Rank, req.Category));
    Tell(Make<GuildRankingChangeMemberReward>(GuildPeriod::Weekly, req.Category, req.TurnId));
}

// Mails a player who has left the guild the rewards for last week that they haven't collected.
ON(GuildLeft) {
    if (IsSimulated(event.player)) return;
    std::vector<Ref<Record>> earned;
    for (auto category : guildCategories) {
        auto result = ResultFor(event.guild, event.member, category, WeekNo() - 1);
        if (result && result->RankingReward && result->RewardTurnId < result->TurnId)
            earned.push_back(result->RankingReward);
    }
    MailUncollected(earned, event.player);
}
}
