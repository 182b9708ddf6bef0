/*
 * Finds guilds by name or tag, or asks for recommendations when the search text is too short, and
 * lists the results. Refresh shows the results stored in GuildData::Mine(); if there are none and
 * the player has no guild, it starts a search as if the button had been clicked. Each row is a
 * GuildListSlot, which remembers its guild's id and opens the details on a click.
 */
#include "features/guild/guild_list_view.h"
#include "core/game/server_clock.h"
#include "core/locale/locale.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "features/guild/guild_facts_view.h"
#include "features/guild/guild_info_widget.h"
#include "features/guild/guild_widget.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/guild.h"
#include "protocol/list_search.h"
#include "requests/guild/guild_requests.h"
#include "state/guild/guild_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(GuildListView, Component, (), (OnClickSearchButton, OnChangeCategory))
COMPONENT(GuildListSlot, Component, (), (OnClickGuildInfo))

void GuildListView::Start() {
    GuildPanel::Start();
    category->SetOptions({StringUtil::GetUIString("Guild_Name"), StringUtil::GetUIString("Guild_Tag")});
    // Sets the first prompt, as the player hasn't changed the category yet.
    OnChangeCategory();
    guilds->SetCellCount(0); // shows the hint on how to find guilds
}

void GuildListView::OnChangeCategory() {
    searchInput->defaultText = StringUtil::GetUIString(SearchesByTag() ? "Guild_InputTag" : "Guild_InputName");
}

void GuildListView::OnDisable() { WidgetManager::Instance().Hide(GuildInfoWidget::Id); }

void GuildListView::Refresh() {
    auto mine = GuildData::Mine();
    if (Count(mine->SearchedGuilds) > 0)
        SetSearchedGuilds(mine->SearchedGuilds);
    else if (!mine->HasGuild())
        OnClickSearchButton();
}

void GuildListView::SetSearchedGuilds(List<Ref<Orvo::GuildInfo>> list) {
    if (Count(list) == 0)
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_GuildSearchFail");
    guilds->Fill(list, [](Ptr<SceneObject> slot, auto& guild) { slot->Get<GuildListSlot>()->Show(guild); });
}

void GuildListView::SetSearchedGuild(Ref<Orvo::GuildInfo> info) {
    List<Ref<Orvo::GuildInfo>> found;
    // A null guild becomes an empty list and so leads to the same message as a search without
    // results.
    if (info) found = {info};
    SetSearchedGuilds(found);
}

bool GuildListView::IsSearchTextLongEnough() const {
    const int least = GuildData::GetGuildConstantInt(Blueprint::GuildConstantType::GuildNameLengthMin);
    // The minimum is at least 1, so an empty field never counts as a search text, even if the
    // table says 0. The minimum for names is applied to tags as well.
    return StringUtil::GetUtf16Length(Trimmed(searchInput->value)) >= std::max(least, 1);
}

bool GuildListView::CanSearch() const {
    // Searching by text is possible at any time, but recommendations have to wait until
    // CanRecommandAt has passed.
    return IsSearchTextLongEnough() || ServerClock->Now() > GuildData::Mine()->CanRecommandAt;
}

void GuildListView::Update() {
    GuildPanel::Update();
    // Checked in every update, because the text can change and the waiting time can run out
    // without a click.
    searchButton->enableButton = CanSearch();
}

Ref<NetMessageContext> GuildListView::Search() const {
    if (!IsSearchTextLongEnough()) return NetworkHelper::SendGuildRecommendationList(Locale::Current()->Lang());
    // Both functions take the same argument, so the category only selects which one is called.
    auto send = SearchesByTag() ? NetworkHelper::SendGuildSearchByTag : NetworkHelper::SendGuildSearchByName;
    return send(searchInput->value);
}

void GuildListView::OnClickSearchButton() {
    auto mine = GuildData::Mine();
    // CanSearch is tested first, so a refused click doesn't take the lock. Refresh comes through
    // here too and is held to the same waiting time.
    if (!CanSearch() || !mine->TryLock()) return;
    Search()->Unlock(mine);
    // Must follow Search, which reads the field.
    searchInput->Set("");
}

// ---- a guild

void GuildListSlot::Show(Ref<Orvo::GuildInfo> guild) {
    guildID = guild->GuildId;
    guildName->text = guild->Name;
    guildLevel->text = std::to_string(guild->GuildLv);
    memberCount->text = Format("{0}/{1}", guild->MemberCount, MaxMembersOfGuild(guild->GuildLv));
    joinType->text = StringUtil::GetUIString("Guild_JoinType_" + Name(guild->JoinType));
    guildEmblem->UpdateView(guild->Emblem);
}

void GuildListSlot::OnClickGuildInfo() {
    // The player's own guild opens in the guild screen, where it can be managed: on its info tab
    // if that screen exists, otherwise by changing to it. For other guilds the id is copied into
    // the callback, so it doesn't depend on this row.
    if (guildID != GuildData::Mine()->Id())
        WidgetManager::Instance().Show<GuildInfoWidget>([id = guildID](auto screen) { screen->guildID = id; });
    else if (auto hub = WidgetManager::Instance().Get<GuildWidget>())
        hub->ChangeTab(GuildWidget::InfoTab);
    else
        UIManager::Instance().ChangeToGUIView<GuildWidget>(GUIViewOption::Default);
}
