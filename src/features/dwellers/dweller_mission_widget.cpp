/*
 * Shows one dweller grade with its missions, each as a row of boxes. The screen gives every row
 * its mission, and the row gives each of its slots a box. Taps go the other way: a row asks the
 * screen to collect the reward, while a box opens the supply screen by mission and box number. The
 * screen's request lock keeps a second collection from being sent while one is pending.
 */
#include "features/dwellers/dweller_mission_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/dwellers/dweller_supply_widget.h"
#include "net/net_message_context.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "requests/town/dweller_requests.h"
#include "state/town/dweller_missions.h"
#include "ui/framework/tooltips/t_item_tooltip.h"
#include "ui/framework/widget_manager.h"

COMPONENT(DwellerMissionWidget, DwellerScreen)
COMPONENT(DwellerMissionSlot, Component, (), (OnClickItem))
COMPONENT(DwellerMissionItemSlot, Component, (), (OnClickItem))

void DwellerMissionWidget::Open(DwellerGrades::Grade grade) {
    // Refresh uses dwellerRef without a null check, so the grade must be a real one.
    WidgetManager::Instance().Show<DwellerMissionWidget>([=](auto screen) { screen->dwellerRef = grade; });
}

// Picks the hint in order: missions still open, then all closed with a higher grade ahead, then
// all closed at the last grade.
static const char* MissionHintKey(const Blueprint::Dweller& grade) {
    if (!DwellerMissions::AreAllClosed(grade)) return "Dweller_Mission_Hint";
    return DwellerGrades::NextOf(grade.GroupID) ? "Dweller_Mission_Next" : "Dweller_Mission_Last";
}

void DwellerMissionWidget::Refresh() {
    title->Text = DwellerTexts::NameOf(*dwellerRef);
    look->ShowBackground(dwellerRef);
    badge->spriteName = "Grade" + Name(dwellerRef->Grade);
    hint->text = StringUtil::GetUIString(MissionHintKey(*dwellerRef));
    missionGrid->Fill(DwellerMissions::Of(*dwellerRef),
        [](Ptr<SceneObject> row, auto& mission) { row->Get<DwellerMissionSlot>()->SetMissionSlot(mission); });
}

void DwellerMissionWidget::OnEndExpand() {
    DwellerScreen::OnEndExpand();
    // Refresh draws only the background. The model is added once the screen has expanded, and
    // removed as soon as it starts to shrink.
    look->Show(dwellerRef);
}

void DwellerMissionWidget::OnBeginShrink() {
    DwellerScreen::OnBeginShrink();
    look->Clear();
}

// The lock is tried last, so an incomplete mission never takes it. The request then gets the lock
// to release.
void DwellerMissionWidget::Collect(Ref<Orvo::DwellerMission> mission) {
    if (DwellerMissions::IsComplete(*mission) && requests->TryLock())
        NetworkHelper::SendDwellerMissionClose(mission->DwellerRef, mission->MissionNo)->Unlock(requests);
}

// ---- a mission

void DwellerMissionSlot::SetMissionSlot(Ref<Orvo::DwellerMission> shown) {
    using enum StateMarks::State;
    mission = shown;
    // A missing row becomes an empty one, whose reward is 0, so the reward icon is hidden.
    int32_t clothes = OrNew(Row<Blueprint::DwellerMission>(mission->MissionRef))->EquipmentReward;
    reward->object->SetActive(clothes != 0);
    if (clothes != 0) reward->SetItem(TItemType::Equipment, clothes, 1);
    const bool isComplete = DwellerMissions::IsComplete(*mission);
    collect->SetActive(isComplete);
    // Closed is tested first, so a collected mission is marked Done and not Ready.
    state->Set(mission->State == Orvo::MissionState::Closed ? Done : isComplete ? Ready : Plain);

    auto list = OrEmpty(mission->MissionBoxList);
    // The row has a fixed set of slots. With two boxes, slots 0 and 1 are filled and the rest are
    // hidden.
    for (size_t index = 0; auto& slot : boxes->Children()) {
        slot->SetActive(index < list.size());
        if (index < list.size()) slot->Get<DwellerMissionItemSlot>()->SetItemSlot(list[index], *mission);
        ++index;
    }
}

void DwellerMissionSlot::OnClickItem() { object->GetInParents<DwellerMissionWidget>()->Collect(mission); }

// ---- a box

void DwellerMissionItemSlot::SetItemSlot(Ref<Orvo::DwellerMissionBox> shown, const Orvo::DwellerMission& mission) {
    box = shown;
    const int needed = OrNew(DwellerMissions::NeedOf(*box, mission))->Count;
    goods->SetItem(TItemType::Stuff, box->ItemRef, needed);
    // RemainCount is what is still missing: if 5 are needed and 2 remain, this shows 3 of 5.
    count->Set(needed - box->RemainCount, needed);
    const bool isFull = box->BoxState == Orvo::MissionBoxState::Closed;
    need->SetActive(!isFull);
    available->SetActive(!isFull && goods->Item().OwnedCount() > 0);
    state->Set(isFull ? StateMarks::State::Done : StateMarks::State::Plain);
}

void DwellerMissionItemSlot::OnClickItem() {
    // A press that has brought up the tooltip doesn't also open the supply screen, and neither
    // does a tap on a full box.
    if (box->BoxState == Orvo::MissionBoxState::Opened && !Get<TItemTooltip>()->HasShownTooltip())
        DwellerSupplyWidget::Open(box->MissionNo, box->BoxNo);
}
