/*
 * Shows a guild's name and notice, taken from the resident's data in another town and from the
 * player's own guild at home. At home without a guild, both labels keep their text.
 */
#include "features/guild/guild_notice_widget.h"
#include "engine/object/component_type.h"
#include "protocol/guild.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/town/resident_data.h"

COMPONENT(GuildNoticeWidget, PopupBaseTooltip)

void GuildNoticeWidget::OnUpdateView() {
    auto& data = DataManager::Instance();
    auto mine = GuildData::Mine()->Guild;
    if (!data.IsInMyTown()) {
        guildName->text = data.Resident->GuildName;
        notice->text = data.Resident->GuildNotice;
    } else if (mine) {
        guildName->text = mine->Name;
        notice->text = mine->Promotion;
    }
}
