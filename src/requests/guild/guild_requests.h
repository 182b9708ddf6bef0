// The player's guild: founding, finding, joining and leaving one, and how its officers run it.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// Each tells its caller last of all, whatever the result. Who turns out to be no member any more loses the guild.
using GuildAckHandler = Ref<GOAction<Orvo::GuildResult>>;

void SendGuildAdd(std::string guildName, std::string promoteText, Ref<Orvo::GuildEmblem> emblem, std::string language,
    int16_t levelLimit, Orvo::GuildJoinType joinType, GuildAckHandler ackHandler);
void SendGuildModify(int64_t guildId, std::string promoteText, Ref<Orvo::GuildEmblem> emblem, std::string language,
    int16_t levelLimit, Orvo::GuildJoinType joinType, GuildAckHandler ackHandler);

// What these find is shown by the guild's screen, if it is open.
void SendGuildRecommendationList(std::string language, GuildAckHandler ackHandler);
void SendGuildSearchByName(std::string name, GuildAckHandler ackHandler);
void SendGuildSearchByTag(std::string tag, GuildAckHandler ackHandler);
void SendGuildPreview(int64_t guildId, Ref<GOAction<Ref<Orvo::GuildPreviewAck>>> ackHandler); // warns of nothing

void SendGuildJoin(int64_t guildId, GuildAckHandler ackHandler);
void SendGuildJoinCancel(int64_t guildID, GuildAckHandler ackHandler);
void SendGuildMemberLeave(int64_t guildId, GuildAckHandler ackHandler);
void SendGuildRemove(int64_t guildId, GuildAckHandler ackHandler);

void SendGuildAccept(int64_t guildId, int64_t avatarId, Orvo::GuildJoinReplyType replyType, GuildAckHandler ackHandler);
void SendGuildKick(int64_t guildID, int64_t avatarId, GuildAckHandler ackHandler);
void SendGuildMasterModify(int64_t guildId, int64_t memberId, GuildAckHandler ackHandler);
void SendGuildMemberGradeModify(
    int64_t guildId, int64_t memberId, Orvo::GuildMemberGrade newGrade, GuildAckHandler ackHandler);

Ref<NetMessageContext> SendGuildChatSend(int64_t guildId, std::string message);
}
