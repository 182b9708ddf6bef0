/*
 * Lists the achievements that have a table row and sums up the finished steps. A full refresh
 * redraws every cell, while a refresh for one changed achievement redraws only its own cell,
 * unless the number of cells differs.
 */
#include "features/achievements/achieve_widget.h"
#include "engine/object/component_type.h"
#include "features/achievements/achieve_slot.h"
#include "foundation/text/format.h"
#include "protocol/achievement.h"
#include "protocol/list_search.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/hud_changes.h"

COMPONENT(AchieveWidget, PopupBaseType1)

using Orvo::AchievementState;

void AchieveWidget::OnBeginShrink() { HUDChanges->badges = true; }

// Counts the steps before the current one, and the current one too once the group is complete: at
// step 3 that is 2, or 3 if complete. A step whose reward is still waiting doesn't count.
static int StepsDone(const Orvo::Achievement& achievement) {
    int step = Row<Blueprint::Achievement>(achievement.AchivementRef)->Step;
    return achievement.State == AchievementState::Complete ? step : step - 1;
}

void AchieveWidget::SetupView(Ref<Orvo::Achievement> changed) {
    std::vector<Ref<Orvo::Achievement>> listed;
    for (auto& achievement : OrEmpty(DataManager::Instance().MyAvatar->Achievements))
        if (Row<Blueprint::Achievement>(achievement->AchivementRef)) listed.push_back(achievement);

    // Must be read before Fill, which adapts the cells to the list.
    bool isNew = slots->Count() != listed.size();
    slots->Fill(listed, [=](Ptr<SceneObject> cell, auto& achievement) {
        if (isNew || !changed || changed == achievement) cell->Get<AchieveSlot>()->UpdateSlot(achievement);
    });
    int achieved = 0;
    for (auto& achievement : listed) achieved += StepsDone(*achievement);
    result->text = Format("{0} / {1}", achieved, Table<Blueprint::Achievement>().size());

    auto waiting = std::ranges::find(listed, AchievementState::Closed, [](auto& one) { return one->State; });
    if (waiting != listed.end()) slots->ScrollToCell(size_t(waiting - listed.begin()), /*glides=*/IsExpanded());
}
