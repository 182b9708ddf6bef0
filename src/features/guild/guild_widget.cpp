/*
 * Runs the guild hub, whose tabs depend on whether the player has a guild. ShowAvailableTabs shows
 * the tabs that apply, FirstTab picks one, and ChangeTab selects it and shows the view of the same
 * number. Tab numbers start at 1, but the tab control counts from 0.
 */
#include "features/guild/guild_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/grid_layout.h"
#include "features/guild/guild_emblem_widget.h"
#include "features/guild/guild_info_view.h"
#include "features/guild/guild_info_widget.h"
#include "features/guild/guild_list_view.h"
#include "features/guild/support/guild_support_item_widget.h"
#include "features/guild/support/guild_support_view.h"
#include "protocol/list_search.h"
#include "state/guild/guild_data.h"
#include "ui/framework/widget_manager.h"

COMPONENT(GuildWidget, PopupBaseType1, (), (OnClickTab, StartWithList))

Ptr<SceneObject> GuildWidget::TabOf(int tab) const { return tabs->Find(std::to_string(tab)); }

// The wait panel follows the guild's lock, which is held while a guild request is under way.
void GuildWidget::OnSetupView() { waitPanel->Bind(GuildData::Mine()->Lock.AsStream()); }

void GuildWidget::OnUpdateView() {
    ShowAvailableTabs();
    ChangeTab(FirstTab());
}

void GuildWidget::ShowAvailableTabs() {
    auto guild = GuildData::Mine();
    // Remembered so that UpdateTab can tell later whether the player has gained or lost a guild.
    hadGuild = guild->HasGuild();
    TabOf(CreateTab)->SetActive(!hadGuild);
    TabOf(InfoTab)->SetActive(hadGuild);
    TabOf(SupportTab)->SetActive(guild->HasJoinGuild());
    tabs->Get<GridLayout>()->Reposition();
}

int GuildWidget::FirstTab() const {
    if (hadGuild) return InfoTab;
    // A tab set by the opener goes before the choice by search results.
    if (defaultTab >= CreateTab) return defaultTab;
    return Count(GuildData::Mine()->SearchedGuilds) > 0 ? ListTab : CreateTab;
}

// Stays on the current tab if only the player's grade has changed, so that they can go on with what they were doing.
void GuildWidget::UpdateTab() {
    // Must be compared before ShowAvailableTabs overwrites `hadGuild`.
    bool hasChanged = hadGuild != GuildData::Mine()->HasGuild();
    int shown = tabs->Current() + 1;
    ShowAvailableTabs();
    if (hasChanged || !TabOf(shown)->ActiveSelf()) ChangeTab(FirstTab());
}

void GuildWidget::ChangeTab(int tab) {
    tabs->Select(tab - 1);
    // Views are matched by name: tab 2 selects index 1 and shows only the child named "2".
    for (auto& view : views->Children()) view->SetActive(view->name == std::to_string(tab));
}

void GuildWidget::OnClickTab() { ChangeTab(tabs->Current() + 1); }

void GuildWidget::OnBeginShrink() {
    for (const char* id : {GuildEmblemWidget::Id, GuildInfoWidget::Id, GuildSupportItemWidget::Id})
        WidgetManager::Instance().Hide(id);
}

bool GuildWidget::AlertIfTooEarlyToJoin() {
    if (GuildData::Mine()->GuildCanJoinAt <= ServerClock->Now()) return false;
    // The alert names the whole waiting period from the blueprint, not the time that is left.
    int minutes = GuildData::GetGuildConstantInt(Blueprint::GuildConstantType::GuildReJoinCoolTimeMinute);
    WidgetManager::Instance().AlertWithString(
        AlertMessageType::Prohibition, StringUtil::GetUIString("Alert_BadGuildCanJoinAt", std::to_string(minutes)));
    return true;
}
