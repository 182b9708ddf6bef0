/*
 * Lists the pending applicants of the player's guild and sends the answer to each. The widget
 * filters the guild's member list and gives each slot one applicant. The slot keeps the
 * applicant's ID, and its buttons pass that ID to Reply, which sends nothing while the guild is
 * locked.
 */
#include "features/guild/guild_member_manage_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/guild/guild_facts_view.h"
#include "net/net_message_context.h"
#include "protocol/guild.h"
#include "protocol/lookup.h"
#include "requests/guild/guild_requests.h"
#include "state/guild/guild_data.h"
#include "ui/framework/buttons/button_subject.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/avatar_info.h"

COMPONENT(GuildMemberManageWidget, PopupBaseType1)
COMPONENT(GuildMemberManageSlot, Component, (), (OnClickInfo, OnClickAccept, OnClickDeny))

void GuildMemberManageWidget::UpdateRequestsOrClose() {
    auto guild = GuildData::Mine()->Guild;
    // The player may have no guild any more when this is called, and then there is nothing to
    // list.
    if (!guild) return Hide();
    std::vector<Ref<Orvo::GuildMember>> applicants;
    for (auto& member : OrEmpty(guild->MemberList))
        if (member->MemberState == Orvo::GuildMemberState::JoinPending) applicants.push_back(member);
    list->Fill(applicants,
        [](Ptr<SceneObject> slot, auto& applicant) { slot->Get<GuildMemberManageSlot>()->Show(applicant); });
}

void GuildMemberManageSlot::Show(Ref<Orvo::GuildMember> applicant) {
    // This has to come before the assignment below, because it compares the old ID with the new
    // one. Afterwards they would always be equal.
    ButtonSubject::IgnoreTapsIfChanged(memberID, applicant->MemberId, {accept, deny});
    memberID = applicant->MemberId;
    userName->text = applicant->Nickname;
    portrait->SetHead(memberID, applicant->MemberHead);
    portrait->SetLevel(applicant->LevelPoint);
}

void GuildMemberManageSlot::OnClickInfo() { Screens::ShowAvatarInfo(memberID); }

static void Reply(int64_t memberID, Orvo::GuildJoinReplyType reply) {
    auto guild = GuildData::Mine();
    if (guild->TryLock()) NetworkHelper::SendGuildAccept(guild->Id(), memberID, reply)->Unlock(guild);
}

void GuildMemberManageSlot::OnClickAccept() {
    auto guild = GuildData::Mine()->Guild;
    // A full guild is refused before any lock or request: with 30 joined out of 30, the player
    // just gets the alert. Rejecting needs no free place, so OnClickDeny skips this test.
    if (CountJoined(guild->MemberList) >= MaxMembersOfGuild(guild->GuildLv))
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_OverflowMember");
    Reply(memberID, Orvo::GuildJoinReplyType::Accept);
}

void GuildMemberManageSlot::OnClickDeny() { Reply(memberID, Orvo::GuildJoinReplyType::Reject); }
