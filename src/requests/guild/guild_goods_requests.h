// What the members of a guild ask of each other, and their common store.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// Who turns out to be no member any more loses the guild.
Ref<NetMessageContext> SendGuildSupportAdd(int64_t guildId, int itemRef, int16_t itemCount);
Ref<NetMessageContext> SendGuildSupportCooltimeSkip(int64_t guildId, int costCrystal);
Ref<NetMessageContext> SendGuildSupportDonate(int64_t guildId, int64_t memberId, int16_t itemCount);
Ref<NetMessageContext> SendGuildSupportCollect(int64_t guildId);

Ref<NetMessageContext> SendGuildStorageItemAdd(int64_t guildId, int itemRef, int16_t count);
Ref<NetMessageContext> SendGuildStorageItemRemove(int64_t guildId, int itemRef, int16_t count);
Ref<NetMessageContext> SendGuildStorageExpand(int64_t guildId, int newGuildStorageRef);

// The servers have no message that changes a notice: this sends nothing.
Ref<NetMessageContext> SendGuildNoticeModify(int64_t guildId, std::string notice, bool isPublic);
}
