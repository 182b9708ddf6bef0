/*
 * Shows the player's guild and offers the buttons that fit their grade and membership. Refresh
 * hands the guild to `facts` and then calls UpdatePermission, which also closes screens that a
 * player who has lost their grade may no longer use. Cancelling an application and leaving both
 * take the lock of GuildData::Mine(), so a click does nothing while another request holds it.
 */
#include "features/guild/guild_info_view.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/guild/guild_edit_widget.h"
#include "features/guild/guild_member_grade_widget.h"
#include "features/guild/guild_member_manage_widget.h"
#include "net/net_message_context.h"
#include "protocol/guild.h"
#include "protocol/list_search.h"
#include "requests/guild/guild_requests.h"
#include "state/guild/guild_data.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"

COMPONENT(GuildInfoView, Component, (), (OnClickMemberManage, OnClickEdit, OnClickJoinCancel, OnClickLeave))

using Orvo::GuildMemberGrade;

void GuildInfoView::Refresh() {
    auto guild = GuildData::Mine();
    // UpdatePermission reads the guild's member list, so it must not run without a guild.
    if (!guild->HasGuild()) return;
    facts->Show(guild->Guild);
    UpdatePermission();
}

void GuildInfoView::UpdatePermission() {
    auto guild = GuildData::Mine();
    auto hasApplied = [](auto& member) { return member.MemberState == Orvo::GuildMemberState::JoinPending; };
    memberButton->SetActive(guild->ImManager(GuildMemberGrade::Normal));
    // The mark lies under the Requests button in the object tree, so players who don't get the
    // button don't see the mark either.
    newRequest->SetActive(bool(FindFirst(guild->Guild->MemberList, hasApplied)));
    editButton->SetActive(guild->ImManager(GuildMemberGrade::Elder));
    // A player whose application is still open has a guild here but hasn't joined it. They get
    // Cancel in place of Leave.
    leaveButton->SetActive(guild->HasJoinGuild());
    joinCancelButton->SetActive(!guild->HasJoinGuild());
    // Closes the gaps left by hidden buttons, so it has to follow the last SetActive.
    buttons->Reposition();

    auto& widgets = WidgetManager::Instance();
    widgets.TryWith<GuildMemberGradeWidget>([](auto screen) { screen->CloseIfNotAllowed(); });
    if (!guild->ImManager(GuildMemberGrade::Normal)) widgets.Hide(GuildMemberManageWidget::Id);
}

void GuildInfoView::OnDisable() {
    facts->HideTooltip();
    // The question is among them, so that the player can't confirm leaving after this view has
    // gone.
    for (const char* id :
        {GuildMemberGradeWidget::Id, GuildMemberManageWidget::Id, GuildEditWidget::Id, QuestionWidget::Id})
        WidgetManager::Instance().Hide(id);
}

void GuildInfoView::OnClickMemberManage() { WidgetManager::Instance().Show<GuildMemberManageWidget>(); }

void GuildInfoView::OnClickEdit() { WidgetManager::Instance().Show<GuildEditWidget>(); }

void GuildInfoView::OnClickJoinCancel() {
    auto guild = GuildData::Mine();
    if (guild->TryLock()) NetworkHelper::SendGuildJoinCancel(guild->Id())->Unlock(guild);
}

// Returns whether the player is the only member. Checked again after they have confirmed that they want to leave,
// because others may have joined or left in the meantime.
static bool IsOnlyMember() { return CountJoined(GuildData::Mine()->Guild->MemberList) == 1; }

// Applicants don't count as members: a leader with two open applications is still alone and may
// dissolve the guild, but with one other joined member they can't leave.
static bool NeedsSuccessor() { return GuildData::Mine()->ImManager(GuildMemberGrade::SubMaster) && !IsOnlyMember(); }

static void Leave() {
    auto guild = GuildData::Mine();
    // The player's membership may have ended while the question was open.
    if (!guild->HasJoinGuild()) return;
    if (NeedsSuccessor()) return WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_GuildLeave_Master");
    // The last member removes the guild itself, because leaving would keep a guild without
    // members.
    auto send = IsOnlyMember() ? NetworkHelper::SendGuildRemove : NetworkHelper::SendGuildMemberLeave;
    if (guild->TryLock()) send(guild->Id())->Unlock(guild);
}

void GuildInfoView::OnClickLeave() {
    if (NeedsSuccessor()) return WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_GuildLeave_Master");
    // The waiting time before joining again is named only when leaving, not when dissolving the
    // guild.
    int wait = GuildData::GetGuildConstantInt(GuildData::Key::GuildReJoinCoolTimeMinute);
    QuestionWidget::AskToDestroy(object,
        IsOnlyMember() ? StringUtil::GetUIString("Question_GuildRemove")
                       : StringUtil::GetUIString("Question_GuildLeave", std::to_string(wait)),
        Leave);
}
