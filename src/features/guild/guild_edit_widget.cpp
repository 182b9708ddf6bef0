/*
 * Gives the form the player's guild, so it edits instead of founding.
 */
#include "features/guild/guild_edit_widget.h"
#include "engine/object/component_type.h"
#include "protocol/guild.h"
#include "state/guild/guild_data.h"

COMPONENT(GuildEditWidget, PopupBaseType1)

void GuildEditWidget::OnStart() { form->guild = GuildData::Mine()->Guild; }
