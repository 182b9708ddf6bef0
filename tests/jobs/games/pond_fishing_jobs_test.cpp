/*
 * Follows a contest from the running cast to the collected reward. The tracking job watches the
 * closing time by timer; once it is reached, the contest counts as finished and the player leaves
 * the fishing state. The data stays until the reward has been taken.
 */
#include "core/events/timer_manager.h"
#include "core/jobs/job_helper.h"
#include "jobs/games/pond_fishing_jobs.h"
#include "protocol/avatar.h"
#include "protocol/fish.h"
#include "state/games/pond_fishing_data.h"
#include "state/player_test.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"

using PondFishingJobsTest = PlayerTest;

TEST_F(PondFishingJobsTest, TheEndOfAContestEndsTheCastAndWaitsForTheReward) {
    using enum PondFishingContestJoinState;
    auto contest = New<Orvo::PondFishingContest>();
    contest->WillCloseAt = noon + Minutes(3);
    contest->PlayerList = {New<Orvo::PondFishingPlayer>()};
    contest->PlayerList[0]->PlayerInfo = New<Orvo::AvatarBaseInfo>();
    // The contest counts as joined because the player is in its list.
    contest->PlayerList[0]->PlayerInfo->AvatarID = myID;
    auto town = DataManager::Instance().Town = New<TownData>();
    auto pond = town->PondFishing = New<PondFishingData>(contest);
    auto& ui = UIManager::Instance();
    GameManager->CurrentScene = SceneType::Outdoor;
    GameManager->applicationFocusedAt = {};
    ui.ChangeState(New<UIStateBase>(UIState::PondFishing));

    JobHelper::Run(Jobs::TrackPondFishingContest());
    for (bool isOver : {false, true}) {
        // One tick before the closing time nothing may change; the exact closing time already
        // counts as over.
        ServerClock->Set(contest->WillCloseAt - (isOver ? TimeSpan() : tick));
        TimerManager::Instance().Update();
        EXPECT_EQ(pond->JoinState.Get(), isOver ? Finished : Joined);
        EXPECT_EQ(ui.GetCurrentState() != UIState::PondFishing, isOver);
    }
    // With the reward taken, closing the pond may let go of the contest.
    pond->Contest.Get()->MyRecord->Rewarded = true;
    Jobs::PondFishingClosedAtCurrentTown();
    EXPECT_EQ(pond->JoinState.Get(), NotJoined);
}
