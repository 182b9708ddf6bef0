/*
 * Holds what the client knows about the player's guild and answers questions about membership,
 * donations and storage. Setters store what the server sent, and the queries work it out anew on
 * each call. Membership rests on MyMember, which looks for the player in the guild's member list,
 * so HasGuild, HasJoinGuild, ImManager and Id follow that list and not just whether Guild is set.
 * Limits come from the GuildConstant table and are combined with the player's own counters and
 * their reset times.
 */
#include "state/guild/guild_data.h"
#include "core/game/server_clock.h"
#include "engine/object/parse.h"
#include "foundation/log/log_channels.h"
#include "protocol/guild.h"
#include "protocol/guild_storage.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/chat_data.h"

GuildData::GuildData() {
    // Passing null makes each setter store an empty object or list. The queries below use these
    // fields without a null check, so they must be filled from the start.
    SetGuildSupport(nullptr);
    SetGuildSupportList(nullptr);
    SetGuildStorage(nullptr);
    SetGuildStorageItemList(nullptr);
}

Ref<GuildData> GuildData::Mine() { return DataManager::Instance().MyAvatar->Guild; }

int32_t GuildData::GetGuildConstantInt(Blueprint::GuildConstantType constantKey) {
    int32_t value = 0;
    auto row = Row<Blueprint::GuildConstant>(constantKey);
    if (!row)
        DCon::LogError("GuildConstant {0} is not found.", Name(constantKey));
    else if (!Parse(row->Value, value))
        DCon::LogError("GuildConstant {0} is not valid ingeter string:{1}", Name(constantKey), row->Value);
    return value;
}

void GuildData::SetGuildSupport(Ref<Orvo::AvatarGuildSupport> support) { AvatarGuildSupport = OrNew(support); }

void GuildData::SetGuildSupportList(List<Ref<Orvo::GuildSupport>> list) { GuildSupportList = OrEmpty(list); }

void GuildData::SetGuildStorage(Ref<Orvo::AvatarGuildStorage> storage) { AvatarGuildStorage = OrNew(storage); }

void GuildData::SetGuildStorageItemList(List<Ref<Orvo::GuildStorageItem>> list) {
    GuildStorageItemList = OrEmpty(list);
}

void GuildData::SetGuild(Ref<Orvo::Guild> guild) {
    Guild = guild;
    // Leaving a guild drops what belongs to the guild. AvatarGuildSupport and AvatarGuildStorage
    // stay, since they hold the player's own counters and reset times, which go on limiting
    // donations and withdrawals.
    if (guild) return;
    DataManager::Instance().GuildChat->Clear();
    SetGuildSupportList(nullptr);
    SetGuildStorageItemList(nullptr);
}

void GuildData::SetGuild(Ref<Orvo::Guild> guild, DateTime guildCanJoinAt) {
    SetGuild(guild);
    GuildCanJoinAt = guildCanJoinAt;
    // Tests HasGuild and not `guild`, so the puzzle also goes if a guild was passed whose list
    // doesn't include the player.
    if (HasGuild()) return;
    auto me = DataManager::Instance().MyAvatar;
    me->GuildPuzzle = nullptr;
    me->GuildPuzzleToken = nullptr;
}

void GuildData::SetSearchedGuilds(List<Ref<Orvo::GuildInfo>> list) {
    if (list) SearchedGuilds = list;
    // The wait restarts even if `list` is null. If the constant can't be read, the wait is 0
    // seconds.
    int32_t wait = GetGuildConstantInt(Blueprint::GuildConstantType::GuildRecommendationCoolTimeSecond);
    CanRecommandAt = ServerClock->Now() + Seconds(wait);
}

// Also 0 while Guild is set but the player isn't in its member list.
int64_t GuildData::Id() const { return HasGuild() ? Guild->GuildId : 0; }

Ref<Orvo::GuildMember> GuildData::GetMember(int64_t id) const {
    return Guild ? FindFirst(Guild->MemberList, [id](auto& member) { return member.MemberId == id; }) : nullptr;
}

Ref<Orvo::GuildMember> GuildData::MyMember() const { return GetMember(DataManager::Instance().MyAvatarID); }

void GuildData::UpdateMember(int64_t id, std::string nickname, int level, Ref<Orvo::AvatarHead> head) {
    auto member = GetMember(id);
    if (!member) return;
    member->Nickname = nickname;
    member->LevelPoint = int16_t(level);
    member->MemberHead = head;
}

void GuildData::UpdateLastLogin(int64_t memberID, DateTime at) {
    // Keeps the later of the two times, so a report that arrives late can't move the login back.
    if (auto member = GetMember(memberID)) member->LastLoginAt = std::max<DateTime>(member->LastLoginAt, at);
}

bool GuildData::HasGuild() const { return bool(MyMember()); }

bool GuildData::HasJoinGuild() const {
    auto member = MyMember();
    // An applicant is in the member list too, so the state must be checked as well.
    return member && member->MemberState == Orvo::GuildMemberState::Joined;
}

bool GuildData::ImManager(Orvo::GuildMemberGrade targetGrade) const {
    auto member = MyMember();
    // Strictly above: a player with exactly `targetGrade` gets false. This relies on the enum
    // listing grades from low to high.
    return member && member->MemberGrade > targetGrade;
}

Ref<Orvo::GuildSupport> GuildData::SupportRequestOf(int64_t memberID) const {
    return FindBy(GuildSupportList, &Orvo::GuildSupport::MemberId, memberID);
}

bool GuildData::CanAskForGoods() const { return AvatarGuildSupport->AddResetAt < ServerClock->Now(); }

int32_t GuildData::GetDonationsLeft() const {
    int32_t limit = GetGuildConstantInt(Blueprint::GuildConstantType::GuildSupportDonateCountMax);
    // DonateCount applies until DonateResetAt. Once that time has passed, the stored count is out
    // of date and is ignored: with a limit of 5 and 2 donations, the result is 3 before the reset
    // and 5 after it.
    bool wasReset = AvatarGuildSupport->DonateResetAt < ServerClock->Now();
    return wasReset ? limit : limit - AvatarGuildSupport->DonateCount;
}

int32_t GuildData::GetStorageItemCount() const {
    int32_t count = 0;
    for (auto& item : GuildStorageItemList) count += item->Count;
    return count;
}

int32_t GuildData::GetStorageItemCollectableCount() const {
    int32_t limit = GetGuildConstantInt(Blueprint::GuildConstantType::GuildStorageItemCollectCountMax);
    // Works like GetDonationsLeft, with the storage's own counter and reset time. The difference
    // isn't cut off at 0: a limit of 3 with 4 items taken gives -1.
    bool wasReset = AvatarGuildStorage->CountResetAt < ServerClock->Now();
    return wasReset ? limit : limit - AvatarGuildStorage->CollectCount;
}
