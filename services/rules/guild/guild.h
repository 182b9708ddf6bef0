// The guilds: six are the cast's from the beginning, others are founded by players. Under a guild's number stand
//   Guild          what it is, who is in it, and what they have said
//   GuildJoinAck   what they ask of each other, and their common store
//   GuildPuzzle    the pictures that they fill: puzzle_rules.cpp
// What is only one member's, as his counters, stands in his bag. Each Arrival brings him the rest.
#pragma once
#include "protocol/guild.h"
#include "protocol/guild_storage.h"
#include "services/rules/player.h"

namespace Rules {
int Constant(Blueprint::GuildConstantType key);

Ref<Guild> GuildOf(int64_t player);  // also the one to which he has applied; null: none
std::vector<Ref<Guild>> AllGuilds(); // the cast's first
Ref<GuildMember> MemberOf(const Guild& guild, int64_t player);
std::vector<Ref<GuildMember>> Joined(const Guild& guild);
GuildJoinAck& GoodsOf(const Guild& guild);

// For requests of members. Who is none, or no longer, loses the guild in his client.
Guild& MyGuild(int64_t claimedId);
void NeedGrade(const Guild& guild, GuildMemberGrade least); // of MyId()

// To all who are in the guild or have applied, wherever they are. Who acts hears it with his answer.
void TellGuild(const Guild& guild, Ref<Record> change);
// As TellGuild, but who acts gets a notification when his answer has no place for the change.
void TellWholeGuild(const Guild& guild, Ref<Record> change);
void AddGuildExp(Guild& guild, int exp, int64_t by = MyId());
std::string NameOf(const Guild& guild);      // as MyId() reads it; its Name is in the language of who was there first
std::string PromotionOf(const Guild& guild); // as MyId() reads it

// In what players are told of another: Resident and AvatarPreview.
template<class Shown> void ShowGuildOf(int64_t player, Shown& shown) {
    auto guild = GuildOf(player);
    auto member = guild ? MemberOf(*guild, player) : nullptr;
    if (!member || member->MemberState != GuildMemberState::Joined) guild = Make<Guild>();
    shown.GuildId = guild->GuildId;
    shown.GuildLv = guild->GuildLv;
    shown.GuildName = NameOf(*guild);
    shown.Emblem = guild->Emblem;
}

// A simulated member has the time of a member who was there all along: what he would have done since the last time.
struct MembersCatchUp {
    Guild& guild;
    DateTime since;                          // until Now()
    std::vector<Ref<GuildMember>> simulated; // those who have joined
};
std::vector<DateTime> MomentsIn(const MembersCatchUp& span, TimeSpan period, int most); // that fall into it

// A player comes into a guild or leaves one: each subject gives him what he needs, or takes it away. Of the simulated ones
// only the leaving is told.
struct GuildEntered {
    Guild& guild;
    int64_t player;
};
struct GuildLeft {
    Guild& guild;
    int64_t player;
    const GuildMember& member; // what he was there
};

// The last member has dissolved it. Its number is free again, so nothing may stay under it.
struct GuildDissolved {
    int64_t guild;
};
}
