#pragma once
#include "engine/ui/text_input.h"
#include "features/guild/guild_panel.h"
#include "ui/framework/buttons/drop_down.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/guild_emblem_view.h"

class NetMessageContext;

// Searches for a guild by its name or tag, or shows the guilds that the server recommends. GuildData keeps the last
// recommendations.
class GuildListView final : public GuildPanel {
public:
    void SetSearchedGuilds(List<Ref<Orvo::GuildInfo>> list); // may be null
    void SetSearchedGuild(Ref<Orvo::GuildInfo> info);        // null: nothing was found

    void OnClickSearchButton(); // if the text is too short, requests recommendations, but not too often
    void OnChangeCategory();
    void Start() override;
    void Update() override;
    void OnDisable() override;

protected:
    void Refresh() override;

private:
    bool SearchesByTag() const { return category->Current() == 1; }
    bool IsSearchTextLongEnough() const;
    bool CanSearch() const; // the text is long enough, or recommendations can be requested again
    Ref<NetMessageContext> Search() const;

    Child<TextInput> searchInput{"Search/Field"};
    Child<TButtonEnabler> searchButton{"Button"};
    Child<DropDown> category{"Kind"};
    Child<ScrollGrid> guilds{"List"};
};

// One guild in the list. A tap opens its details.
class GuildListSlot final : public Component {
public:
    void Show(Ref<Orvo::GuildInfo> guild);
    void OnClickGuildInfo();

private:
    int64_t guildID = 0;
    Child<GuildEmblemView> guildEmblem{"Emblem"};
    Child<TextLabel> guildName{"Name"}, guildLevel{"Level/Value"}, joinType{"JoinType"}, memberCount{"Members/Text"};
};
