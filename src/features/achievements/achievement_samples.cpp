/*
 * Replaces the player's achievements with one chosen step for each matching group, then opens the
 * achievement screen on them.
 */
#include "features/achievements/achieve_widget.h"
#include "protocol/achievement.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/states/manager/ui_manager.h"

// The groups alternate between complete, ready to collect, and in progress.
SAMPLE("Achieve Widget") {
    using enum Orvo::AchievementState;
    auto& mine = DataManager::Instance().MyAvatar->Achievements;
    mine = New<List<Ref<Orvo::Achievement>>>();
    for (auto [id, row] : Table<Blueprint::Achievement>()) {
        int kind = row->GroupID % 3;
        // Keeps one row per group: groups 3, 4 and 5 have kinds 0, 1 and 2, so they use steps 5, 1
        // and 2.
        if (row->Step != (kind == 0 ? 5 : kind)) continue;
        auto achievement = New<Orvo::Achievement>();
        achievement->GroupRef = row->GroupID;
        achievement->AchivementRef = id;
        achievement->State = kind == 0 ? Complete : kind == 1 ? Closed : Opened;
        // Groups in progress stand at a third of their target, rounded down; the others have
        // reached it.
        achievement->Value = kind == 2 ? row->TargetCount / 3 : row->TargetCount;
        mine.push_back(achievement);
    }
    UIManager::Instance().ChangeToGUIView<AchieveWidget>(GUIViewOption::Default);
}
