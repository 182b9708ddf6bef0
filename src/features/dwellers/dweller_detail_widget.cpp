/*
 * Shows the card of one dweller group, and lets the player invite the dweller or raise its grade.
 * Open sets the group, and Refresh derives all texts and buttons from the grade the group has now.
 * OnClickInvite sends what the dweller's situation calls for, while the lock in `requests` keeps a
 * second request from starting. A success leads to OnGradeRaised, which refreshes the card and
 * plays the animation. The ticket button leads to the exchange or to a tooltip with ways to get
 * tickets.
 */
#include "features/dwellers/dweller_detail_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "features/dwellers/dweller_ticket_change_widget.h"
#include "net/net_message_context.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "requests/town/dweller_requests.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/dweller_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(DwellerDetailWidget, DwellerScreen, (),
    (OnClickInvite, OnClickTicketInfo, OnOpenTicketShop, OnOpenGacha, OnOpenThemeShop, OnHideTooltip))

static constexpr int32_t TicketsToChange = 10;
static constexpr char GachaScreen[] = "Gacha Widget", ThemeScreen[] = "Prop Store Widget";

static Ref<DwellerData> DwellerInTown(int32_t groupID) { return DataManager::Instance().Town->FindDweller(groupID); }

void DwellerDetailWidget::Open(int32_t groupID) {
    WidgetManager::Instance().Show<DwellerDetailWidget>([=](auto card) { card->groupID = groupID; });
}

void DwellerDetailWidget::OnEndExpand() {
    DwellerScreen::OnEndExpand();
    // The grade is shown only once the card is fully open, and OnBeginShrink clears it again.
    // Refresh sets just the background.
    look->Show(DwellerGrades::Of(groupID));
}

void DwellerDetailWidget::OnBeginShrink() {
    DwellerScreen::OnBeginShrink();
    look->Clear();
}

// ---- the content of the card

void DwellerDetailWidget::Refresh() {
    auto grade = DwellerGrades::Of(groupID);
    const bool livesHere = bool(DwellerInTown(groupID));
    title->Text = DwellerTexts::NameOf(*grade);
    look->ShowBackground(grade);
    badge->object->SetActive(livesHere);
    badge->spriteName = "Grade" + Name(grade->Grade);
    locked->SetActive(!livesHere);
    UpdateDwellerDesc(*grade);
    ResetAbilityBuff();
    tickets->Show(groupID);
    // The same limit as in OnClickTicketInfo, so the label matches what a tap does: nine tickets
    // offer ways to get more, ten offer the exchange.
    const bool canChange = DwellerGrades::OwnedTicketsFor(*grade) >= TicketsToChange;
    ticketInfo->text = StringUtil::GetUIString(canChange ? "Npc_Ticket_Change" : "Npc_Ticket_Acquire");
    ticketButton->enableButton = Row<Blueprint::Ticket>(grade->TicketID)->Exchange;
    invite->SetActive(DwellerGrades::CanAffordNext(groupID));
    // The hint takes the place of the button: it has text only while the button is hidden.
    hint->text = invite->ActiveSelf() ? "" : DwellerTexts::NextGradeHint(groupID);
    inviteLabel->text = StringUtil::GetUIString(livesHere ? "Npc_Upgrade" : "Npc_Invite");
    SetOfferedGrade(DwellerGrades::NextOf(groupID));
}

// Remembers which grade the button offers. If it has just offered another one, the player may still be tapping for that,
// and would pay for both. So the button ignores such taps.
void DwellerDetailWidget::SetOfferedGrade(DwellerGrades::Grade next) {
    constexpr double tapTooMany = 0.5; // seconds
    // The first offer, or the same one again, needs no pause. When a raise succeeds, the offer
    // moves on to the following grade, and the button pauses for half a second.
    if (auto last = std::exchange(offered, next); !last || last == next) return;
    UITouches->IgnoreClicks(invite, tapTooMany);
    UITouches->IgnoreClicksUntilCalm(invite, tapTooMany);
}

void DwellerDetailWidget::UpdateDwellerDesc(const Blueprint::Dweller& grade) {
    // The Npc row has the same ID as the dweller's grade.
    const bool isMan = Row<Blueprint::Npc>(grade.ID)->Gender == Blueprint::Gender::Male;
    gender->text = StringUtil::GetUIString(isMan ? "Gender_Man" : "Gender_Woman");
    auto texts = L10N(Row<Blueprint::Dweller>(grade.ID));
    hobby->text = texts->Hobby;
    starSign->text = texts->Constellation;
    // A boost of any other type is described with the MyInfo_Exp text.
    const bool raisesCoins = grade.BoostType == Blueprint::DwellerBoostType::BoardOrderCoin;
    ability->text = StringUtil::GetUIString(
        "Dweller_Owned_Buff_Desc", StringUtil::GetUIString(raisesCoins ? "Coin" : "MyInfo_Exp"));
}

void DwellerDetailWidget::ResetAbilityBuff() {
    // Fills in the boost of every grade of the group, not just the current one. The lines are
    // found by the grade's name, and a grade without a line is skipped.
    for (auto [id, grade] : Table<Blueprint::Dweller>())
        if (auto line = grade->GroupID == groupID ? grades->Find(Name(grade->Grade)) : nullptr)
            line->Find("Label")->Get<TextLabel>()->text = DwellerTexts::BoostText(*grade);
}

// ---- moving in, and the next grade

void DwellerDetailWidget::OnClickInvite() {
    auto next = DwellerGrades::NextOf(groupID);
    // The lock is taken last. If it were taken with no next grade to offer, no request would
    // follow to release it.
    if (!next || !requests->TryLock()) return;
    auto dweller = DwellerInTown(groupID);
    if (!dweller) return ShowNewGradeAfter(NetworkHelper::SendDwellerAdd(next->ID));
    if (!dweller->IsAtWork()) return ShowNewGradeAfter(NetworkHelper::SendDwellerUpgrade(groupID, next->ID));
    // A dweller at work has to be stopped first. The group and the grade are captured now, so the
    // second request raises what the player tapped for.
    auto raise = [SELF, group = groupID, ref = next->ID] { // runs even if the card has been closed in the meantime
        // The stop request has given back the lock by now, so it has to be taken again. If
        // something else holds it, the grade is not raised.
        if (requests->TryLock()) ShowNewGradeAfter(NetworkHelper::SendDwellerUpgrade(group, ref));
    };
    auto stop = NetworkHelper::SendDwellerActionStop(groupID)->Unlock(requests);
    stop->OnSuccess(raise)->OnCatch("BadActionState", raise); // refused: the player has just stopped the dweller's work
}

void DwellerDetailWidget::ShowNewGradeAfter(Ref<NetMessageContext> request) {
    request->Unlock(requests)->OnSuccess(object, [SELF] { OnGradeRaised(); });
}

void DwellerDetailWidget::OnGradeRaised() {
    // The answer may arrive while the card is closing, when `look` has already been cleared and
    // must stay so.
    if (!IsExpanded()) return;
    Refresh();
    look->Show(DwellerGrades::Of(groupID));
    look->PlayUpgradeAnim();
}

// ---- getting more tickets

void DwellerDetailWidget::OnClickTicketInfo() {
    if (DwellerGrades::OwnedTicketsFor(*DwellerGrades::Of(groupID)) >= TicketsToChange)
        return DwellerTicketChangeWidget::Open(groupID);
    ticketTooltip->SetActive(true);
    // Set before the layout and the count of cells, which are to include this entry only if the
    // player's level permits it.
    theme->SetActive(BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::LuckyShop));
    ways->Reposition();
    constexpr float edges = 62, aboveButton = -76;
    // Three cells of height 100 give a card of 362 at y 286. One more cell makes it 100 taller and
    // moves it up by 100.
    tooltipCard->size.y = edges + ways->cell.y * float(ways->Cells().size());
    tooltipCard->object->position.y = aboveButton + tooltipCard->size.y;
}

void DwellerDetailWidget::OnHideTooltip() { ticketTooltip->SetActive(false); }

void DwellerDetailWidget::CloseAndOpen(const std::string& screen) {
    Hide();
    UIManager::Instance().ChangeToGUIView(screen, GUIViewOption::Default);
}

void DwellerDetailWidget::OnOpenGacha() { CloseAndOpen(GachaScreen); }
void DwellerDetailWidget::OnOpenThemeShop() { CloseAndOpen(ThemeScreen); }

void DwellerDetailWidget::OnOpenTicketShop() {
    // Only the tooltip closes. Unlike with the other two ways, the card stays open.
    OnHideTooltip();
    Screens::ShowTicketShopWidget(Blueprint::TicketShopType::Dweller);
}
