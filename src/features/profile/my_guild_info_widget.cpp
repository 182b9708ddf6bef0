/*
 * Chooses the screen for a guild ID: the player's own guild opens MyGuildInfoWidget, another one
 * the "Guild Info Widget".
 */
#include "features/profile/my_guild_info_widget.h"
#include "engine/object/component_type.h"
#include "protocol/guild.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(MyGuildInfoWidget, PopupBaseType1)

void MyGuildInfoWidget::ShowGuild(int64_t guildID) {
    auto mine = DataManager::Instance().MyAvatar->Guild;
    // HasGuild comes first, so the ID is read only if there is a guild.
    if (mine->HasGuild() && mine->Guild->GuildId == guildID)
        return UIManager::Instance().ChangeToGUIView<MyGuildInfoWidget>(GUIViewOption::Default);
    UIManager::Instance().ChangeToGUIView("Guild Info Widget", GUIViewOption::Default); // TODO its guildID
}
