/*
 * Builds the log from the history list in the player's data: ResetLayout drops the entries that
 * are too old and has the grid call ShowLine for the rest. The age limit and the maximum quoted in
 * the description both come from guild constants.
 */
#include "features/guild/storage/guild_storage_log_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "protocol/guild.h"
#include "protocol/guild_storage.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "ui/framework/items/t_item.h"

COMPONENT(GuildStorageLogWidget, PopupBaseType1)

static void ShowLine(Ptr<SceneObject> line, const Orvo::GuildStorageHistory& entry) {
    auto member = GuildData::Mine()->GetMember(entry.MemberId);
    // An entry can name somebody who is no longer found among the members, so a general text takes
    // the place of the name.
    std::string name = member ? std::string(member->Nickname) : StringUtil::GetUIString("Guild_NotFindMember");
    // The sign gives the direction: a delta of -3 is logged as taking out, and the line below it
    // shows 3.
    const char* action = entry.ItemDeltaCount < 0 ? "Guild_Storage_Log_TakeOut" : "Guild_Storage_Log_Insert";
    line->Find("Text")->Get<TextLabel>()->text = StringUtil::GetUIString(action, Format("[2E7D32]{0}[-]", name));
    line->Find("Item")->Get<TextLabel>()->text = StringUtil::GetUIString("Guild_Storage_Log_Goods",
        TItem{TItemType::Stuff, entry.ItemRef, 1}.Name(), std::to_string(std::abs(entry.ItemDeltaCount)));
    line->Find("Time")->Get<TextLabel>()->text = StringUtil::GetPastTimeSpanString(ServerClock->Now(), entry.ActionAt);
}

void GuildStorageLogWidget::ResetLayout() {
    using enum Blueprint::GuildConstantType;
    int mostLines = GuildData::GetGuildConstantInt(GuildStorageHistoryRecordMax);
    int days = GuildData::GetGuildConstantInt(GuildStorageHistoryExpireTimeDay);
    std::vector<Ref<Orvo::GuildStorageHistory>> shown;
    // The limit itself still counts: with 7 days, an entry that is exactly 7 days old is shown.
    for (auto& entry : DataManager::Instance().MyAvatar->GuildStorageHistoryList)
        if (entry->ActionAt >= ServerClock->Now() - Days(days)) shown.push_back(entry);
    lines->Fill(shown, [](Ptr<SceneObject> line, auto entry) { ShowLine(line, *entry); });
    desc->text = StringUtil::GetUIString("Guild_Storage_Log_Desc", std::to_string(mostLines), std::to_string(days));
}
