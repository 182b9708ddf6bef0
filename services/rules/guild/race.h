// The races between the guilds. A turn lasts two days: one of racing, and one in which the rewards are collected. A guild's
// race stands under its number, together with what each member has done in it.
#pragma once
#include "protocol/guild_race.h"
#include "services/rules/guild/guild.h"

namespace Rules {
struct RaceTurn {
    int64_t no;
    DateTime startAt, endAt, rewardExpireAt;
};
RaceTurn TurnOf(int64_t no);
RaceTurn PresentTurn();

// Null: nobody has opened it.
Ref<GuildRace> RaceOf(const Guild& guild, int64_t turn);
// The guild's race, once simulated members have caught up with their work. What is undone at its end has failed.
Ref<GuildRace> RaceUpToDate(const Guild& guild, int64_t turn);
Ref<GuildRace> PresentRace(const Guild& guild);

bool TakesPart(const GuildMember& member, const RaceTurn& turn); // he was there when it began

// How the guilds of a race stand, the best first. Of equal scores the earlier one is the better.
struct Standing {
    Ref<Guild> guild;
    int64_t score;
    DateTime scoreAt;
    std::vector<int> orders = {}; // of a simulated guild: the points of each
};
Standing StandingAtOpening(Ref<Guild> guild, const GuildRace& race); // where others have seen the guild until now
std::vector<Standing> StandingsOf(const Guild& guild, const GuildRace& race, DateTime at);

struct RaceResult {
    std::vector<Standing> standings;
    int rank = 0; // of the guild; 0: it has no points
    Ref<Blueprint::GuildRaceLeaguePromotion> promotion;
    GuildRaceUpDown move = GuildRaceUpDown::Stay;
};
RaceResult ResultOf(const Guild& guild, const GuildRace& race);
int LeagueAfter(const Guild& guild, const GuildRace& race);
List<Ref<AvatarGuildRaceReward>> BoxesFor(int64_t player, const GuildRace& race); // one for each that was reached
}
