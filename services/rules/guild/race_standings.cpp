// Which guilds race against each other, their scores and their rewards. Repeated requests draw the same random numbers.
#include "protocol/mail.h"
#include "services/rules/guild/race.h"

namespace Rules {
using enum Blueprint::GuildConstantType;

static Ref<Blueprint::GuildRaceLeague> LeagueOf(const GuildRace& race) {
    // Each later use follows this pointer without a null check, so the race must name a league
    // that exists in the table.
    return Row<Blueprint::GuildRaceLeague>(race.LeagueRef);
}

// ---- simulated guilds

static int PointsOf(const Blueprint::GuildRaceLeague& league, unsigned draw) {
    // The ratios are weights and needn't add up to 100, but their sum mustn't be 0. With weights
    // 5, 3 and 2, a draw of 17 gives grade 7, which is past 5 but below 8 and so earns 100 points.
    const int grade = int(draw % unsigned(league.OrderEasyRatio + league.OrderMediumRatio + league.OrderHardRatio));
    return grade < league.OrderEasyRatio ? 60 : grade < league.OrderEasyRatio + league.OrderMediumRatio ? 100 : 160;
}

// A simulated guild completes about as many orders as one keen player, at any hour of the day.
static Standing SimulatedStanding(Ref<Guild> guild, const GuildRace& race, DateTime at) {
    const RaceTurn turn = RaceTurnOf(race.TurnId);
    auto league = LeagueOf(race);
    // The seed doesn't depend on `at`, so a later request replays the same orders and lets more of
    // them through.
    auto dice = DiceOf(guild->GuildId, turn.startAt);
    const int share = 30 + int(dice() % 101u); // percent
    Standing standing{guild, 0, turn.startAt};
    for (int left = std::max(1, league->OrderCount * share / 100); left > 0; --left) {
        DateTime doneAt = turn.startAt + Seconds(double(dice() % unsigned((turn.endAt - turn.startAt).Seconds())));
        int points = PointsOf(*league, dice());
        // Both draws come before this skip. Otherwise, the numbers used for later orders would
        // depend on `at`. The loop can't stop here, because the orders aren't drawn in order of
        // time.
        if (doneAt > at) continue;
        standing.score += points;
        standing.orders.push_back(points);
        standing.scoreAt = std::max(standing.scoreAt, doneAt);
    }
    return standing;
}

// ---- the standings

Standing StandingAtOpening(Ref<Guild> guild, const GuildRace& race) {
    return IsOfCast(*guild) ? SimulatedStanding(guild, race, Now()) : Standing{guild, 0, Now()};
}

std::vector<Standing> StandingsOf(const Guild& guild, const GuildRace& race, DateTime at) {
    const size_t places = size_t(Constant(GuildRaceJoinGuildCountMax));
    // The guild's own entry goes in first, so the limit on places can't push it out.
    std::vector<Standing> standings{{FindStored<Guild>(guild.GuildId), race.Score, race.ScoreAt}};
    std::vector<Ref<Guild>> simulated;
    for (auto& other : AllGuilds()) {
        if (other->GuildId == guild.GuildId) continue;
        auto theirs = UpdateRace(*other, race.TurnId);
        // A guild of the cast that does race in this league counts with its real score, not a
        // simulated one.
        if (theirs && theirs->LeagueRef == race.LeagueRef && standings.size() < places)
            standings.push_back({other, theirs->Score, theirs->ScoreAt});
        else if (IsOfCast(*other))
            simulated.push_back(other); // even if its members race in another league
    }
    for (auto& other : simulated)
        if (standings.size() < places) standings.push_back(SimulatedStanding(other, race, at));
    // If scores are equal, the guild that reached its score first ranks higher.
    std::ranges::stable_sort(
        standings, [](auto& a, auto& b) { return a.score != b.score ? a.score > b.score : a.scoreAt < b.scoreAt; });
    return standings;
}

RaceResult ResultOf(const Guild& guild, const GuildRace& race) {
    RaceResult result;
    // Simulated guilds are scored as of the end of the turn, so the result doesn't depend on when
    // it is requested.
    result.standings = StandingsOf(guild, race, RaceTurnOf(race.TurnId).endAt);
    int withPoints = 0;
    for (auto& standing : result.standings) {
        if (standing.score > 0) ++withPoints;
        // A guild without points gets no rank. With scores of 300, 200 and 0, the second guild has
        // rank 2 and `withPoints` ends at 2.
        if (standing.score > 0 && standing.guild->GuildId == guild.GuildId) result.rank = withPoints;
    }
    result.promotion = RowWith(&Blueprint::GuildRaceLeaguePromotion::GuildCount, int16_t(withPoints));
    auto row = result.promotion;
    const int lastLeague = int(Table<Blueprint::GuildRaceLeague>().size());
    const bool rises = row && result.rank > 0 && result.rank <= row->UpMax;
    // A guild without a rank falls even if no promotion row fits. A `DownMin` of 0 means that no
    // ranked guild falls.
    const bool falls = !result.rank || (row && row->DownMin > 0 && result.rank >= row->DownMin);
    if (rises && race.LeagueRef < lastLeague) result.move = GuildRaceUpDown::Up;
    if (falls && race.LeagueRef > 1) result.move = GuildRaceUpDown::Down;
    return result;
}

int LeagueAfter(const Guild& guild, const GuildRace& race) {
    auto move = ResultOf(guild, race).move;
    return race.LeagueRef + (move == GuildRaceUpDown::Up) - (move == GuildRaceUpDown::Down);
}

// ---- the reward boxes

static Ref<AvatarGuildRaceReward> ContentOf(int box, unsigned draw) {
    using enum Blueprint::GuildRacePointRewardItemType;
    constexpr int gachaTicket = 3000, friendshipTicket = 4001;
    constexpr int goods[] = {20303, 20312, 20322, 20331, 20341, 20333};
    // The remainder picks the kind of reward and the quotient picks the goods. For box 3, a draw
    // of 23 gives 3 and 5, which is five pieces of the last of the goods.
    switch (draw % 4) {
    case 0: return Make<AvatarGuildRaceReward>(box, Crystal, Make<RewardItem>(0, 1 + box / 2));
    case 1: return Make<AvatarGuildRaceReward>(box, Ticket, Make<RewardItem>(gachaTicket, 1));
    case 2: return Make<AvatarGuildRaceReward>(box, Ticket, Make<RewardItem>(friendshipTicket, 2 + box));
    }
    return Make<AvatarGuildRaceReward>(box, Stuff, Make<RewardItem>(goods[draw / 4 % std::size(goods)], 2 + box));
}

List<Ref<AvatarGuildRaceReward>> RewardBoxesFor(int64_t player, const GuildRace& race) {
    auto boxes = New<List<Ref<AvatarGuildRaceReward>>>();
    auto dice = DiceOf(player, RaceTurnOf(race.TurnId).startAt);
    for (auto [box, row] : Table<Blueprint::GuildRacePointReward>()) {
        // Draws for locked boxes too, so that a box keeps its content when a higher score unlocks
        // others.
        const unsigned draw = dice();
        if (row->LeagueLimit <= race.LeagueRef && row->RacePoint <= race.Score) boxes.push_back(ContentOf(box, draw));
    }
    return boxes;
}
}
