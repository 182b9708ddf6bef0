/*
 * Shows one guild member with a toggle per grade, and sends the change that the player confirms.
 * The opener sets `member`, OnUpdateView reads it to fill the screen, and OnClickOK compares the
 * chosen toggle with the member's present grade. SubMaster, Elder and Normal are sent at once
 * under the guild's lock. Handing over the guild and kicking go through AskToChangeMember, which
 * takes that lock only after "Yes".
 */
#include "features/guild/guild_member_grade_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/guild/guild_widget.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/guild.h"
#include "protocol/lookup.h"
#include "requests/guild/guild_requests.h"
#include "state/guild/guild_data.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"

COMPONENT(GuildMemberGradeWidget, PopupBaseType1, (), (OnValueChange, OnClickOK, OnClickKick))

namespace {
using Orvo::GuildMemberGrade;
// SelectedGrade tests the toggles in this order, so the first one that is on decides.
constexpr GuildMemberGrade allGrades[] = {
    GuildMemberGrade::Master, GuildMemberGrade::SubMaster, GuildMemberGrade::Elder, GuildMemberGrade::Normal};

// Applicants sit in the same member list, so the state is checked too: they don't take up a place
// in the grade.
int CountOf(GuildMemberGrade grade) {
    auto isOne = [grade](auto& member) {
        return member->MemberGrade == grade && member->MemberState == Orvo::GuildMemberState::Joined;
    };
    return int(std::ranges::count_if(OrEmpty(GuildData::Mine()->Guild->MemberList), isOne));
}

int MaxMembersWithGrade(GuildMemberGrade grade) { // 0: no limit
    // The limits depend on the guild's level, so they are looked up again on each call.
    auto level = Row<Blueprint::Guild>(GuildData::Mine()->Guild->GuildLv);
    return !level                                 ? 0
           : grade == GuildMemberGrade::Elder     ? level->ElderQty
           : grade == GuildMemberGrade::SubMaster ? level->SubMasterQty
                                                  : 0;
}

// Elder and SubMaster need both a high enough grade and a free place. If ElderQty is 2, Elder is
// on offer with one joined elder, but not with two.
bool IsOnOffer(GuildMemberGrade grade) {
    auto guild = GuildData::Mine();
    switch (grade) {
    case GuildMemberGrade::Master: return guild->ImManager(GuildMemberGrade::SubMaster);
    case GuildMemberGrade::SubMaster:
        return guild->ImManager(GuildMemberGrade::SubMaster) && CountOf(grade) < MaxMembersWithGrade(grade);
    case GuildMemberGrade::Elder:
        return guild->ImManager(GuildMemberGrade::Elder) && CountOf(grade) < MaxMembersWithGrade(grade);
    default: return true;
    }
}

bool IsBelowMe(int64_t memberID) {
    // The member is looked up by ID again, because they may have left the list while a question
    // was open. Then the result is false and nothing is sent.
    auto member = GuildData::Mine()->GetMember(memberID);
    return member && GuildData::Mine()->ImManager(member->MemberGrade);
}

// Asks the player `question`, and calls `send` after "Yes" if the player's grade is still above the member's. The
// question stays open after this screen closes.
void AskToChangeMember(
    const Orvo::GuildMember& member, std::string question, Ref<NetMessageContext> (*send)(int64_t, int64_t)) {
    // Callers within this screen hide it before they ask, so the question is tied to the hub or,
    // if that isn't found, to the screen of the player's guild.
    auto hub = WidgetManager::Instance().Find(GuildWidget::Id);
    QuestionWidget::AskToDestroy(
        hub ? hub : WidgetManager::Instance().Find("MyGuildInfo Widget"), question, [memberID = member.MemberId, send] {
            auto guild = GuildData::Mine();
            // The grade is tested before the lock is taken. The other way round, a failed test
            // would leave the guild locked with no request to unlock it.
            if (IsBelowMe(memberID) && guild->TryLock()) send(guild->Id(), memberID)->Unlock(guild);
        });
}
}

void GuildMemberGradeWidget::OnUpdateView() {
    portrait->SetHead(member->MemberId, member->MemberHead);
    portrait->SetLevel(member->LevelPoint);
    userName->text = member->Nickname;
    userGrade->text = StringUtil::GetUIString("Guild_MemberGrade_" + Name(member->MemberGrade));
    for (auto grade : allGrades) SetToggle(grade);
    // The toggles start at the member's present grade, so there is nothing to confirm until
    // OnValueChange finds another choice.
    okButton->enableButton = false;
}

// Shows whether this grade can be chosen. The member's current grade always can.
void GuildMemberGradeWidget::SetToggle(GuildMemberGrade grade) {
    auto choice = grades->Find(Name(grade));
    // A full grade stays open to those who have it: with two elders out of two, an elder still
    // sees the Elder box, but a normal member sees it disabled.
    bool isPresent = grade == member->MemberGrade, canBeChosen = isPresent || IsOnOffer(grade);
    choice->Find("Box")->SetActive(canBeChosen);
    choice->Find("Disable")->SetActive(!canBeChosen);
    choice->Find("Box")->Get<Toggle>()->Set(isPresent);
    if (int maxMembers = MaxMembersWithGrade(grade))
        choice->Find("Count")->Get<TextLabel>()->text = Format("({0}/{1})", CountOf(grade), maxMembers);
}

GuildMemberGrade GuildMemberGradeWidget::SelectedGrade() const {
    for (auto grade : allGrades)
        if (grades->Find(Name(grade) + "/Box")->Get<Toggle>()->value) return grade;
    // With no toggle on, the answer is the present grade, which OnValueChange and OnClickOK both
    // take as "no change".
    return member->MemberGrade;
}

void GuildMemberGradeWidget::OnValueChange() { okButton->enableButton = SelectedGrade() != member->MemberGrade; }

void GuildMemberGradeWidget::CloseIfNotAllowed() {
    // IsExpanded comes first, so `member` is read only while the screen is open.
    if (IsExpanded() && (!GuildData::Mine()->ImManager(GuildMemberGrade::Elder) || !IsBelowMe(member->MemberId)))
        Hide();
}

void GuildMemberGradeWidget::OnClickOK() {
    auto guild = GuildData::Mine();
    if (!IsExpanded() || guild->IsLocked()) return;
    auto grade = SelectedGrade();
    int64_t memberID = member->MemberId;
    Hide();
    if (grade == member->MemberGrade) return;
    if (grade != GuildMemberGrade::Master) {
        // The result isn't needed here, since a locked guild has already made the method return.
        guild->TryLock();
        NetworkHelper::SendGuildMemberGradeModify(guild->Id(), memberID, grade)->Unlock(guild);
        return;
    }
    AskToChangeMember(*member, StringUtil::GetUIString("Question_GuildMaster", member->Nickname),
        NetworkHelper::SendGuildMasterModify);
}

void GuildMemberGradeWidget::AskToKick(Ref<Orvo::GuildMember> member) {
    AskToChangeMember(
        *member, StringUtil::GetUIString("Question_GuildThrowout", member->Nickname), NetworkHelper::SendGuildKick);
}

void GuildMemberGradeWidget::OnClickKick() {
    if (!IsExpanded()) return;
    Hide();
    AskToKick(member);
}
