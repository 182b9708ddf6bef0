#pragma once
#include "engine/ui/grid_layout.h"
#include "features/quests/quest_slots.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// The column of faces on the left of the screen, with one slot for each quest and order that the player has. It is only
// laid out again if QuestManager::isUpdated is set.
class QuestWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Quest Widget";

    bool tutorialLock = false; // if set, Hide() does nothing during a tutorial

    Child<QuestSlot> mainQuestSlot{"Child/Scroll/Slots/Main"}, sideQuestSlot{"Child/Scroll/Slots/Side"};
    Child<SceneObject> timeOrderSlot{"Child/Scroll/Slots/TimeOrder"};
    Child<GridLayout> eventQuestSlots{"Child/Scroll/Slots/Events"}; // each is named after its quest's row

    Ptr<QuestSlot> SlotOf(const QuestData& quest) const; // null: no slot shows it
    void RefreshView();                                  // does nothing while it is hidden
    void OnClickCloseButton();
    void Hide() override;

protected:
    void OnSetupView() override;
    void OnBeginExpand() override { ResetLayout(); }
    void OnUpdateState() override { ResetLayout(); }

private:
    void ResetLayout();
    void UpdateEventSlots();

    Child<GridLayout> slots{"Child/Scroll/Slots"};
    Child<TermQuestSlot> termQuestSlot{"Child/Scroll/Slots/Term"};
    Child<SceneObject> willowOrderSlot{"Child/Scroll/Slots/WillowOrder"};
    Child<SceneObject> facilityAttractionSlot{"Child/Scroll/Slots/Attraction"};
    Child<SceneObject> closeButton{"Child/Close"};
};
