/*
 * Offers actions for the member last passed to Show, which decides the visible buttons and fits
 * the background to them. Kicking and changing the grade hide the tooltip first and carry on in
 * GuildMemberGradeWidget.
 */
#include "features/guild/guild_member_tooltip.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "features/guild/guild_member_grade_widget.h"
#include "jobs/session/scene_helper.h"
#include "protocol/guild.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/town/resident_data.h"
#include "state/town/visiting.h"
#include "ui/framework/widget_manager.h"

COMPONENT(GuildMemberTooltip, Component, (), (Hide, OnClickVisit, OnClickKick, OnClickGrade))

void GuildMemberTooltip::Show(Ref<Orvo::GuildMember> shownMember, bool isManaged) {
    member = shownMember;
    SetActive(true);
    auto guild = GuildData::Mine();
    bool isSuperior = isManaged && guild->HasJoinGuild() && guild->ImManager(member->MemberGrade);
    auto owner = DataManager::Instance().Resident;
    // The visit button is disabled for the owner of the town that the player is already in.
    visit->enableButton = !owner || owner->ID != member->MemberId;
    leave->SetActive(isSuperior);
    grade->SetActive(isSuperior && guild->ImManager(Orvo::GuildMemberGrade::Elder));
    buttons->Reposition();
    constexpr int margin = 24;
    auto isSeen = [](auto& button) { return button->ActiveSelf(); };
    // Only active buttons count, so this must follow the SetActive calls above. With three buttons
    // in cells 100 wide, the background becomes 3 * 100 + 24 = 324 wide.
    auto count = std::ranges::count_if(buttons->object->Children(), isSeen);
    background->size.x = float(int(count) * int(buttons->cell.x) + margin);
}

void GuildMemberTooltip::OnClickVisit() {
    if (auto* alert = Visiting::WhyNotTravel(member->LevelPoint))
        return WidgetManager::Instance().Alert(AlertMessageType::Info, alert);
    SceneHelper::LeaveTown(member->MemberId, /*tryVisitHouse=*/false);
}

void GuildMemberTooltip::OnClickKick() {
    Hide();
    GuildMemberGradeWidget::AskToKick(member);
}

void GuildMemberTooltip::OnClickGrade() {
    Hide();
    // The grade screen reads `member` without a null check, so it has to be set here.
    WidgetManager::Instance().Show<GuildMemberGradeWidget>([member = member](auto screen) { screen->member = member; });
}
