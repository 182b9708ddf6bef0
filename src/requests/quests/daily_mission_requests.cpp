/*
 * Requests new daily missions, reports actions for them and collects the rewards of lines and
 * steps. Each success handler applies the DailyMissionChangeList as a job, and whatever depends on
 * the new state is pushed behind it. The two collecting functions also return their context, so
 * that the caller can follow the request.
 */
#include "requests/quests/daily_mission_requests.h"
#include "features/missions/mission_center_widget.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/achievement.h"
#include "requests/request_helper.h"
#include "requests/social/mail_requests.h"
#include "ui/framework/widget_manager.h"

namespace NetworkHelper {
using namespace Orvo;

void SendDailyMissionAdd() {
    Send<DailyMissionAddAck>(New<DailyMissionAddReq>(), [](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        Push(SendMail); // the previous missions' uncollected rewards arrive by mail
        // The view is set up in a job of its own, behind the mission changes. Done directly in the
        // handler, it would still show the previous missions.
        Push([] { WidgetManager::Instance().TryWith<MissionCenterWidget>([](auto screen) { screen->SetupView(); }); });
    });
}

void SendDailyMissionAction(Blueprint::DailyMissionAction action) {
    auto req = New<DailyMissionActionReq>();
    req->DailyMissionAction = action;
    Send<DailyMissionActionAck>(req, [action](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnDailyMissionAction, action);
    });
}

Ref<NetMessageContext> SendDailyMissionLineRewardCollect(int lineRef, Vec2 from) {
    auto req = New<DailyMissionLineRewardCollectReq>();
    req->DailyMissionLineRef = lineRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // FromScreen measures `from` in UI units from the centre, so {0, 0} is the middle of the
        // screen and not a corner.
        jobs.AcquireAssets(FromScreen(from), ack->MoneyChangeList, ack->TicketChangeList, ack->LevelChangeList);
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnDailyMissionLineRewardCollect, lineRef);
    };
    return Send<DailyMissionLineRewardCollectAck>(req, onSuccess)
        .Ignore(DailyMissionResult::BadLineState); // the reward has just been collected
}

Ref<NetMessageContext> SendDailyMissionStepRewardCollect(int stepRef, Vec2 from) {
    auto req = New<DailyMissionStepRewardCollectReq>();
    req->DailyMissionStepRef = stepRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromScreen(from), ack->MoneyChangeList, ack->TicketChangeList);
        jobs.ApplyNonAssets(ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnDailyMissionStepRewardCollect, stepRef);
    };
    // The ack's name lacks the "Reward" of its request. The type given here must be the one that
    // arrives, because ResponseHandler drops a response of a different type without calling a
    // handler.
    return Send<DailyMissionStepCollectAck>(req, onSuccess)
        .Ignore(DailyMissionResult::BadRewardedStepRef); // the reward has just been collected
}
}
