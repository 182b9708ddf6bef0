/*
 * Queues the jobs for levels 2 and 3 back to back and goes through their screens one after the
 * other. A level is announced to the subscriber after its screen has been left, and the character
 * celebrates after level 3 alone.
 */
#include "core/jobs/job_helper.h"
#include "features/level_up/level_up_widget.h"
#include "jobs/avatar/level_jobs.h"
#include "ui/states/stand_in.h"
#include "ui/states/touch_test.h"

using LevelJobsTest = TouchTest;

TEST_F(LevelJobsTest, EachLevelShowsItsScreenAndOnlyTheLastIsCelebrated) {
    ProvideStandIn<LevelUpWidget>();
    WorldEventManager::Instance().OnLevelUpAsObservable().Subscribe(
        player->object, [&](int level) { log.push_back(std::to_string(level)); });
    for (int level : {2, 3}) JobHelper::PushUI(false, Jobs::LevelUp(level, 10 * level, 1, 0, {}, {}, {}));
    for (int level : {2, 3}) {
        Run(1);
        ASSERT_TRUE(widgets.IsActive(LevelUpWidget::Id));
        // The coins are ten times the level, 20 and then 30, which tells the two screens apart.
        EXPECT_EQ(widgets.Get<LevelUpWidget>()->rewardCoin, 10 * level);
        EXPECT_EQ(TakeLog(), Texts());
        ui.ChangeToBasicState();
        RunFrames(4, 0.01f);
        EXPECT_EQ(TakeLog(), Texts{std::to_string(level)});
        EXPECT_EQ(player->GetCurrentCharacterState() == E_CHARACTER_STATE::LEVEL_UP, level == 3);
    }
}
