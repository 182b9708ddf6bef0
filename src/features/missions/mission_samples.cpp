/*
 * Registers three samples of the mission centre, one for each tab. Each first writes made-up
 * missions into the player's data and then opens the widget; the ones for the guide and the
 * invitations also set `startTab`. The samples change the shared data and tables in place, so what
 * one writes is still there for the next.
 */
#include "core/game/server_clock.h"
#include "features/missions/mission_center_widget.h"
#include "protocol/achievement.h"
#include "protocol/friend.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/states/manager/ui_manager.h"

// The first mission has been collected, the second one can be, and the others are in progress or locked.
static void AddSampleMissions() {
    auto& me = *DataManager::Instance().MyAvatar;
    // Missions and guide entries with a LevLimit of 9 or more are shown as locked.
    me.Level = 8;
    me.DailyMission->ExpireAt = ServerClock->Now() + Hours(9);
    me.DailyMission->MissionPoint = 45;
    // Step 1 counts as collected, so a later step is ready if it needs 45 points or fewer.
    me.DailyMission->RewardedStepRef = 1;
    // A new list replaces the old one, because otherwise each sample that is opened would add the
    // missions again.
    me.DailyMission->LineList = New<List<Ref<Orvo::DailyMissionLine>>>();
    for (auto [id, row] : Table<Blueprint::DailyMissionLine>()) {
        auto line = New<Orvo::DailyMissionLine>();
        line->DailyMissionLineRef = id;
        line->LineValue = id <= 2 ? row->GoalValue : 0;
        line->LineState = id == 1 ? Orvo::DailyMissionLineState::Closed : Orvo::DailyMissionLineState::Opened;
        me.DailyMission->LineList.push_back(line);
    }
}

SAMPLE("Mission Center Widget") {
    AddSampleMissions();
    UIManager::Instance().ChangeToGUIView<MissionCenterWidget>(GUIViewOption::Default);
}

SAMPLE("Mission Center Widget: guide") {
    AddSampleMissions();
    UIManager::Instance().ChangeToGUIView<MissionCenterWidget>(
        GUIViewOption::Default, [](auto screen) { screen->startTab = MissionCenterWidget::MoneyGuide; });
}

SAMPLE("Mission Center Widget: invitations") {
    AddSampleMissions();
    for (int no = 1; no <= 8; ++no) {
        auto row = New<Blueprint::FacebookInvitationReward>();
        row->ID = no;
        // Odd rows give coins and even rows crystals: row 3 gives 300 coins, and row 4 gives 4
        // crystals.
        no % 2 ? row->Coin = 100 * no : row->Crystal = no;
        Table<Blueprint::FacebookInvitationReward>().insert_or_assign(no, row);
    }
    auto& invitation = *DataManager::Instance().MyAvatar->FacebookInvitation;
    // With 4 invitations and 1 collected gift, the first slot is Done, the second Ready, the third
    // and fourth Plain, and the rest Locked.
    invitation.InvitationCount = 4;
    invitation.RewardCollectCount = 1;
    UIManager::Instance().ChangeToGUIView<MissionCenterWidget>(
        GUIViewOption::Default, [](auto screen) { screen->startTab = MissionCenterWidget::FBfriend; });
}
