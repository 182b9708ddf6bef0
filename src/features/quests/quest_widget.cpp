/*
 * Fills the column of slots from the quest manager. Expanding, state updates and RefreshView() all
 * end in ResetLayout(), which does its work only if isUpdated is set and clears it. It shows or
 * hides each slot, updates the visible ones and then arranges the column. Event slots are created
 * and destroyed as quests come and go, while the others are fixed and only switched on and off.
 * Code that changes the manager's quests must set isUpdated, or the column is not laid out again.
 */
#include "features/quests/quest_widget.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/ui/scroll_view.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "protocol/facility.h"
#include "protocol/quest.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(QuestWidget, PopupBaseSlideH, (), (OnClickCloseButton))

void QuestWidget::OnSetupView() { QuestManager::Instance().isUpdated = true; }

// Looks at active slots only, since a hidden slot may still hold the quest that it showed last.
Ptr<QuestSlot> QuestWidget::SlotOf(const QuestData& quest) const {
    for (auto& slot : slots->object->GetAllInChildren<QuestSlot>(/*activeOnly=*/true))
        if (slot->Shows(quest)) return slot;
    return nullptr;
}

// While the panel is hidden the flag stays set, and the next expansion does the layout.
void QuestWidget::RefreshView() {
    if (IsExpanded()) ResetLayout();
}

// Closed is looked up in the enum of the quest's own state, so one template serves both main and
// side quests.
template<class Quest> static void ShowUnlessClosed(Ptr<QuestSlot> slot, Ref<Quest> quest) {
    bool isShown = quest && quest->state != decltype(Quest::state)::Closed;
    slot->SetActive(isShown);
    if (isShown) slot->UpdateView(quest);
}

static void ShowUnlessOver(Ptr<SceneObject> slot, Ref<OrderData> order) {
    slot->SetActive(order && order->GetStatus().step != OrderStep::Over);
    // The update is sent by name, so the slot's object must have a component that handles
    // UpdateView.
    if (slot->ActiveSelf()) slot->SendRequired("UpdateView");
}

void QuestWidget::ResetLayout() {
    auto& quests = QuestManager::Instance();
    // The flag is cleared before the work, so a change made during the layout sets it again and is
    // picked up next time.
    if (!std::exchange(quests.isUpdated, false)) return;
    ShowUnlessClosed(mainQuestSlot, quests.MainQuestData);
    ShowUnlessClosed(sideQuestSlot, quests.SideQuestData);
    ShowUnlessOver(timeOrderSlot, quests.TimeOrderData);
    ShowUnlessOver(willowOrderSlot, quests.WillowOrderData);
    termQuestSlot->SetActive(quests.TermQuestData && quests.TermQuestData->IsShow());
    if (termQuestSlot->object->ActiveSelf()) termQuestSlot->UpdateView();
    auto attraction = quests.FacilityAttractionData ? quests.FacilityAttractionData->FacilityAttraction : nullptr;
    facilityAttractionSlot->SetActive(attraction && attraction->State != Orvo::FacilityAttractionState::Closed);
    if (facilityAttractionSlot->ActiveSelf()) facilityAttractionSlot->SendRequired("UpdateView");
    UpdateEventSlots();

    // Comes after all slots are switched and updated, as the column's length depends on them. The
    // scroll position is corrected last, because the column may have become shorter.
    slots->Reposition();
    closeButton->SetActive(!slots->Cells().empty());
    ScrollView::Of(slots->object)->RestrictWithinBounds(/*instant=*/true);
}

// Matches slots to quests by name, which is the quest's row number. With slots 1 and 2 and quests
// 2 and 3, slot 2 is reused, slot 3 is created, and slot 1 is left in the stale list and
// destroyed.
void QuestWidget::UpdateEventSlots() {
    auto& quests = QuestManager::Instance().EventQuestDataList;
    auto stale = eventQuestSlots->Cells();
    for (auto& quest : quests) {
        auto name = std::to_string(quest->refId);
        auto slot = eventQuestSlots->Find(name);
        if (!slot) {
            slot = Instantiate(LoadTemplate("Event Quest Slot"), eventQuestSlots->object);
            slot->name = name;
        }
        std::erase(stale, slot);
        slot->Get<QuestSlot>()->UpdateView(quest);
    }
    // Destroyed at once, so that Reposition() below leaves no gap for them.
    for (auto& slot : stale) DestroyNow(slot);
    eventQuestSlots->SetActive(!quests.empty());
    eventQuestSlots->Reposition();
}

void QuestWidget::OnClickCloseButton() {
    if (WidgetManager::Instance().IsActive(QuestInfoWidget::Id)) UIManager::Instance().ChangeToBasicState();
    Shrink();
}

void QuestWidget::Hide() {
    if (!tutorialLock || !UIManager::Instance().IsTutorialMode()) PopupBaseSlideH::Hide();
}
