/*
 * Ends the contest at the town's pond: a joined player becomes Finished and a reward request is
 * set for a second later, then the fishing UI is closed if open, and the HUD and pond are
 * refreshed.
 */
#include "jobs/games/timer_jobs.h"
#include "core/events/timer_manager.h"
#include "core/jobs/job_helper.h"
#include "jobs/games/pond_fishing_jobs.h"
#include "requests/games/pond_fishing_requests.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"

// The rewards are asked for when the servers have surely counted.
static void EndContest(PondFishingData& pond) {
    using enum PondFishingContestJoinState;
    if (pond.JoinState == Joined) pond.JoinState = Finished;
    if (pond.JoinState != Finished) return;
    auto contest = pond.Contest.Get();
    // A reward already given puts the player back to NotJoined, with no request.
    if (contest && contest->MyRecord && contest->MyRecord->Rewarded)
        pond.JoinState = NotJoined;
    else
        TimerManager::Instance().RunAfter(1, [] { NetworkHelper::SendPondFishingContestRewardInfo(); });
}

void TimerJobs::PondFishingClosedAtCurrentTown() {
    EndContest(*DataManager::Instance().Town->PondFishing);
    auto& ui = UIManager::Instance();
    if (ui.GetCurrentState() == UIState::PondFishing) ui.ChangeToBasicState();
    JobHelper::Run(Jobs::ApplyPondFishingActionCue());
}
