/*
 * Applies changes to the pond's contest, from responses and from notifications, and follows the
 * contest to its end. A list is applied in order, then the records are sorted once and the HUD and
 * pond are refreshed. When a started contest is added, a timer is set for its closing time; it
 * ends the contest, closes the fishing UI and has the reward requested. JoinState carries the
 * player through this, from NotJoined to Joined to Finished, and back to NotJoined if the reward
 * has already been given.
 */
#include "jobs/games/pond_fishing_jobs.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "features/fishing/pond_contest/pond_fishing_rank_toast_widget.h"
#include "features/main_hud/main_hud_event_menu.h"
#include "features/main_hud/main_hud_multi_town_menu.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "jobs/changes/town_notice.h"
#include "protocol/fish.h"
#include "requests/games/pond_fishing_requests.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/scene/ground_deco.h"

namespace Jobs {
using namespace Orvo;

namespace PondContest {
static PondFishingData& Pond() { return *DataManager::Instance().Town->PondFishing; }

static Ref<PondFishingPlayerData> FindContestPlayer(int64_t id) { // null: not in the contest
    auto contest = Pond().Contest.Get();
    if (!contest) return nullptr;
    auto found = std::ranges::find_if(contest->PlayerList, [=](auto& player) { return player->PlayerID == id; });
    return found == contest->PlayerList.end() ? nullptr : *found;
}

// ---- the changes
// Record and Rank return true if the local player's record or rank has changed.

static void Begin(Ref<PondFishingContest> contest, bool notify) {
    // The contest is stored first, since TrackPondFishingContest reads the closing time from it.
    Pond().SetContest(contest);
    if (!Pond().IsStarted()) return;
    if (!notify) Pond().JoinState = PondFishingContestJoinState::Joined;
    WidgetManager::Instance().TryWith<MainHUDWidget>([](auto hud) { hud->ExpandL(); });
    JobHelper::Run(TrackPondFishingContest());
}

static void Join(Ref<PondFishingPlayer> player) {
    auto contest = Pond().Contest.Get();
    if (!contest) return;
    // A player already on the list isn't added again, but a join by the local player still sets
    // JoinState.
    if (!FindContestPlayer(player->PlayerId())) contest->PlayerList.push_back(New<PondFishingPlayerData>(player));
    if (IsMe(player->PlayerId())) Pond().JoinState = PondFishingContestJoinState::Joined;
}

static bool Record(const PondFishingContestChangePlayerRecord& change) {
    auto player = FindContestPlayer(change.PlayerId);
    if (!player) return false;
    player->Record(change.FishSize);
    return IsMe(change.PlayerId);
}

static bool IsOnPodium(int rank) { return rank >= 1 && rank <= 3; }

static void ShowNewRank(int before, int after) {
    bool rankUp = after < before;
    // The better of the two ranks decides: 5 to 3 and 3 to 4 show the toast, 6 to 5 doesn't.
    if (!IsOnPodium(rankUp ? after : before)) return;
    WidgetManager::Instance().Show<PondFishingRankToastWidget>([=](auto toast) {
        toast->rank = after;
        toast->rankUp = rankUp;
    });
}

static bool Rank(const PondFishingContestChangePlayerRank& change) {
    auto player = FindContestPlayer(change.PlayerId);
    if (!player) return false;
    // The fame is stored even if the rank stays the same.
    player->RewardFame = change.RewardFame;
    if (player->Rank == change.Rank) return false;
    player->PrevRank = player->Rank;
    player->Rank = change.Rank;
    // The rank is kept for everyone, but only the local player, with a total weight of at least 1,
    // gets the toast and the HUD effect.
    if (!IsMe(change.PlayerId) || player->CalcTotalWeight() < 1) return false;
    ShowNewRank(player->PrevRank, player->Rank);
    return true;
}

// Requests the reward after a second. By then, the server is sure to have counted the results.
static void End() {
    using enum PondFishingContestJoinState;
    auto& pond = Pond();
    if (pond.JoinState == Joined) pond.JoinState = Finished;
    // A player in NotJoined has nothing to collect, so no request is sent.
    if (pond.JoinState != Finished) return;
    auto contest = pond.Contest.Get();
    // If the contest or the player's record is absent, nothing here tells whether the reward was
    // given, so the request is sent.
    if (contest && contest->MyRecord && contest->MyRecord->Rewarded)
        pond.JoinState = NotJoined;
    else
        TimerManager::Instance().RunAfter(1, [] { NetworkHelper::SendPondFishingContestRewardInfo(); });
}
}

Routine ApplyPondFishingContestChange(List<Ref<PondFishingContestChangeBase>> changes, bool notify) {
    using namespace PondContest;
    // Pond() goes through Town, so without a town the changes are dropped.
    if (!DataManager::Instance().Town) co_return;
    // The flags gather the results of the whole list, so several changes play the effect once. The
    // |= below calls Record and Rank for each change, where a short-circuiting || would skip those
    // after the first success.
    bool rankChanged = false, recordChanged = false;
    for (auto& change : changes) {
        if (auto add = change->PondFishingContestChangeAdd)
            Begin(add->NewPondFishingContest, notify);
        else if (auto record = change->PondFishingContestChangePlayerRecord)
            recordChanged |= Record(*record);
        else if (auto join = change->PondFishingContestChangePlayerJoin)
            Join(join->Player);
        else if (auto rank = change->PondFishingContestChangePlayerRank)
            rankChanged |= Rank(*rank);
    }
    Pond().SortRecord(/*trackTopRankChanges=*/true);
    if (rankChanged || recordChanged)
        WidgetManager::Instance().TryWith<MainHUDWidget>(
            [](auto hud) { hud->GetEventMenu()->PlayPondFishingRecordEffect(); });
    JobHelper::Push(ApplyPondFishingActionCue());
}

// Fixes notify to false so that the job takes just the list, like the other jobs given to
// CHANGE_JOB.
static Routine ApplyPondContestChangeFromResponse(List<Ref<PondFishingContestChangeBase>> changes) {
    return ApplyPondFishingContestChange(changes, /*notify=*/false);
}
CHANGE_JOB(PondFishingContestChangeBase, ApplyPondContestChangeFromResponse)

NOTICE(PondFishingNoti) {
    auto changes = noti->PondFishingContestChangeList;
    JobHelper::PushTownIf(changes, ApplyPondFishingContestChange(changes, /*notify=*/true));
}

Routine ApplyPondFishingActionCue() {
    if (!DataManager::Instance().Town) co_return;
    auto hud = WidgetManager::Instance().Get<MainHUDWidget>();
    const bool isMenuOpen = hud && (hud->GetSubMenu()->IsActive() || hud->GetMultiTownMenu()->IsActive());
    if (!isMenuOpen) MainHUDWidget::SetDirtyView(); // would close the menu at each catch of another player
    if (auto deco = GameManager->Scene->GetGroundDeco()) deco->UpdatePond();
}

Routine TrackPondFishingContest() {
    auto& pond = PondContest::Pond();
    // A contest under way gets the timer even if the player hasn't joined: its end still closes
    // the fishing UI and refreshes the pond.
    if (pond.JoinState != PondFishingContestJoinState::NotJoined || pond.IsStarted())
        TimerManager::Instance().RunAt(pond.Contest.Get()->WillCloseAt, Action<>(PondFishingClosedAtCurrentTown));
    co_return;
}

void PondFishingClosedAtCurrentTown() {
    PondContest::End();
    auto& ui = UIManager::Instance();
    if (ui.GetCurrentState() == UIState::PondFishing) ui.ChangeToBasicState();
    JobHelper::Run(ApplyPondFishingActionCue());
}
}
