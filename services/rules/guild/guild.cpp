/*
 * Founds the guilds of the simulated players, and gives the other guild rules their common tools:
 * finding guilds and members, checking rights, telling members about changes, and adding
 * experience. Searches by player go through AllGuilds, which founds the missing guilds first. A
 * request usually needs MyGuild before NeedGrade, because the latter expects a member. Guilds from
 * the table are recognised by their number, and their texts are translated when they are read.
 */
#include "services/rules/guild/guild.h"
#include "engine/device/culture.h"
#include "engine/object/parse.h"
#include "protocol/avatar.h"
#include "services/rules/guild/guild_scores.h"
#include "services/rules/people/friend_entries.h"

namespace Rules {
// The table holds its values as text. One that doesn't begin with a number makes stoi throw.
int Constant(Blueprint::GuildConstantType key) { return std::stoi(Row<Blueprint::GuildConstant>(key)->Value); }

// ---- the guilds of simulated players

namespace {
struct Beginning {
    const char *name, *promotion; // in both languages, for Translated
    const char* tag;
    int form, badge, pattern, color;
    int level, exp, joinLevel;
    GuildJoinType type;
};
using enum GuildJoinType;
// The position plus one is the GuildId, and also the number that foundedGuild refers to.
// Reordering the rows would give stored guilds the names and texts of others.
constexpr Beginning beginnings[] = {
    {"Plum Blossom | 李花树下", "Tea, plums and a helping hand. | 喝茶、尝李子、互相帮忙。", "PLUM1", 6, 4, 2, 5, 4,
        300, 16, Auto},
    {"Early Birds | 早起的鸟儿", "Up before the sun. | 太阳还没出来就起床。", "BIRD2", 1, 7, 3, 1, 3, 250, 16, Auto},
    {"Highflyers | 展翅高飞", "For farmers with a big barn. | 欢迎有大货仓的农夫。", "HIGH3", 8, 6, 4, 8, 5, 900, 25,
        Auto},
    {"The Anglers | 钓鱼翁", "Quiet, please. | 请安静，鱼来了。", "FISH4", 2, 10, 1, 7, 3, 100, 16, Manual},
    {"Sunny Side | 向阳坡", "Siesta first, harvest later. | 先午睡，再收割。", "SUNY5", 2, 7, 5, 4, 4, 800, 16, Auto},
    {"Mill and Meadow | 磨坊与草地", "There is always bread. | 这里总有面包吃。", "MILL6", 1, 12, 6, 3, 3, 500, 16,
        Auto},
};

Ref<GuildMember> NewMember(int64_t player, GuildMemberState state, GuildMemberGrade grade, DateTime joinAt) {
    auto known = PreviewOf(player);
    auto member = Make<GuildMember>(player, state, known->LevelPoint, known->Nickname, grade, joinAt);
    member->MemberHead = known->Head;
    return member;
}

void MakeGuildsOfCast() {
    // The first guild stands for all of them: if it is stored, none is founded again, so a row
    // added later has no effect on existing data.
    if (FindStored<Guild>(1)) return;
    const DateTime foundedAt = Now() - Days(30);
    for (int number = 1; auto& beginning : beginnings) {
        auto& guild = StoredOrNew<Guild>(number);
        guild.GuildId = number;
        guild.GuildLv = int16_t(beginning.level);
        guild.GuildExp = beginning.exp;
        guild.Name = Translated(beginning.name);
        guild.Tag = beginning.tag;
        guild.Emblem = Make<GuildEmblem>(beginning.form, beginning.badge, beginning.pattern, beginning.color);
        guild.ChatLangCode = "en";
        guild.JoinLevel = int16_t(beginning.joinLevel);
        guild.JoinType = beginning.type;
        guild.LeagueRef = guild.StorageRef = 1;
        // The first person found for a guild becomes its master, so the order of SimulatedPlayers
        // decides.
        for (auto& person : SimulatedPlayers())
            if (person.foundedGuild == number)
                Add(guild.MemberList,
                    NewMember(person.id, GuildMemberState::Joined,
                        guild.MemberList.empty() ? GuildMemberGrade::Master : GuildMemberGrade::Normal, foundedAt));
        ++number;
    }
}
}

std::vector<Ref<Guild>> AllGuilds() {
    MakeGuildsOfCast();
    std::vector<Ref<Guild>> guilds;
    for (int64_t number : StoredNumbers<Guild>()) guilds.push_back(FindStored<Guild>(number));
    return guilds;
}

// The stored name is in the language of the founding. While it still matches the table, it is
// translated anew; after a renaming it no longer matches and is returned as it is.
std::string NameOf(const Guild& guild) {
    const size_t index = size_t(guild.GuildId - 1); // out of range for guilds of real players, and for 0
    bool isOfCast = index < std::size(beginnings) && MatchesEitherLanguage(beginnings[index].name, guild.Name);
    return isOfCast ? Translated(beginnings[index].name) : std::string(guild.Name);
}

bool IsOfCast(const Guild& guild) { return guild.GuildId <= int64_t(std::size(beginnings)); }

// Ignores case. A guild from the table answers to its founding name in both languages, even after
// it has been renamed.
bool IsNamed(const Guild& guild, const std::string& name) {
    return Culture::Invariant()->EqualsIgnoringCase(NameOf(guild), name) ||
           (IsOfCast(guild) && MatchesEitherLanguage(LowerCase(beginnings[guild.GuildId - 1].name), LowerCase(name)));
}

// The founding leaves Promotion empty, so an empty text in these guilds means the one from the
// table.
std::string PromotionTextOf(const Guild& guild) {
    bool isAsFounded = guild.Promotion.empty() && IsOfCast(guild);
    return isAsFounded ? Translated(beginnings[guild.GuildId - 1].promotion) : std::string(guild.Promotion);
}

// ---- guilds and their members

Ref<GuildMember> MemberOf(const Guild& guild, int64_t player) {
    return Find(guild.MemberList, &GuildMember::MemberId, player);
}

// MemberList also holds applicants. The first guild that lists the player is returned, so this
// relies on nobody being listed in two.
Ref<Guild> JoinedOrAppliedGuildOf(int64_t player) {
    for (auto& guild : AllGuilds())
        if (MemberOf(*guild, player)) return guild;
    return nullptr;
}

Ref<Guild> JoinedGuildOf(int64_t player) {
    auto guild = JoinedOrAppliedGuildOf(player);
    return guild && MemberOf(*guild, player)->MemberState == GuildMemberState::Joined ? guild : nullptr;
}

std::vector<Ref<GuildMember>> JoinedMembers(const Guild& guild) {
    std::vector<Ref<GuildMember>> joined;
    for (auto& member : guild.MemberList)
        if (member->MemberState == GuildMemberState::Joined) joined.push_back(member);
    return joined;
}

GuildJoinAck& RequestsAndStorageOf(const Guild& guild) { return StoredOrNew<GuildJoinAck>(guild.GuildId); }

// The client may still show a guild that the player has left or been removed from, so the claimed
// number is compared with the current membership.
Guild& MyGuild(int64_t claimedId) {
    auto guild = JoinedGuildOf(MyId());
    if (!guild || guild->GuildId != claimedId) throw Refusal{{"KickedOutFromGuild"}};
    return *guild;
}

// Call MyGuild first: the current player must be in the list, as the entry is used without a check
// for null.
void NeedGrade(const Guild& guild, GuildMemberGrade lowest) {
    if (MemberOf(guild, MyId())->MemberGrade < lowest)
        throw Refusal{{"BadMemberGrade", "BadMinMemberGrade", "CannotKickMember"}};
}

// Applicants are told too. The current player gets the change with Tell if CanTell accepts its
// type, and otherwise not at all; TellGuildAndMe fills that gap with Notify.
void TellGuild(const Guild& guild, Ref<Record> change) {
    for (auto& member : guild.MemberList)
        if (member->MemberId != MyId() && !IsSimulated(member->MemberId)) Notify(member->MemberId, change);
    if (MemberOf(guild, MyId()) && detail::CanTell(change->type())) Tell(change);
}

void TellGuildAndMe(const Guild& guild, Ref<Record> change) {
    TellGuild(guild, change);
    if (MemberOf(guild, MyId()) && !detail::CanTell(change->type())) Notify(MyId(), change);
}

void AddGuildExp(Guild& guild, int exp, int64_t by) {
    if (exp <= 0) return;
    AddGuildScore(guild.GuildId, Blueprint::GuildRankingCategory::ExpPoint, exp);
    const int levelBefore = guild.GuildLv;
    guild.GuildExp += exp;
    // GuildExp counts from the start of the current level, and one gain can cross several. If
    // levels 3 and 4 need 100 and 200, a guild at level 3 with 80 that gains 250 has 330, then 230
    // at level 4, and ends with 30 at level 5. A missing row or a requirement of 0 ends the climb.
    for (auto row = Row<Blueprint::Guild>(guild.GuildLv); row && row->GuildExp > 0 && guild.GuildExp >= row->GuildExp;
        row = Row<Blueprint::Guild>(guild.GuildLv)) {
        guild.GuildExp -= row->GuildExp;
        ++guild.GuildLv;
    }
    if (guild.GuildLv == levelBefore)
        return TellGuildAndMe(guild, Make<GuildChangeExp>(guild.GuildId, guild.GuildExp, exp, by));
    TellGuildAndMe(guild,
        Make<GuildChangeLevel>(guild.GuildId, guild.GuildLv, guild.GuildLv - levelBefore, guild.GuildExp, exp, by));
}

// Returns the multiples of the period after span.since, oldest first. With a period of 10, since 5
// and now 37, these are 10, 20 and 30. Walking backwards makes maxCount drop the oldest: with 2,
// 20 and 30 remain. The multiples don't depend on when the call is made, so consecutive spans
// neither repeat nor shift a moment.
std::vector<DateTime> MomentsIn(const MembersCatchUp& span, TimeSpan period, int maxCount) {
    std::vector<DateTime> moments;
    for (DateTime at{Now().ticks / period.ticks * period.ticks}; at > span.since && int(moments.size()) < maxCount;
        at = at - period)
        moments.push_back(at);
    std::ranges::reverse(moments);
    return moments;
}
}
