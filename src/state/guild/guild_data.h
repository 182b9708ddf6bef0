#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"

// The player's guild: its members, the goods that members request from each other, and its storage. This model is
// locked while certain requests about the guild are pending.
class GuildData final : public LockableBase {
public:
    GuildData();
    static Ref<GuildData> Mine();

    using Key = Blueprint::GuildConstantType;
    // Returns 0 and logs an error if the table has no such constant, or if it isn't a number.
    static int32_t GetGuildConstantInt(Key constantKey);

    Ref<Orvo::Guild> Guild;                    // null: the player has no guild
    DateTime GuildCanJoinAt;                   // when the player may join a guild again after leaving one
    List<Ref<Orvo::GuildInfo>> SearchedGuilds; // null until the first search
    DateTime CanRecommandAt;                   // when the server may be asked for recommendations again

    // These four are never null: if a setter gets null, it stores an empty object or list.
    Ref<Orvo::AvatarGuildSupport> AvatarGuildSupport;
    List<Ref<Orvo::GuildSupport>> GuildSupportList;
    Ref<Orvo::AvatarGuildStorage> AvatarGuildStorage;
    List<Ref<Orvo::GuildStorageItem>> GuildStorageItemList;
    void SetGuildSupport(Ref<Orvo::AvatarGuildSupport> support);
    void SetGuildSupportList(List<Ref<Orvo::GuildSupport>> list);
    void SetGuildStorage(Ref<Orvo::AvatarGuildStorage> storage);
    void SetGuildStorageItemList(List<Ref<Orvo::GuildStorageItem>> list);

    void SetGuild(Ref<Orvo::Guild> guild); // null also clears the guild chat, the requests for goods and the storage
    // Also sets GuildCanJoinAt. If HasGuild is false afterwards, removes the player's guild puzzle.
    void SetGuild(Ref<Orvo::Guild> guild, DateTime guildCanJoinAt);
    // Stores the result of a search (null: keeps the last result), and restarts the wait until CanRecommandAt.
    void SetSearchedGuilds(List<Ref<Orvo::GuildInfo>> list);

    int64_t Id() const;                                 // the guild's ID; 0: HasGuild is false
    Ref<Orvo::GuildMember> GetMember(int64_t id) const; // null: no such member
    Ref<Orvo::GuildMember> MyMember() const;
    // Does nothing if there is no such member.
    void UpdateMember(int64_t id, std::string nickname, int level, Ref<Orvo::AvatarHead> head);
    // Call this when something shows that a member was online. Updates their LastLoginAt.
    void UpdateLastLogin(int64_t memberID, DateTime at);
    bool HasGuild() const;                                    // the player is a member, or has applied
    bool HasJoinGuild() const;                                // the player is a member
    bool ImManager(Orvo::GuildMemberGrade targetGrade) const; // the player's grade is above `targetGrade`

    Ref<Orvo::GuildSupport> SupportRequestOf(int64_t memberID) const; // the goods that the member asks for; null: none
    bool CanAskForGoods() const;                                      // the wait after the last request is over
    int32_t GetDonationsLeft() const;                                 // how many the player may still make today
    int32_t GetStorageItemCount() const;                              // the total of all kinds
    int32_t GetStorageItemCollectableCount() const; // how many the player may still take today; may be negative
};
