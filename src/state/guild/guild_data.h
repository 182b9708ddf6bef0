#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"

// The player's guild: its members, what they ask of each other, and its common store. It is locked while he waits for what
// he has asked of it.
class GuildData final : public LockableBase {
public:
    GuildData();
    static Ref<GuildData> Mine();

    using Key = Blueprint::GuildConstantType;
    // 0, and an error in the log, when the table lacks it or it is no number.
    static int32_t GetGuildConstantInt(Key constantKey);

    Ref<Orvo::Guild> Guild;                    // null: the player has none
    DateTime GuildCanJoinAt;                   // after leaving one
    List<Ref<Orvo::GuildInfo>> SearchedGuilds; // absent until the first search
    DateTime CanRecommandAt;                   // when the server may be asked for proposals again

    // These four are never absent: their setters take null for an empty one.
    Ref<Orvo::AvatarGuildSupport> AvatarGuildSupport;
    List<Ref<Orvo::GuildSupport>> GuildSupportList;
    Ref<Orvo::AvatarGuildStorage> AvatarGuildStorage;
    List<Ref<Orvo::GuildStorageItem>> GuildStorageItemList;
    void SetGuildSupport(Ref<Orvo::AvatarGuildSupport> support);
    void SetGuildSupportList(List<Ref<Orvo::GuildSupport>> list);
    void SetGuildStorage(Ref<Orvo::AvatarGuildStorage> storage);
    void SetGuildStorageItemList(List<Ref<Orvo::GuildStorageItem>> list);

    void SetGuild(Ref<Orvo::Guild> guild); // null also empties the guild's chat, the supports and the store
    void SetGuild(Ref<Orvo::Guild> guild, DateTime guildCanJoinAt); // who is no member then loses the puzzle too
    void SetSearchedGuilds(List<Ref<Orvo::GuildInfo>> list); // starts the wait; an absent list leaves the last one

    int64_t Id() const;                                 // of the guild; 0: the player is in none
    Ref<Orvo::GuildMember> GetMember(int64_t id) const; // null: no such member
    Ref<Orvo::GuildMember> MyMember() const;
    void RenewMember(int64_t id, std::string nickname, int level, Ref<Orvo::AvatarHead> head); // who may be none
    void NoteDeed(int64_t memberID, DateTime at);             // that others see: he was in the game then
    bool HasGuild() const;                                    // the player is a member, or has applied
    bool HasJoinGuild() const;                                // and has been accepted
    bool ImManager(Orvo::GuildMemberGrade targetGrade) const; // the player's grade is above that one

    Ref<Orvo::GuildSupport> WishOf(int64_t memberID) const; // null: he has asked for nothing
    bool CanAskForGoods() const;                            // the wait after the last time is over
    int32_t GetDonationsLeft() const;                       // that the player may still make today
    int32_t GetStorageItemCount() const;                    // of all kinds
    int32_t GetStorageItemCollectableCount() const;         // that the player may still take today; may be negative
};
