#pragma once
#include "engine/ui/controls.h"
#include "features/guild/guild_member_tooltip.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/guild_emblem_view.h"

class GuildMemberSlot;

// Shows the details of a guild, the player's own or another one: its name, the conditions for joining it, its level,
// and its members.
class GuildFactsView final : public Component {
public:
    // Shows the player's own guild. If their grade allows it, they can manage its members.
    void Show(Ref<Orvo::Guild> guild);
    void Show(Ref<Orvo::GuildPreview> guild); // shows any other guild
    void Clear();
    // Hides the hint for an empty list while `request` loads the details.
    void HideEmptyHintDuring(Ref<LockableBase> request) { members->HideEmptyHintDuring(request); }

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

// MaxMembersOfGuild returns the member limit of a guild at `level`. CountJoined returns how many of the `members` have
// been accepted.
int MaxMembersOfGuild(int level);
int CountJoined(const List<Ref<Orvo::GuildMember>>& members);
