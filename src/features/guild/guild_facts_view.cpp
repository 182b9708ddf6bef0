/*
 * Shows the player's own guild and the preview of another one through the same template,
 * ShowFacts. The two Show methods differ in isManaged, which ShowTooltip passes on to tell the
 * tooltip whether its member belongs to the player's guild. Applicants are left out of the list
 * and the member count. Clear empties the view while the next guild is loading.
 */
#include "features/guild/guild_facts_view.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/guild/guild_member_slot.h"
#include "foundation/text/format.h"
#include "platform/native/t_native_calls.h"
#include "protocol/guild.h"
#include "protocol/lookup.h"
#include "ui/framework/widget_manager.h"

COMPONENT(GuildFactsView, Component, (), (OnClickCopyTag, HideTooltip))

int MaxMembersOfGuild(int level) {
    // A level without a row has room for 0 members, so the guild counts as full.
    auto row = Row<Blueprint::Guild>(level);
    return row ? row->MemberQty : 0;
}

static bool HasJoined(const Ref<Orvo::GuildMember>& member) {
    return member->MemberState == Orvo::GuildMemberState::Joined;
}

int CountJoined(const List<Ref<Orvo::GuildMember>>& members) {
    // OrEmpty lets a missing list count as 0 members.
    return int(std::ranges::count_if(OrEmpty(members), HasJoined));
}

void GuildFactsView::Show(Ref<Orvo::Guild> guild) {
    isManaged = true;
    ShowFacts(*guild);
}

void GuildFactsView::Show(Ref<Orvo::GuildPreview> guild) {
    isManaged = false;
    ShowFacts(*guild);
}

template<class Guild> void GuildFactsView::ShowFacts(const Guild& guild) {
    guildName->text = guild.Name;
    promotion->text = guild.Promotion;
    guildTag->text = guild.Tag;
    guildLevel->text = std::to_string(guild.GuildLv);
    levelLimit->text = std::to_string(guild.JoinLevel);
    joinType->text = StringUtil::GetUIString("Guild_JoinType_" + ::Name(guild.JoinType));
    memberCount->text = Format("{0}/{1}", CountJoined(guild.MemberList), MaxMembersOfGuild(guild.GuildLv));
    emblemView->UpdateView(guild.Emblem);
    auto level = Row<Blueprint::Guild>(guild.GuildLv);
    // A level that isn't in the table passes 0, which ShowExperience treats like the last level.
    ShowExperience(guild.GuildExp, level ? level->GuildExp : 0);

    std::vector<Ref<Orvo::GuildMember>> joined;
    std::ranges::copy_if(OrEmpty(guild.MemberList), std::back_inserter(joined), HasJoined);
    members->Fill(joined, [](Ptr<SceneObject> slot, auto& member) { slot->Get<GuildMemberSlot>()->Show(member); });
    std::vector<int64_t> ids;
    for (auto& member : joined) ids.push_back(member->MemberId);
    // std::exchange stores the new ids and returns the old ones. After {3, 5}, the list {5, 3}
    // hides the tooltip, while a refresh with {3, 5} leaves it open.
    if (ids != std::exchange(shownMembers, ids)) HideTooltip(); // its member may have moved in the list, or left
}

void GuildFactsView::ShowExperience(int exp, int expOfLevel) {
    // The last level has no next goal, so the bar is full and has no text; this also avoids
    // dividing by 0. Otherwise 30 of 120 gives 0.25, for which the cast to float is needed.
    bool isLastLevel = expOfLevel < 1;
    guildExp->value = isLastLevel ? 1 : float(exp) / float(expOfLevel);
    expText->text = isLastLevel ? "" : Format("{0} / {1}", ToNumberString(exp), ToNumberString(expOfLevel));
}

void GuildFactsView::Clear() {
    HideTooltip();
    for (Ptr<TextLabel> label :
        {guildName, guildLevel, promotion, guildTag, joinType, levelLimit, memberCount, expText})
        label->text = "";
    guildExp->value = 0;
    emblemView->UpdateView(nullptr);
    members->SetCellCount(0);
}

void GuildFactsView::ShowTooltip(Ptr<GuildMemberSlot> slot) {
    memberTooltip->object->SetWorldPosition(slot->object->WorldPosition());
    memberTooltip->Show(slot->member, isManaged);
}

void GuildFactsView::OnClickCopyTag() {
    TNativeCalls::CopyToClipboard(guildTag->text);
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Guild_TagCopied");
}
