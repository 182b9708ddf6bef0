#pragma once
#include "engine/ui/controls.h"
#include "features/guild/guild_member_tooltip.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/guild_emblem_view.h"

class GuildMemberSlot;

// What there is to know of a guild, the player's own or another, as in the piece GuildFacts: how it is called, what it
// asks for, how far it has come, and who is in it.
class GuildFactsView final : public Component {
public:
    void Show(Ref<Orvo::Guild> guild);        // the player's own, whose members his grade may let him manage
    void Show(Ref<Orvo::GuildPreview> guild); // any other
    void Clear();
    void WaitFor(Ref<LockableBase> request) { members->WaitFor(request); } // the request that brings the facts

    void ShowTooltip(Ptr<GuildMemberSlot> slot);
    void HideTooltip() { memberTooltip->Hide(); }
    void OnClickCopyTag();

private:
    template<class Guild> void ShowFacts(const Guild& guild);
    void ShowExperience(int exp, int expOfLevel);

    bool isManaged = false;
    std::vector<int64_t> shownMembers;
    Child<GuildEmblemView> emblemView{"Emblem"};
    Child<TextLabel> guildName{"Name"}, guildLevel{"Level/Value"}, promotion{"Promotion/Text"}, guildTag{"Tag/Text"},
        joinType{"JoinType/Text"}, levelLimit{"JoinLevel/Text"}, memberCount{"Members/Text"}, expText{"Exp/Rate"};
    Child<SlideBar> guildExp{"Exp"};
    Child<ScrollGrid> members{"List"};
    Child<GuildMemberTooltip> memberTooltip{"Tooltip"};
};

// How many may be in a guild of that level, and how many have been accepted.
int PlacesOfGuild(int level);
int CountJoined(const List<Ref<Orvo::GuildMember>>& members);
