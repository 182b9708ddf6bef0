/*
 * Passes the guild's chat lines to the DialogManager, either the whole stored chat after clearing
 * the old one, or new lines as changes arrive.
 */
#include "jobs/guild/guild_chat_jobs.h"
#include "characters/dialogs/dialog_manager.h"
#include "core/locale/string_util.h"
#include "jobs/changes/town_notice.h"
#include "jobs/guild/guild_echo.h"
#include "protocol/change_list.h"
#include "protocol/guild.h"
#include "protocol/lookup.h"
#include "state/social/chat_data.h"

namespace Jobs {
static void AddMemberChatLine(const auto& line) {
    GuildData::Mine()->UpdateLastLogin(line.MemberId, line.SendAt);
    auto speaker = GuildData::Mine()->GetMember(line.MemberId);
    // The speaker may not be among the members. The line is still shown, with a substitute name
    // and level 0.
    std::string name = speaker ? std::string(speaker->Nickname) : StringUtil::GetUIString("Guild_NotFindMember");
    DialogManager::Instance().ChattingNormal(
        line.MemberId, name, speaker ? speaker->LevelPoint : int16_t(0), line.Message, ChatType::GUILD, line.SendAt);
}

Routine ApplyGuildChat() {
    DataManager::Instance().GuildChat->Clear();
    // The chat is cleared before this check, so without a guild it stays empty.
    if (!GuildData::Mine()->Guild) co_return;
    for (auto& line : OrEmpty(GuildData::Mine()->Guild->ChatList)) AddMemberChatLine(*line);
}

Routine ApplyGuildChatChanges(List<Ref<Orvo::GuildChatChangeBase>> changes, bool isNoti) {
    for (auto& line : ChangesOfKind(changes, &Orvo::GuildChatChangeBase::GuildChatChangeChat)) {
        // The player's own line has already come in the response, so the notification would show
        // it twice.
        bool isEcho = isNoti && IsMe(line->MemberId);
        // An Id of 0 is refused by itself, since a line with GuildId 0 would otherwise match.
        if (GuildData::Mine()->Id() == 0 || line->GuildId != GuildData::Mine()->Id() || isEcho) continue;
        AddMemberChatLine(*line);
        // Applicants can read the chat, but the HUD doesn't notify them.
        if (!GuildData::Mine()->HasJoinGuild()) DataManager::Instance().GuildChat->lastUpdatedAt = {};
    }
    co_return;
}

NOTICE(GuildChatChangeNoti) {
    if (noti->GuildChatChangeList) JobHelper::PushTown(ApplyGuildChatChanges(noti->GuildChatChangeList, true));
}
}
