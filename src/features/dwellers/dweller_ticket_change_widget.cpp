/*
 * Lets the player swap tickets for one dweller for fewer tickets for another, at a fixed ratio.
 * The source is set on opening, the target is picked from the grid, and plus and minus change the
 * number of new tickets. Each of these steps ends in Refresh, which derives all labels and buttons
 * from the three values. While an exchange is pending, the request lock blocks changes to the
 * choice.
 */
#include "features/dwellers/dweller_ticket_change_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "requests/town/dweller_requests.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include <algorithm>

COMPONENT(DwellerTicketChangeWidget, DwellerScreen, (), (OnClickPlus, OnClickMinus, OnClickExchange))
COMPONENT(DwellerFaceListSlot, Component, (), (OnClickDweller))

static int Ratio() { return BlueprintStorage::GetConstantInt(Blueprint::ConstantType::DwellerTicketExchangeRatio); }

static std::vector<DwellerGrades::Grade> GradesWithExchange() {
    auto grades = DwellerGrades::OnePerDweller();
    // Leaves out dwellers whose tickets can't be exchanged. Both the grid and the scrolling use
    // this list, so their order agrees.
    std::erase_if(grades, [](auto& grade) { return !Row<Blueprint::Ticket>(grade->TicketID)->Exchange; });
    return grades;
}

void DwellerTicketChangeWidget::Open(int32_t group) {
    WidgetManager::Instance().Show<DwellerTicketChangeWidget>([=](auto screen) { screen->sourceGroup = group; });
}

int DwellerTicketChangeWidget::SourceTicketCount() const {
    return DwellerGrades::OwnedTicketsFor(*DwellerGrades::Of(sourceGroup));
}
// Whole division drops the remainder: 23 tickets at a ratio of 5 give at most 4 new ones, and 3
// are left over.
int DwellerTicketChangeWidget::MaxNewTickets() const { return SourceTicketCount() / Ratio(); }

void DwellerTicketChangeWidget::Refresh() {
    auto source = DwellerGrades::Of(sourceGroup);
    // The player may have fewer tickets than at the last refresh. If 12 remain at a ratio of 5, a
    // chosen count of 4 falls to 2.
    changeTicketCount = std::min(changeTicketCount, MaxNewTickets());
    left->Show(source);
    leftTicket->texture = ResourceHelper::GetTicketIconTextureById(source->TicketID);
    // Previews what would be left after the exchange: 23 tickets minus 2 times 5 shows 13.
    leftCount->text = ToNumberString(SourceTicketCount() - changeTicketCount * Ratio());
    ratio->text = StringUtil::GetUIString("Dweller_Change_Ratio", std::to_string(Ratio()));

    // Group 0 stands for no target. The right side then shows the information text, and plus stays
    // disabled.
    const bool hasTarget = targetGroup != 0;
    right->object->SetActive(hasTarget);
    rightIcon->SetActive(hasTarget);
    rightInfo->SetActive(!hasTarget);
    rightCount->text = changeTicketCount > 0 ? ToNumberString(changeTicketCount) : "";
    if (hasTarget) {
        right->Show(DwellerGrades::Of(targetGroup));
        rightTicket->texture = ResourceHelper::GetTicketIconTextureById(DwellerGrades::Of(targetGroup)->TicketID);
    }
    plus->enableButton = hasTarget && changeTicketCount < MaxNewTickets();
    minus->enableButton = changeTicketCount > 0;
    exchange->enableButton = changeTicketCount > 0;
    dwellerGrid->Fill(GradesWithExchange(), [SELF](Ptr<SceneObject> cell, auto& grade) {
        // Marks both sides of the exchange. ChangeTargetDweller ignores taps on either of them.
        bool isChosen = grade->GroupID == sourceGroup || grade->GroupID == targetGroup;
        cell->Get<DwellerFaceListSlot>()->Show(grade, isChosen);
    });
}

void DwellerTicketChangeWidget::OnEndExpand() {
    DwellerScreen::OnEndExpand();
    auto listed = GradesWithExchange();
    // The position in the list equals the cell's index, because Refresh fills the grid from the
    // same list.
    dwellerGrid->ScrollToCell(
        size_t(std::ranges::find(listed, sourceGroup, &Blueprint::Dweller::GroupID) - listed.begin()), /*glides=*/true);
}

void DwellerTicketChangeWidget::ChangeTargetDweller(int32_t group) {
    if (requests->IsLocked() || group == sourceGroup || group == targetGroup) return;
    targetGroup = group;
    // The count was chosen for the previous target, so it starts again from zero.
    changeTicketCount = 0;
    Refresh();
}

void DwellerTicketChangeWidget::OnClickPlus() {
    // Repeats the conditions of the plus button, since this can also be called without a click,
    // and the limit must hold then too.
    if (requests->IsLocked() || targetGroup == 0 || changeTicketCount >= MaxNewTickets()) return;
    ++changeTicketCount;
    Refresh();
}

void DwellerTicketChangeWidget::OnClickMinus() {
    if (requests->IsLocked() || changeTicketCount == 0) return;
    --changeTicketCount;
    Refresh();
}

void DwellerTicketChangeWidget::OnClickExchange() {
    // The count is tested first, so a click with nothing chosen doesn't take the lock.
    if (changeTicketCount == 0 || !requests->TryLock()) return;
    // Takes the count and resets it in one step, so the same choice can't be sent twice. The
    // request wants the tickets given away, not those received: 2 new ones at a ratio of 5 send
    // 10.
    const int given = std::exchange(changeTicketCount, 0) * Ratio();
    NetworkHelper::SendDwellerTicketExchange(GUIUtil::UIWorldToUIScreenPoint(right->object->WorldPosition()),
        DwellerGrades::Of(sourceGroup)->TicketID, DwellerGrades::Of(targetGroup)->TicketID, given)
        ->Unlock(requests);
    // Shows the reset count at once and disables minus and exchange, without waiting for the
    // reply.
    Refresh();
}

void DwellerFaceListSlot::Show(DwellerGrades::Grade grade, bool isChosen) {
    groupID = grade->GroupID;
    face->Show(grade);
    chosen->SetActive(isChosen);
}

void DwellerFaceListSlot::OnClickDweller() {
    object->GetInParents<DwellerTicketChangeWidget>()->ChangeTargetDweller(groupID);
}
