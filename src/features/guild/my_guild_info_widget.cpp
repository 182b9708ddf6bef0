/*
 * Frames the player's own guild and sends requests to view a guild to the right screen: the
 * player's own guild opens here, and another opens in GuildInfoWidget.
 */
#include "features/guild/my_guild_info_widget.h"
#include "engine/object/component_type.h"
#include "features/guild/guild_info_view.h"
#include "features/guild/guild_info_widget.h"
#include "state/guild/guild_data.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(MyGuildInfoWidget, PopupBaseType1)

void MyGuildInfoWidget::OnSetupView() { waitPanel->Bind(GuildData::Mine()->Lock.AsStream()); }

Ptr<GuildInfoView> MyGuildInfoWidget::InfoView() const { return object->GetInChildren<GuildInfoView>(); }

void MyGuildInfoWidget::ShowGuild(int64_t guildID) {
    if (guildID == GuildData::Mine()->Id())
        return UIManager::Instance().ChangeToGUIView<MyGuildInfoWidget>(GUIViewOption::Default);
    // The lambda copies guildID, so it doesn't depend on this call's argument still existing when
    // the screen is set up.
    UIManager::Instance().ChangeToGUIView<GuildInfoWidget>(
        GUIViewOption::Default, [guildID](auto screen) { screen->guildID = guildID; });
}
