// The guilds. Six were founded by simulated players, the others by real players. These records belong to a guild:
//   Guild          its description, members and chat
//   GuildJoinAck   the goods that its members request from each other, and its storage
//   GuildPuzzle    the pictures that its members fill: puzzle_rules.cpp
//   GuildRace      its race against other guilds: race.h
// What belongs to a single member, such as their counters, is in the member's bag. Each Arrival copies the rest there.
#pragma once
#include "protocol/guild.h"
#include "protocol/guild_storage.h"
#include "services/rules/player.h"

namespace Rules {
int Constant(Blueprint::GuildConstantType key);

Ref<Guild> JoinedOrAppliedGuildOf(int64_t player); // null: the player is in no guild, and has applied to none
Ref<Guild> JoinedGuildOf(int64_t player);          // null: the player is in no guild, but may have applied to one
std::vector<Ref<Guild>> AllGuilds();               // those of simulated players first
bool IsOfCast(const Guild& guild);                 // founded by simulated players, one of whom always leads it
Ref<GuildMember> MemberOf(const Guild& guild, int64_t player);
std::vector<Ref<GuildMember>> JoinedMembers(const Guild& guild);
GuildJoinAck& RequestsAndStorageOf(const Guild& guild);

// Returns the guild of MyId(). Refuses if it isn't `claimedId`, or if the player is no longer a member. The client then
// shows an alert and removes the guild from its data.
Guild& MyGuild(int64_t claimedId);
void NeedGrade(const Guild& guild, GuildMemberGrade lowest); // refuses if MyId() has a lower grade

// Notifies everyone who is in the guild or has applied to it, in any town. MyId() gets the change with the response, if
// that has a list for it.
void TellGuild(const Guild& guild, Ref<Record> change);
// Like TellGuild, but MyId() gets a notification if the response has no list for the change.
void TellGuildAndMe(const Guild& guild, Ref<Record> change);
void AddGuildExp(Guild& guild, int exp, int64_t by = MyId());
std::string NameOf(const Guild& guild);          // in the language of MyId(); `guild.Name` may be in another one
std::string PromotionTextOf(const Guild& guild); // in the language of MyId()
bool IsNamed(const Guild& guild, const std::string& name); // in either language; ignores case

// Fills in the player's guild. `shown` is what other players see of the player: a Resident or an AvatarPreview.
template<class Shown> void FillInGuild(int64_t player, Shown& shown) {
    auto guild = JoinedGuildOf(player);
    if (!guild) guild = Make<Guild>();
    shown.GuildId = guild->GuildId;
    shown.GuildLv = guild->GuildLv;
    shown.GuildName = NameOf(*guild);
    shown.Emblem = guild->Emblem;
}

// Time has passed in the guild. Listeners do what its simulated members would have done meanwhile.
struct MembersCatchUp {
    Guild& guild;
    DateTime since;                          // the start of the span, which ends at Now()
    std::vector<Ref<GuildMember>> simulated; // excluding applicants
};
// Returns the latest multiples of `period` within `span`, in ascending order, and no more than `maxCount`.
std::vector<DateTime> MomentsIn(const MembersCatchUp& span, TimeSpan period, int maxCount);

// A player has joined a guild or applied to it, or is leaving it. Listeners give the player what members need, or take
// it away. GuildEntered isn't announced for simulated players.
struct GuildEntered {
    Guild& guild;
    int64_t player;
};
struct GuildLeft {
    Guild& guild;
    int64_t player;
    const GuildMember& member; // the player's former entry in the guild
};

// The last member has dissolved the guild. Listeners delete what is stored under its number, because another guild may
// get that number.
struct GuildDissolved {
    int64_t guild;
};
}
