/*
 * Fills the cells of the dwellers' hub and passes on their taps and drags. Each cell keeps the
 * dweller or grade it was last shown, and its click handlers use that, so a cell must be shown
 * before it can be tapped. List and mission cells open screens of their own, while waiting
 * dwellers and workplaces turn to the DwellerWidget above them for tooltips, unlocking and the
 * drag state.
 */
#include "features/dwellers/dweller_slots.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/dwellers/dweller_detail_widget.h"
#include "features/dwellers/dweller_drags.h"
#include "features/dwellers/dweller_mission_widget.h"
#include "features/dwellers/dweller_widget.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "state/town/dweller_data.h"
#include "state/town/dweller_missions.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"

COMPONENT(DwellerListSlot, Component, (), (OnClickDwellerInfo))
COMPONENT(DwellerMissionIconSlot, Component, (), (OnClickIcon))
COMPONENT(DwellerActionWaitSlot, Component, (), (OnClickDwellerFace, OnDrag, SwitchToDragHideFace, SwitchToDragView))
COMPONENT(DwellerActionSlot, Component, (), (OnClickIncreaseCapacity, OnClickDwellerFace, OnClickLocked))

// ---- all dwellers

void DwellerListSlot::Show(DwellerGrades::Grade grade) {
    groupID = grade->GroupID;
    view->Show(grade);
    tickets->Show(groupID);
    hint->text = DwellerTexts::NextGradeHint(groupID);
}

void DwellerListSlot::OnClickDwellerInfo() { DwellerDetailWidget::Open(groupID); }

// ---- missions

void DwellerMissionIconSlot::Show(DwellerGrades::Grade shown) {
    grade = shown;
    face->Show(grade);
    TItems clothes;
    // Mission IDs without a row are skipped, as are missions that give no clothes, so the grid can
    // have fewer than three items or none.
    for (int32_t mission : {grade->MissionID1, grade->MissionID2, grade->MissionID3})
        if (auto row = Row<Blueprint::DwellerMission>(mission); row && row->EquipmentReward)
            clothes.Add({TItemType::Equipment, row->EquipmentReward, 1});
    rewards->SetItems(clothes);
    using enum StateMarks::State;
    bool isReady = DwellerMissions::IsAnyComplete(*grade);
    // Done comes before Ready, so a grade whose missions are all closed no longer asks for
    // attention.
    complete->Set(DwellerMissions::AreAllClosed(*grade) ? Done : isReady ? Ready : Plain);
}

void DwellerMissionIconSlot::OnClickIcon() { DwellerMissionWidget::Open(grade); }

// ---- dwellers who can work

void DwellerActionWaitSlot::Show(Ref<DwellerData> shown) {
    dweller = shown;
    // The drag carries the group ID, which stays the same when the dweller's grade rises.
    Get<DragDropDwellerActionSlot>()->SetThingID(dweller->GroupID);
    face->Show(dweller->DwellerRef);
    arrow->SetActive(!dweller->IsAtWork());
    working->SetActive(dweller->IsAtWork());
}

void DwellerActionWaitSlot::OnClickDwellerFace() {
    object->GetInParents<DwellerWidget>()->ShowTooltip(dweller, object);
}

void DwellerActionWaitSlot::OnDrag(Vec2) {
    // Only a resting dweller can be picked up, and only while no other slot is being dragged.
    if (!dweller || dweller->IsAtWork() || object->GetInParents<DwellerWidget>()->IsSlotDragging()) return;
    // Until the finger has pulled far enough downward, nothing is picked up, so a sideways
    // movement can scroll the row.
    if (!IsPulledOut(object, Pull::Down)) return;
    Get<DragDropDwellerActionSlot>()->StartDragging();
}

// DragDropDwellerActionSlot calls this by its name at both ends of a drag, so the name and the
// bool parameter must match the call there.
void DwellerActionWaitSlot::SwitchToDragHideFace(bool hide) { face->object->SetActive(!hide); }

void DwellerActionWaitSlot::SwitchToDragView() { arrow->SetActive(false); }

// ---- workplaces

void DwellerActionSlot::ShowOnly(const Child<SceneObject>& shown) {
    // Compares addresses, so the argument must be one of these four members. Anything else would
    // hide them all.
    for (auto* state : {&owned, &empty, &unlockable, &locked}) (*state)->SetActive(state == &shown);
    // Any change of state also ends a preview, so a worker who moves in doesn't leave the dragged
    // face behind.
    possible->object->SetActive(false);
}

void DwellerActionSlot::ShowDweller(Ref<DwellerData> shown) {
    ShowOnly(owned);
    dweller = shown;
    worker->Show(dweller->DwellerRef);
    boost->text = DwellerTexts::BoostText(*dweller->DwellerRef);
}

void DwellerActionSlot::ShowEmpty() { ShowOnly(empty); }
void DwellerActionSlot::ShowUnlockable() { ShowOnly(unlockable); }

void DwellerActionSlot::ShowLocked(int interiorPoint) {
    ShowOnly(locked);
    points->text = ToNumberString(interiorPoint);
}

void DwellerActionSlot::OnClickLocked() {
    constexpr float TimeToRead = 4;
    WidgetManager::Instance().Show<TooltipMessage>()->UpdateView("Dweller_Place_Locked", object, TimeToRead);
}

void DwellerActionSlot::ShowPossible(DwellerGrades::Grade dragged) {
    constexpr float grown = 1.2f, time = 0.2f;
    // Read before SetActive changes it. Repeated calls while the dweller hovers here then return
    // early and don't restart the animation.
    const bool wasShown = possible->object->ActiveSelf();
    possible->object->SetActive(bool(dragged));
    if (!dragged || wasShown) return;
    possible->Show(dragged);
    // An earlier animation may still be running. Stopping it and resetting the scale makes the new
    // one start from normal size: up to 1.2 in 0.2 seconds, then back in another 0.2.
    Tween::CancelAll(object);
    object->scale = {1, 1, 1};
    Tween::Scale(object, {grown, grown, 1}, time, {}, [SELF] { Tween::Scale(object, {1, 1, 1}, time); });
}

void DwellerActionSlot::OnClickIncreaseCapacity() { object->GetInParents<DwellerWidget>()->OnClickIncreaseCapacity(); }

void DwellerActionSlot::OnClickDwellerFace() { object->GetInParents<DwellerWidget>()->ShowTooltip(dweller, object); }
