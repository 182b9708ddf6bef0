// What the members of a guild ask of each other, and their common store.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
// Each tells its caller last of all, whatever the result. Who turns out to be no member any more loses the guild.
using SupportAckHandler = Ref<GOAction<Orvo::GuildSupportResult>>;
using StorageAckHandler = Ref<GOAction<Orvo::GuildStorageResult>>;

void SendGuildSupportAdd(int64_t guildId, int itemRef, int16_t itemCount, SupportAckHandler ackHandler);
void SendGuildSupportCooltimeSkip(int64_t guildId, int costCrystal, SupportAckHandler ackHandler);
void SendGuildSupportDonate(int64_t guildId, int64_t memberId, int16_t itemCount, SupportAckHandler ackHandler);
void SendGuildSupportCollect(int64_t guildId, SupportAckHandler ackHandler);

void SendGuildStorageItemAdd(int64_t guildId, int itemRef, int16_t count, StorageAckHandler ackHandler);
void SendGuildStorageItemRemove(int64_t guildId, int itemRef, int16_t count, StorageAckHandler ackHandler);
void SendGuildStorageExpand(int64_t guildId, int newGuildStorageRef, Ref<GOAction<Orvo::GuildResult>> ackHandler);

// The servers have no message that changes a notice: this sends nothing, and nobody is called back.
void SendGuildNoticeModify(
    int64_t guildId, std::string notice, bool isPublic, Ref<GOAction<Orvo::GuildResult>> ackHandler);
}
