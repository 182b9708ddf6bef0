#pragma once
#include "engine/ui/text_input.h"
#include "features/guild/guild_panel.h"
#include "ui/framework/buttons/drop_down.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/guild_emblem_view.h"

class NetMessageContext;

// Finds guilds: those that the server proposes, or one by its name or tag. The last proposals are remembered.
class GuildListView final : public GuildPanel {
public:
    void SetSearchedGuilds(List<Ref<Orvo::GuildInfo>> list); // may be absent
    void SetSearchedGuild(Ref<Orvo::GuildInfo> info);        // null: nothing was found

    void OnClickSearchButton(); // for too short a name: asks for proposals, but not too often
    void OnChangeCategory();
    void Start() override;
    void Update() override;
    void OnDisable() override;

protected:
    void Refresh() override;

private:
    bool SearchesByTag() const { return category->Current() == 1; }
    bool IsLongEnough() const; // what is typed
    bool CanSearch() const;    // what is typed is long enough, or new proposals are due
    Ref<NetMessageContext> Search() const;

    Child<TextInput> searchInput{"Search/Field"};
    Child<TButtonEnabler> searchButton{"Button"};
    Child<DropDown> category{"Kind"};
    Child<ScrollGrid> guilds{"List"};
};

// One guild of the list; a tap leads to it.
class GuildListSlot final : public Component {
public:
    void Show(Ref<Orvo::GuildInfo> guild);
    void OnClickGuildInfo();

private:
    int64_t guildID = 0;
    Child<GuildEmblemView> guildEmblem{"Emblem"};
    Child<TextLabel> guildName{"Name"}, guildLevel{"Level/Value"}, joinType{"JoinType"}, memberCount{"Members/Text"};
};
