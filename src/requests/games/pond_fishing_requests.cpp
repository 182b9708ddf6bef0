/*
 * Takes the player through a pond contest: opening or joining it, casting, learning the result and
 * collecting the prize. It also fetches the list of other towns' contests and collects the reward
 * for the angler's grade. The steps meet in the town's PondFishing data: a prize sets JoinState to
 * HasReward, and collecting it or losing it to expiry sets NotJoined. A request can cross with the
 * end of a contest or the start of the next, so several refusals are handled as normal outcomes,
 * and routines that wait check the state again afterwards.
 */
#include "requests/games/pond_fishing_requests.h"
#include "core/game/server_clock.h"
#include "engine/ui/ui_root.h"
#include "features/fishing/pond_contest/pond_fishing_widget.h"
#include "features/rewards/floating_message.h"
#include "jobs/games/pond_fishing_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/game_events.h"
#include "protocol/fish.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/session/game_session_data.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// Looked up anew on each call, so a job that runs after a response works on the data that
// DataManager holds then, not on what it held when the request was sent.
static Ref<PondFishingData> PondOfTown() { return DataManager::Instance().Town->PondFishing; }

// ---- the contest

void SendPondFishingContestOpen() {
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList);
        jobs.ApplyChanges(ack->PondFishingContestChangeList, ack->BingoChangeList, ack->AchievementChangeList,
            ack->GuildRaceOrderChangeList);
        jobs.Log(Analytics::OnPondFishingContestOpen);
    };
    Send<PondFishingContestOpenAck>(New<PondFishingContestOpenReq>(), onSuccess)
        .Ignore(PondFishingContestResult::AlreadyOpened); // the player has tapped twice
}

void SendPondFishingContestJoin() {
    auto onSuccess = [residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList);
        jobs.ApplyChanges(ack->PondFishingContestChangeList, ack->PondFishingChangeList, ack->BingoChangeList,
            ack->GuildRaceOrderChangeList);
        jobs.Log(Analytics::OnPondFishingContestJoin, residentID);
    };
    // AlreadyJoined is silent because the player already has what they asked for. The other two
    // results mean that they can't take part, so they are told why.
    Send<PondFishingContestJoinAck>(New<PondFishingContestJoinReq>(), onSuccess)
        .Ignore(PondFishingContestResult::AlreadyJoined)
        .AlertInfo(PondFishingContestResult::NotOpened, "PondFishing_TooLate")
        .AlertInfo(PondFishingContestResult::OverflowPlayer, "PondFishing_ParticipantsFull");
}

// True while a floating message is visible, such as the one after the contest has ended the player's cast.
static bool IsFloatingMessageVisible() {
    return bool(WidgetManager::Instance().GetUIRoot()->object->GetInChildren<FloatingMessage>(/*activeOnly=*/true));
}

// Waits until the UI is free and no floating message is visible, both in the same pass, since
// either can change between two passes.
static Routine OpenPondScreenWhenFree() {
    auto& ui = UIManager::Instance();
    while (!ui.IsFreeUIState() || IsFloatingMessageVisible()) YIELD();
    // Also true while the screen is closing, after the player has collected the reward there.
    bool isOpen = WidgetManager::Instance().IsActive(PondFishingWidget::Id);
    // Checked after the wait, not before, because the reward may have been collected or have
    // expired in the meantime. In that case nothing opens.
    if (PondOfTown()->JoinState == PondFishingContestJoinState::HasReward && !isOpen && !ui.IsTutorialMode())
        ui.ChangeToGUIView<PondFishingWidget>(GUIViewOption::Default);
}

// Stores the reward before JoinState announces it, so code that sees HasReward also finds the
// reward. A pond screen that is already open is refreshed at once. If none is open, the pushed
// routine opens it later.
static void ShowReward(Ref<AvatarPondFishingContestReward> reward) {
    auto pond = PondOfTown();
    pond->Reward = reward;
    pond->JoinState = PondFishingContestJoinState::HasReward;
    Push(Jobs::ApplyPondFishingActionCue());
    WidgetManager::Instance().TryWith<PondFishingWidget>([](auto screen) { screen->UpdateRewardInfo(); });
    JobHelper::PushUI(/*viaJob=*/false, OpenPondScreenWhenFree());
}

static Routine TellOfNoCatch() {
    while (IsFloatingMessageVisible()) YIELD();
    WidgetManager::Instance().Alert(AlertMessageType::Info, "PondFishing_NoCatch");
}

// Runs both when the ack has no reward and when the server answers NotJoined. Moving from Finished
// to NotJoined makes it work once per contest: a second response finds NotJoined, returns, and
// doesn't repeat the alert.
static void HandleNoReward() {
    auto pond = PondOfTown();
    // If this was requested twice, the player may already be in the next contest.
    if (pond->JoinState != PondFishingContestJoinState::Finished) return;
    pond->JoinState = PondFishingContestJoinState::NotJoined;
    // A player with a record did catch something but won nothing, so only the state changes and
    // "no catch" isn't shown.
    if (!pond->HasMyRecord()) JobHelper::PushUI(/*viaJob=*/false, TellOfNoCatch());
}

void SendPondFishingContestRewardInfo() {
    auto onSuccess = [](auto ack, auto&) {
        // A successful response without a reward is a valid answer: the player has won nothing.
        if (ack->Reward)
            Push([reward = ack->Reward] { ShowReward(reward); });
        else
            Push(Action<>(HandleNoReward));
    };
    Send<PondFishingContestRewardInfoAck>(New<PondFishingContestRewardInfoReq>(), onSuccess)
        .OnResult(PondFishingContestResult::NotJoined, Action<>(HandleNoReward)); // the next contest has already begun
}

// Resetting JoinState also stops an OpenPondScreenWhenFree that is still waiting from opening the
// screen for a lost prize.
static void HandleExpiredReward() {
    PondOfTown()->JoinState = PondFishingContestJoinState::NotJoined;
    WidgetManager::Instance().Alert(AlertMessageType::Info, "PondFishing_PrizeExpired");
}

void SendPondFishingContestRewardCollect(Ptr<CharacterBase> /*playerCharacter*/) {
    // The rank is read while sending, for the log. PondFishing's Reward must therefore be set
    // before this call, as ShowReward does.
    auto onSuccess = [residentID = DataManager::Instance().Resident->ID, rank = PondOfTown()->Reward->Rank](
                         auto ack, auto& jobs) {
        // Pushed first, so JoinState no longer says HasReward by the time the jobs pushed after it
        // run.
        Push([] { PondOfTown()->JoinState = PondFishingContestJoinState::NotJoined; });
        jobs.AcquireAssets(FromCentre(), ack->LevelChangeList, ack->FameChangeList);
        jobs.ApplyChanges(ack->AvatarFishingChangeList);
        Push(Jobs::ApplyPondFishingActionCue());
        jobs.Log(Analytics::OnPondFishingContestRewardCollect, residentID, rank);
    };
    // Serves both results that mean the prize is gone. As after a success, the state is reset
    // before the action cue is applied.
    auto onTooLate = [](auto, auto&) {
        Push(Action<>(HandleExpiredReward));
        Push(Jobs::ApplyPondFishingActionCue());
    };
    Send<PondFishingContestRewardCollectAck>(New<PondFishingContestRewardCollectReq>(), onSuccess)
        .OnResult(PondFishingContestResult::AlreadyRewardExpired, onTooLate)
        .OnResult(PondFishingContestResult::NotJoined, onTooLate) // the next contest has already begun
        .Ignore(PondFishingContestResult::BadReward);             // the reward has just been collected
}

Ref<NetMessageContext> SendPondFishingTokenAdd(int crystals) {
    auto req = New<PondFishingTokenAddNowReq>();
    req->CostCrystal = crystals;
    return Send<PondFishingTokenAddNowAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->PondFishingChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        // Pushed after the changes. The job holds `ack`, because it needs the change list after
        // this handler has returned.
        Push([ack] { Analytics::OnMoneyChanged(EventSources::PondFishingTokenAddNow, ack->MoneyChangeList); });
    });
}

// ---- the contests of other towns

Ref<NetMessageContext> SendPondFishingContestPaper() {
    static constexpr TimeSpan untilAskedAgain = Minutes(1); // if the response has no list
    auto keepPaper = [](Ref<PondFishingContestPaperAck> ack) {
        auto paper = New<PondFishingPaperData>();
        // Without a list, the paper is stored all the same, with null Items and a short life. A
        // response at 12:00:00 then expires at 12:01:00 on the server's clock, so the list can be
        // asked for again soon. With a list, the expiry time from the server counts.
        paper->ExpireAt = ack->PaperItemList ? ack->PaperExpireAt : ServerClock->Now() + untilAskedAgain;
        paper->Items = ack->PaperItemList;
        DataManager::Instance().GameSession->FishingPaper = paper;
        // Comes after the new paper is in GameSession, so an open screen can read it while it
        // updates.
        WidgetManager::Instance().TryWith<PondFishingWidget>([](auto screen) { screen->UpdatePondFishingInfo(); });
    };
    return Send<PondFishingContestPaperAck>(
        New<PondFishingContestPaperReq>(), [=](auto ack, auto&) { Push([=] { keepPaper(ack); }); });
}

// ---- a cast

Ref<NetMessageContext> SendPondFishingPlayBegin(int /*sizeUpHit*/) {
    return Send<PondFishingPlayBeginAck>(New<PondFishingPlayBeginReq>(), [](auto, auto&) {
        Push(Jobs::ApplyPondFishingActionCue());
    }).Ignore(PondFishingContestResult::NotOpened);
}

// Reports the end of a cast, for both a catch and a miss. `seconds` goes into PlayTimeSec
// unchanged: a caller's 12 is sent as 12, with no conversion from milliseconds. Every outcome
// handled here applies the ack's ticket changes, so the local tickets follow the server even if
// the cast is refused.
static void SendPlayEnd(PondFishingPlayResult result, int fishRef, int fishSize, int seconds, int ticketRef) {
    using enum PondFishingContestResult;
    bool isCaught = result == PondFishingPlayResult::Catch;
    auto req = New<PondFishingPlayEndReq>();
    req->FishRef = fishRef;
    req->FishSize = fishSize;
    req->PlayTimeSec = seconds;
    req->PlayResult = result;
    req->TicketRef = ticketRef;
    auto onSuccess = [=, residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->TicketChangeList);
        // Only a catch changes the contest's data here. After a miss, only the tickets are
        // updated.
        if (isCaught) jobs.ApplyChanges(ack->PondFishingContestChangeList);
        jobs.Log(Analytics::OnPondFishingPlay, residentID, fishRef, fishSize, int(result));
    };
    // The contest ended first or the play time was refused. Unlike the other refusals below, these
    // two bring no warning.
    auto onTooLate = [](auto ack, auto& jobs) { jobs.ApplyAssets(ack->TicketChangeList); };
    Send<PondFishingPlayEndAck>(req, onSuccess)
        .OnResult(NotOpened, onTooLate)
        .OnResult(BadPlayTime, onTooLate)
        .Otherwise([](auto ack, auto& jobs) {
            jobs.ApplyAssets(ack->TicketChangeList);
            PushWarning(ack);
        });
}

void SendPondFishingPlayEnd(int fishRef, int fishSize, int playTimeMS, int16_t /*lineTension*/, int ticketRef) {
    SendPlayEnd(PondFishingPlayResult::Catch, fishRef, fishSize, playTimeMS, ticketRef);
}

// The fish that got away is still sent and logged, with its size. Only the play result tells the
// server that it was missed.
void SendPondFishingPlayMissed(int fishRef, int fishSize, int playTimeMS, int16_t /*lineTension*/, int ticketRef) {
    SendPlayEnd(PondFishingPlayResult::Miss, fishRef, fishSize, playTimeMS, ticketRef);
}

// ---- the angler's grade

void SendPondFishingGradeReward(Vec2 position) {
    Send<FishingGradeRewardCollectAck>(New<FishingGradeRewardCollectReq>(), [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->AvatarFishingChangeList);
        Push([] { // the player may have opened the screen again before the response
            WidgetManager::Instance().TryWith<PondFishingWidget>([](auto screen) { screen->ForceUpdateView(); });
        });
        // Rewards fly only if the ack has a ticket list.
        if (ack->TicketChangeList) jobs.AcquireAssets(FromScreen(position), ack->TicketChangeList);
        Push([ack] { Analytics::OnTicketChanged(EventSources::FishingGradeRewardCollect, ack->TicketChangeList); });
    }).Ignore(FishingGradeResult::BadReward); // the tickets have just been collected
}
}
