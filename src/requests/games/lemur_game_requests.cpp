/*
 * Sends the requests of a game for several players, from adding and starting it to joining,
 * hitting gems, and showing and collecting the reward. Up to the result, each ack brings a
 * LemurGameChangeList that updates the local game. The result's ack instead decides what the
 * player sees: the result screen, a message that there is no reward, or only the HUD going away.
 */
#include "requests/games/lemur_game_requests.h"
#include "core/locale/string_util.h"
#include "features/lemur_game/lemur_game_hud_widget.h"
#include "features/lemur_game/lemur_game_result_widget.h"
#include "jobs/games/lemur_game_jobs.h"
#include "platform/eventlog/game_events.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/town/town_data.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendLemurGameAdd() {
    return Send<LemurGameAddAck>(New<LemurGameAddReq>(), [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->LemurGameChangeList);
        // The schedule is optional in the ack. The job is pushed only if there is one.
        PushIf(ack->LemurSchedule, Jobs::ApplyLemurGameSchedule);
        jobs.Log(Analytics::OnLemurGameAdd);
    });
}

Ref<NetMessageContext> SendLemurGameStart() {
    return Send<LemurGameStartAck>(New<LemurGameStartReq>(), [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->LemurGameChangeList);
        jobs.Log(Analytics::OnLemurGameStart);
    });
}

Ref<NetMessageContext> SendLemurGamePlayerJoin() {
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->LemurGameChangeList, ack->AvatarTokenChangeList);
        jobs.Log(Analytics::OnLemurGamePlayerJoin);
        Push([] { WidgetManager::Instance().Alert(AlertMessageType::Info, "lemurgame_alert_joined"); });
    };
    // These two refusals are normal in play, so each has its own message to tell the player why
    // they couldn't join.
    return Send<LemurGamePlayerJoinAck>(New<LemurGamePlayerJoinReq>(), onSuccess)
        .AlertInfo(LemurGameResult::UnderflowToken, "lemurgame_alert_not_enough_token")
        .AlertInfo(LemurGameResult::OverflowPlayer, "lemurgame_alert_full_of_players");
}

Ref<NetMessageContext> SendLemurGamePlayerHit(int gemNo, int gemRefID) {
    auto req = New<LemurGamePlayerHitReq>();
    // The request holds the gem's number in 16 bits, so `gemNo` must fit: 40000 would be sent as
    // -25536. `gemRefID` isn't sent, only logged.
    req->GemNo = int16_t(gemNo);
    return Send<LemurGamePlayerHitAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->LemurGameChangeList);
        jobs.Log(Analytics::OnLemurGamePlayerHit, gemNo, gemRefID);
    });
}

static void HideLemurHud() { WidgetManager::Instance().Hide(LemurGameHUDWidget::Id); }

static void ShowLemurResult(Ref<LemurGameResultInfo> result) {
    auto& ui = UIManager::Instance();
    // In the tutorial, the result screen doesn't open, so hiding the HUD is all that happens.
    if (ui.IsTutorialMode()) return HideLemurHud();
    ui.ChangeToGUIView<LemurGameResultWidget>(GUIViewOption::Default, [result](auto screen) {
        screen->GameResult = result;
        // The deadline comes from the town's game data at the time the screen is set up, not from
        // `result`.
        screen->RewardExpireAt = DataManager::Instance().Town->LemurGame->RewardEndAt;
    });
}

static void ShowNoLemurReward() {
    auto& ui = UIManager::Instance();
    if (ui.IsTutorialMode()) return;
    auto fill = [](Ptr<MessageWidget> box) {
        box->SetMessageViewOnUpdateView(StringUtil::GetUIString("lemurgame_msg_no_reward"));
        box->SetButtonTypeOnUpdateView(MessageWidget::ButtonType::Okay);
    };
    ui.ChangeToGUIView<MessageWidget>(GUIViewOption::NoDim, [fill](auto box) {
        box->SetUIStateMode();
        // The text and the button are set in `fill`, which the box receives as a callback, instead
        // of directly here.
        box->SetCallback(fill, nullptr);
    });
}

Ref<NetMessageContext> SendLemurGameResultInfo() {
    auto onSuccess = [](Ref<LemurGameResultInfoAck> ack, ResponseJobs& jobs) {
        auto result = ack->LemurGameResultInfo;
        // A missing player list counts as an empty one. `mine` is then null, as it is for a player
        // who didn't take part.
        auto mine = FindBy(OrEmpty(result->PlayerList), &LemurGamePlayer::PlayerId, DataManager::Instance().MyAvatarID);
        // Either reward is enough: 0 hearts and 5 fame is a win, 0 and 0 isn't.
        bool hasWon = mine && (mine->ScoreRewardHeart > 0 || mine->RankRewardFame > 0);
        // A winner who hasn't collected yet gets the result screen. In all other cases the HUD is
        // hidden: for a winner who has already collected, for a participant without a reward, and
        // for a player who isn't in the list.
        if (hasWon && !mine->Rewarded)
            JobHelper::PushUI(/*viaJob=*/true, [result] { ShowLemurResult(result); });
        else
            HideLemurHud();
        // Only a participant is told that there is no reward. `!hasWon` implies that the branch
        // above has already hidden the HUD.
        if (mine && !hasWon) JobHelper::PushUI(/*viaJob=*/true, Action<>(ShowNoLemurReward));
        jobs.Log(Analytics::OnLemurGameResultInfo, result->PlayerList);
    };
    // After a failure the handler above doesn't run, so the HUD must be hidden here or it would
    // stay on the screen.
    return Send<LemurGameResultInfoAck>(New<LemurGameResultInfoReq>(), onSuccess)->OnFailure([] { HideLemurHud(); });
}

void SendLemurGameRewardCollect(Vec2 screenPos) {
    auto onSuccess = [screenPos](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(screenPos), ack->MoneyChangeList, ack->FameChangeList, ack->TicketChangeList);
        jobs.Log(Analytics::OnLemurGameRewardCollect);
    };
    Send<LemurGameRewardCollectAck>(New<LemurGameRewardCollectReq>(), onSuccess)
        .AlertProhibition(LemurGameResult::BadState, "lemurgame_alert_reward_time_out");
}
}
