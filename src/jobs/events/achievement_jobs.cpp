/*
 * Brings the player's achievements and random boxes in line with a list of changes.
 * ChangeAchievement finds an achievement by its group, edits it in place and returns it, so that
 * ApplyAchievementChange can show it again in the achievement screen. Boxes are matched by slot
 * instead, and a box is created when its slot is new. Both jobs need MyAvatar to be set.
 */
#include "jobs/events/achievement_jobs.h"
#include "core/events/timer_manager.h"
#include "core/jobs/change_job.h"
#include "engine/time/local_clock.h"
#include "features/achievements/achieve_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "platform/hub/quillon_hub_main.h"
#include "protocol/achievement.h"
#include "protocol/change_list.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
using namespace Orvo;

// Returns the changed achievement, or null.
static Ref<Achievement> ChangeAchievement(const AchievementChangeBase& change) {
    // The group is the stable key: a step change replaces AchivementRef but leaves GroupRef alone.
    auto ofGroup = [](int32_t groupRef) {
        return FindBy(DataManager::Instance().MyAvatar->Achievements, &Achievement::GroupRef, groupRef);
    };
    Ref<Achievement> achievement;
    if (auto state = change.AchievementChangeState) {
        achievement = ofGroup(state->GroupRef);
        if (!achievement) return nullptr;
        achievement->State = state->State;
        MainHUDWidget::SetDirtyNewIcon();
    } else if (auto step = change.AchievementChangeStep) {
        achievement = ofGroup(step->GroupRef);
        if (!achievement) return nullptr;
        // Look up the row before AchivementRef is replaced below. A step from row 11 to row 12
        // unlocks the platform achievement of row 11, the one being left.
        auto done = Row<Blueprint::Achievement>(achievement->AchivementRef);
        if (done && !done->PlaygameAID.empty()) QuillonHubMain::AchieveMentsUnlock(done->PlaygameAID);
        achievement->State = step->State;
        achievement->AchivementRef = step->AchivementRef;
    } else if (auto value = change.AchievementChangeValue) {
        achievement = ofGroup(value->GroupRef);
        if (achievement) achievement->Value = value->NewValue;
    }
    return achievement;
}

Routine ApplyAchievementChange(List<Ref<AchievementChangeBase>> changes) {
    for (auto& change : changes)
        if (auto changed = ChangeAchievement(*change))
            WidgetManager::Instance().TryWith<AchieveWidget>([changed](auto screen) { screen->SetupView(changed); });
    // Set once after the loop, so listeners find the whole list applied.
    DataManager::Instance().MyAvatar->AchievementUpdatedAt.SetAndNotify(LocalClock::Now());
    co_return;
}
CHANGE_JOB(AchievementChangeBase, ApplyAchievementChange)

Routine ApplyRandomBoxChanges(List<Ref<RandomBoxChangeBase>> changes) {
    auto boxes = DataManager::Instance().MyAvatar->RandomBoxList;
    for (auto& state : ChangesOfKind(changes, &RandomBoxChangeBase::RandomBoxChangeState)) {
        auto box = FindBy(boxes, &RandomBox::SlotNo, state->SlotNo);
        // The new box is also assigned to the variable, so the lines below fill a new box and
        // overwrite a known one alike.
        if (!box) boxes.push_back(box = New<RandomBox>());
        box->SlotNo = state->SlotNo;
        box->State = state->State;
        box->ExpireAt = state->ExpireAt;
        box->RandomBoxRef = state->RandomBoxRef;
        // The callback captures no box, so it doesn't matter if the slot has changed again by
        // then.
        TimerManager::Instance().LazyRunAt(state->ExpireAt, Action<>([] { MainHUDWidget::SetDirtyNewIcon(); }));
    }
    MainHUDWidget::SetDirtyNewIcon();
    MainHUDWidget::SetDirtySubMenu();
    co_return;
}
CHANGE_JOB(RandomBoxChangeBase, ApplyRandomBoxChanges)
}
