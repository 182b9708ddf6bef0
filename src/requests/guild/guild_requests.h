// Requests for founding, finding, joining and leaving a guild, and for its officers. If the server reports that the
// player is no longer a member, the guild's data is removed.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendGuildAdd(std::string guildName, std::string promoteText, Ref<Orvo::GuildEmblem> emblem,
    std::string language, int16_t levelLimit, Orvo::GuildJoinType joinType);
Ref<NetMessageContext> SendGuildModify(int64_t guildId, std::string promoteText, Ref<Orvo::GuildEmblem> emblem,
    std::string language, int16_t levelLimit, Orvo::GuildJoinType joinType);

// These three show their results on the guild's screen, if it is open.
Ref<NetMessageContext> SendGuildRecommendationList(std::string language);
Ref<NetMessageContext> SendGuildSearchByName(std::string name);
Ref<NetMessageContext> SendGuildSearchByTag(std::string tag);

// The response is only for the caller; a failure shows no warning.
Ref<NetMessageContext> SendGuildPreview(int64_t guildId);

Ref<NetMessageContext> SendGuildJoin(int64_t guildId);
Ref<NetMessageContext> SendGuildJoinCancel(int64_t guildID);
Ref<NetMessageContext> SendGuildMemberLeave(int64_t guildId);
Ref<NetMessageContext> SendGuildRemove(int64_t guildId);

Ref<NetMessageContext> SendGuildAccept(int64_t guildId, int64_t avatarId, Orvo::GuildJoinReplyType replyType);
Ref<NetMessageContext> SendGuildKick(int64_t guildID, int64_t avatarId);
Ref<NetMessageContext> SendGuildMasterModify(int64_t guildId, int64_t memberId);
Ref<NetMessageContext> SendGuildMemberGradeModify(int64_t guildId, int64_t memberId, Orvo::GuildMemberGrade newGrade);

Ref<NetMessageContext> SendGuildChatSend(int64_t guildId, std::string message);
}
