// The races between the guilds. A turn lasts two days: one for the race, and one for collecting the rewards. The race
// of each guild is stored under its RaceId, and so is what each member has done in it.
#pragma once
#include "protocol/guild_race.h"
#include "services/rules/guild/guild.h"

namespace Rules {
struct RaceTurn {
    int64_t no;
    DateTime startAt, endAt, rewardExpireAt;
};
RaceTurn RaceTurnOf(int64_t no);
RaceTurn CurrentRaceTurn();

// Returns null if nobody has opened the race.
Ref<GuildRace> RaceOf(const Guild& guild, int64_t turn);
// Returns the guild's race after simulated members have caught up with their work. Once the race has ended, its
// unfinished tasks have failed.
Ref<GuildRace> UpdateRace(const Guild& guild, int64_t turn);
Ref<GuildRace> UpdateCurrentRace(const Guild& guild);

bool CanTakePart(const GuildMember& member, const RaceTurn& turn); // true if the member had joined when the turn began

// A guild's score in a race. Standings are sorted from best to worst; if scores are equal, the earlier one is better.
struct Standing {
    Ref<Guild> guild;
    int64_t score;
    DateTime scoreAt;
    std::vector<int> orders = {}; // the points of each completed order; only for simulated guilds
};
// Returns the guild's standing as other guilds see it until one of its members opens the race.
Standing StandingAtOpening(Ref<Guild> guild, const GuildRace& race);
std::vector<Standing> StandingsOf(const Guild& guild, const GuildRace& race, DateTime at);

struct RaceResult {
    std::vector<Standing> standings;
    int rank = 0; // the guild's rank; 0: it has no points
    Ref<Blueprint::GuildRaceLeaguePromotion> promotion;
    GuildRaceUpDown move = GuildRaceUpDown::Stay;
};
RaceResult ResultOf(const Guild& guild, const GuildRace& race);
int LeagueAfter(const Guild& guild, const GuildRace& race);
// Returns the reward boxes that the guild's score has reached.
List<Ref<AvatarGuildRaceReward>> RewardBoxesFor(int64_t player, const GuildRace& race);
}
