/*
 * Shows one specialty maker, chosen by `specialtyMakerNo`, and handles the help of other players.
 * OnUpdateView looks the maker up and fills the owner's buttons, the helper and the product in
 * turn. After that OnUpdateState just moves the remaining time and the bar, and ShouldClose tells
 * when the maker has finished or is gone. What is offered depends on IsInMyTown: owners can raise
 * the maker, visitors can lend a hand. Offering help and answering an offer share the `requests`
 * lock, so one waits for the other. The friends-only choice stays on the screen until it closes or
 * an offer is answered, and is sent then.
 */
#include "features/specialties/specialty_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/specialties/specialty_raise_widgets.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/specialty.h"
#include "requests/production/specialty_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/specialty_maker_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/hud_tips.h"

COMPONENT(SpecialtyWidget, PopupBaseType1, (),
    (OnClickAccept, OnClickDeny, OnClickHand, OnClickLevelUp, OnClickGradeUp, OnClickUserIcon, OnBonusEnded))
COMPONENT(SpecialtyRoseWidget, PopupBaseType1)

void SpecialtyWidget::OnUpdateView() {
    specialtyData = At(DataManager::Instance().SpecialtyMakers, specialtyMakerNo);
    if (!specialtyData) return;
    auto row = specialtyData->SpecialtyMakerRef;
    title->Text = L10N(row)->ExtName;
    level->text = std::to_string(row->Level);
    picture->texture = ResourceHelper::GetSpecialtyTextureById(row->ID);
    // Remembers the stored choice, so that SendWhoMayHelp can tell whether the player has changed
    // it.
    oldFriendOnly = specialtyData->HanderTargetType == Orvo::SpecialtyMakerHanderTargetType::Friend;
    friendOnly->Set(oldFriendOnly);
    UpdateOwnerButtons();
    UpdateHelperView();
    UpdateItemView();
}

// Shows the owner's buttons for the next level and the next grade. Each is hidden if there is nothing higher.
void SpecialtyWidget::UpdateOwnerButtons() {
    constexpr float PlaceWithoutButtons = -130;
    bool isOwner = DataManager::Instance().IsInMyTown();
    if (!isOwner) inner->position.y = PlaceWithoutButtons;
    auto row = specialtyData->SpecialtyMakerRef;
    auto isHigherGrade = [&](auto& other) { return other.GroupID == row->GroupID && other.Grade > row->Grade; };
    levelUp->SetActive(isOwner && BlueprintStorage::GetNextLevelSpecialty(row->GroupID, row->Level, row->Grade));
    gradeUp->SetActive(isOwner && FindRow<Blueprint::Specialty>(isHigherGrade));
    constexpr float Aside = 130; // a single button is in the middle
    bool hasBoth = levelUp->Active() && gradeUp->Active();
    levelUp->position.x = hasBoth ? -Aside : 0;
    gradeUp->position.x = hasBoth ? Aside : 0;
}

bool SpecialtyWidget::MayHelp() const {
    return specialtyData->AllowsHelpFrom(DataManager::Instance().Town->AvatarRelation);
}

void SpecialtyWidget::UpdateHelperView() {
    bool isOwner = DataManager::Instance().IsInMyTown();
    bool hasHander = specialtyData->HanderId() != 0, accepted = specialtyData->HanderAccept;
    setView->SetActive(isOwner && !hasHander);
    tipView->SetActive(!isOwner && !hasHander);
    handerView->SetActive(hasHander);
    waitingView->SetActive(isOwner && !accepted);
    if (hasHander) {
        handerHead->SetHead(specialtyData->HanderId(), specialtyData->Hander->Head);
        handerName->text = specialtyData->Hander->Name;
        handerState->text = StringUtil::GetUIString(accepted ? "Specialty_Progress_Hand" : "Specialty_Waiting_Hand");
    } else if (!isOwner) {
        // MayHelp decides both the button and the tip, so a visitor who can't help sees a
        // different text beside a disabled button.
        hand->enableButton = MayHelp();
        tip->text = StringUtil::GetUIString(MayHelp() ? "Specialty_Tip_Desc" : "Specialty_Possible_Friend");
    }
}

void SpecialtyWidget::OnHelperChanged(int64_t makerNo) {
    // Changes of other makers are ignored. Only these two parts are filled again, because
    // OnUpdateView would also reset the friends-only toggle to the stored choice.
    if (makerNo != specialtyMakerNo || !IsExpanded()) return;
    UpdateHelperView();
    UpdateItemView();
}

// ---- the product

void SpecialtyWidget::UpdateItemView() {
    const int times = specialtyData->HanderAccept ? 2 : 1; // doubled while another player helps
    product->SetItem({TItemType::Stuff, specialtyData->ProductRef, times * specialtyData->ProductCount});
    // Has to be set before the calls below: MakerEffect needs it for the lights, and OnUpdateState
    // stops if it is true. ShouldClose relies on it later.
    isDone = specialtyData->FinishAt <= ServerClock->Now();
    // These are the values of a finished maker. For one that still works, OnUpdateState at the end
    // of this method overwrites them.
    progress->value = 1;
    timeLeft->text = StringUtil::GetUIString("BTN_Complete");
    UpdateBonus();
    MakerEffect();
    OnUpdateState();
}

// Visitors see the maker at work only if the owner has accepted a helper.
void SpecialtyWidget::MakerEffect() {
    bool isOwner = DataManager::Instance().IsInMyTown();
    swaying->SetEnabled(isOwner);
    if (isOwner || (specialtyData->HanderId() != 0 && specialtyData->HanderAccept))
        animations->Play(product->Item().Icon(), /*works=*/!isDone);
    else
        animations->ShowStill(product->Item().Icon());
}

void SpecialtyWidget::UpdateBonus() {
    auto isOfGroup = [&](auto& event) { return event.GroupRef == specialtyData->SpecialtyMakerRef->GroupID; };
    auto event = FindFirst(DataManager::Instance().MyAvatar->SpecialtyBonusEvent, isOfGroup);
    DateTime now = ServerClock->Now();
    // `event` is null if no bonus fits the maker's group, and is tested before its times are read.
    bool isRunning = event && event->StartAt < now && now < event->EndAt;
    bonusView->SetActive(isRunning);
    if (isRunning) bonusTime->StartTimer(event->EndAt);
}

bool SpecialtyWidget::ShouldClose() const {
    if (!specialtyData) return false;
    // Compares the objects, not just the number, so a maker that was replaced under the same
    // number closes the screen too.
    bool isPutAway = At(DataManager::Instance().SpecialtyMakers, specialtyMakerNo) != specialtyData;
    // A maker that was done when the screen was filled keeps it open; one that finishes meanwhile
    // closes it.
    return isPutAway || (!isDone && specialtyData->FinishAt <= ServerClock->Now());
}

void SpecialtyWidget::OnUpdateState() {
    if (!specialtyData || isDone) return;
    TimeSpan left = specialtyData->FinishAt - ServerClock->Now();
    timeLeft->text = StringUtil::GetFullTimeSpanString(left);
    // The share of time that is left: 15 of 60 minutes give 0.25, and the bar stands at 0.75. The
    // cap keeps the bar at 0 if more time is left than the process takes.
    double share = left.Seconds() / Minutes(specialtyData->SpecialtyMakerRef->ProcessTime).Seconds();
    progress->value = float(1 - std::min(share, 1.0));
}

// ---- the buttons

void SpecialtyWidget::AnswerHelpOffer(bool accept) {
    if (!IsExpanded() || !specialtyData || !requests->TryLock()) return;
    SendWhoMayHelp(); // otherwise filling the view again would undo the choice
    NetworkHelper::SendSpecialtyMakerHanderConfirm(
        specialtyMakerNo, specialtyData->SpecialtyMakerRef->ID, specialtyData->HanderId(), accept)
        ->Unlock(requests)
        ->Then(object, [SELF] { ChineseOnUpdateView(); });
}

void SpecialtyWidget::OnClickHand() {
    // The lock is just tested here. It is taken further down, right before sending, since the
    // other ways out would leave it locked.
    if (!IsExpanded() || !specialtyData || requests->IsLocked() || !MayHelp()) return;
    if (!BlueprintStorage::CheckActionPermitLevelAndHint(Blueprint::PermitActionType::Chinese_Help_Specialty)) return;
    auto& ui = UIManager::Instance();
    if (DataManager::Instance().MyAvatar->UpdateSpecialtyHandCount()->HandCount > 0) {
        requests->TryLock();
        NetworkHelper::SendSpecialtyMakerHand(specialtyMakerNo, specialtyData->SpecialtyMakerRef->ID)
            ->Unlock(requests)
            ->Then(object, [SELF] { OnUpdateView(); });
    } else if (!ui.IsTutorialMode() && !Screens::IsActiveHudTips()) {
        OnClickClose();
        WidgetManager::Instance().Show("Hudtip Specialty");
    }
}

// Both raise screens inherit `specialtyMakerNo`, and look the maker up by it themselves.
template<class Screen> static void OpenScreenOfMaker(int32_t no) {
    UIManager::Instance().ChangeToGUIView<Screen>(
        GUIViewOption::Default, [no](auto screen) { screen->specialtyMakerNo = no; });
}

void SpecialtyWidget::OnClickLevelUp() {
    if (specialtyData) OpenScreenOfMaker<SpecialtyLevelUpWidget>(specialtyMakerNo);
}

void SpecialtyWidget::OnClickGradeUp() {
    if (specialtyData) OpenScreenOfMaker<SpecialtyGradeUpWidget>(specialtyMakerNo);
}

void SpecialtyWidget::OnClickUserIcon() {
    if (specialtyData && specialtyData->HanderId() != 0)
        WidgetManager::Instance().ShowAvatarInfo(
            specialtyData->HanderId(), /*isConnectFromFriend=*/false, /*isExistBackWidget=*/true);
}

void SpecialtyWidget::OnBeginShrink() { // called even if another screen replaces this one
    animations->Stop();
    SendWhoMayHelp();
}

void SpecialtyWidget::SendWhoMayHelp() {
    using enum Orvo::SpecialtyMakerHanderTargetType;
    // Nothing is sent if the toggle is unchanged, or if the player is in someone else's town.
    if (!specialtyData || friendOnly->value == oldFriendOnly || !DataManager::Instance().IsInMyTown()) return;
    // Updated before sending, so that closing the screen after an answer to an offer doesn't send
    // the same choice again.
    oldFriendOnly = friendOnly->value;
    NetworkHelper::SendSpecialtyMakerHanderTarget(specialtyMakerNo, oldFriendOnly ? Friend : Any);
}
