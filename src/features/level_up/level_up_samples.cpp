/*
 * Registers samples of the level-up screen, for a reached level and as a preview, and of the lock
 * notice, with a level and without.
 */
#include "features/level_up/level_lock_widget.h"
#include "features/level_up/level_up_widget.h"
#include "protocol/factory.h"
#include "protocol/money.h"
#include "protocol/table.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

SAMPLE("Level Up Widget") {
    UIManager::Instance().ChangeToGUIView<LevelUpWidget>(GUIViewOption::Default, [](auto screen) {
        // The view type stays LEVEL_UP, so the rewards come from these fields. Hearts stay at 0
        // and are left out of the list.
        screen->level = 5;
        screen->isUpgrade = true;
        screen->rewardCoin = 250;
        screen->rewardCrystal = 5;
        screen->rewardItems = {{typeid(Blueprint::Stuff), SampleThings::Plank, 2},
            {typeid(Blueprint::Ticket), SampleThings::GachaTicket, 1}};
    });
}

SAMPLE("Level Up Widget: preview") {
    UIManager::Instance().ChangeToGUIView<LevelUpWidget>(GUIViewOption::Default, [](auto screen) {
        screen->viewType = LevelUpWidget::VIEW_TYPE::LEVEL_PREVIEW;
        // The level is enough here, because RewardsOfLevel looks up the rewards and isUpgrade
        // stays false.
        screen->level = 2;
    });
}

SAMPLE("LevelLock Widget") {
    auto notice = WidgetManager::Instance().Show<LevelLockWidget>(SampleThings::SpawnTargetInTown());
    notice->SetUseLevelLimit(7, L10N(Row<Blueprint::Factory>(1011))->ExtName);
}

SAMPLE("LevelLock Widget: coming soon") {
    WidgetManager::Instance().Show<LevelLockWidget>(SampleThings::SpawnTargetInTown())->SetComingSoon();
}
