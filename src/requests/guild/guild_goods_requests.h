// Requests for the goods that members of a guild need, and for the guild's storage. If the server reports that the
// player is no longer a member, the guild's data is removed.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendGuildSupportAdd(int64_t guildId, int itemRef, int16_t itemCount);
Ref<NetMessageContext> SendGuildSupportCooltimeSkip(int64_t guildId, int costCrystal);
Ref<NetMessageContext> SendGuildSupportDonate(int64_t guildId, int64_t memberId, int16_t itemCount);
Ref<NetMessageContext> SendGuildSupportCollect(int64_t guildId);

Ref<NetMessageContext> SendGuildStorageItemAdd(int64_t guildId, int itemRef, int16_t count);
Ref<NetMessageContext> SendGuildStorageItemRemove(int64_t guildId, int itemRef, int16_t count);
Ref<NetMessageContext> SendGuildStorageExpand(int64_t guildId, int newGuildStorageRef);

// Sends nothing, because the servers have no message for changing a notice.
Ref<NetMessageContext> SendGuildNoticeModify(int64_t guildId, std::string notice, bool isPublic);
}
