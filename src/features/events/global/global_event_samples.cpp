/*
 * Fills the local game state with a made-up world event and opens its screens as samples.
 * BeginWorldEvent stores the event, the player's part in it and the shared progress. Each sample
 * of the main screen calls it before OpenWorldEvent, because the screen picks up the event when it
 * starts. The samples then set a mode flag or change the event to reach the different states. The
 * two popup samples need no event.
 */
#include "core/game/server_clock.h"
#include "features/events/global/global_event_popups.h"
#include "features/events/global/global_event_widget.h"
#include "protocol/avatar.h"
#include "protocol/goal_event.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/global_event_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

static List<Ref<Orvo::WorldActionEventRanking>> SamplePlaces() {
    auto places = New<List<Ref<Orvo::WorldActionEventRanking>>>();
    // The ranges adjoin without overlap, so each rank from 1 to 100 has one reward.
    for (auto [first, last] : {std::pair{1, 1}, {2, 3}, {4, 10}, {11, 100}}) {
        auto reward = New<Orvo::WorldActionEventRanking>();
        reward->RankMin = first;
        reward->RankMax = last;
        // Evaluated from left to right in whole numbers: the last ranks 1, 3, 10 and 100 give 992,
        // 976, 920 and 200 coins.
        reward->Coin = 1000 - 40 * last / 5;
        reward->Crystal = first < 4 ? 3 : 0;
        places.push_back(reward);
    }
    return places;
}

// `start` and `end` are relative to now.
static void BeginWorldEvent(TimeSpan start, TimeSpan end) {
    auto event = New<Orvo::WorldActionEvent>();
    event->EventRef = 1;
    event->ADStartAt = ServerClock->Now() - Days(9);
    event->StartAt = ServerClock->Now() + start;
    event->EndAt = ServerClock->Now() + end;
    event->RewardExpireAt = event->EndAt + Days(2);
    event->Action = Blueprint::WorldActionEventAction::FarmCropCollect;
    event->GoalValue = 60000;
    event->Crystal = 5;
    event->ADText = "The valley holds a harvest feast. Every crop counts!";
    event->RankingRewardList = SamplePlaces();
    event->StepRewardList = New<List<Ref<Orvo::WorldActionEventStep>>>();
    for (int no = 1; no <= 5; ++no) {
        auto step = New<Orvo::WorldActionEventStep>();
        step->Step = int16_t(no);
        // The steps lie at 40, 80, 120, 160 and 200, so the score of 95 set below reaches two of
        // them.
        step->StepValue = no * 40;
        step->Coin = no * 100;
        event->StepRewardList.push_back(step);
    }
    auto& me = *DataManager::Instance().MyAvatar;
    me.WorldActionEvent = event;
    me.AvatarWorldActionEvent = New<Orvo::AvatarWorldActionEvent>();
    me.AvatarWorldActionEvent->MyScore = 95;
    me.AvatarWorldActionEvent->RewardStep = 1;

    auto progress = New<Orvo::WorldActionEventProgress>();
    // An end in the past puts the score above the goal of 60000, otherwise it stays below.
    progress->WorldScore = end.ticks < 0 ? 61234 : 41234;
    progress->ExpireAt = ServerClock->Now() + Minutes(5);
    // In collect mode, the coop view closes the screen unless the stored progress is final.
    progress->FinalRecord = end.ticks < 0;
    progress->MyRank = 5;
    progress->RecordList = New<List<Ref<Orvo::WorldActionEventRankingRecord>>>();
    for (auto* name : {"Mei", "Oskar", "Rosa", "Farmer", "Hanna"}) {
        auto record = New<Orvo::WorldActionEventRankingRecord>();
        // The size before the push gives ranks from 1 to 5, and so scores of 800, 400, 266, 200
        // and 160.
        record->Rank = int32_t(progress->RecordList.size()) + 1;
        record->NickName = name;
        record->Score = 800 / record->Rank;
        progress->RecordList.push_back(record);
    }
    // The coop view accepts stored progress only if it has the current event's number.
    DataManager::Instance().GlobalEvent->SetEventData(event->EventRef, progress);
}

static void OpenWorldEvent(Action<Ptr<GlobalEventWidget>> setUp = nullptr) {
    UIManager::Instance().ChangeToGUIView<GlobalEventWidget>(GUIViewOption::Default, setUp);
}

SAMPLE("Global Event Widget") {
    BeginWorldEvent(Days(-1), Days(3));
    OpenWorldEvent();
}

SAMPLE("Global Event Widget: goods are handed in") {
    BeginWorldEvent(Days(-1), Days(3));
    auto event = DataManager::Instance().MyAvatar->WorldActionEvent;
    event->Action = Blueprint::WorldActionEventAction::StuffSuply;
    event->Param1 = SampleThings::Wheat;
    SampleThings::SetOwnedCount(SampleThings::GoodsOf(SampleThings::Wheat, 8));
    OpenWorldEvent();
}

SAMPLE("Global Event Widget: advert") {
    BeginWorldEvent(Hours(5), Days(5));
    OpenWorldEvent([](auto screen) { screen->isADMode = true; });
}

SAMPLE("Global Event Widget: rewards") {
    BeginWorldEvent(Days(-6), Hours(-1));
    // Keeps the coop view from covering the screen with the ranking reward popup.
    DataManager::Instance().MyAvatar->AvatarWorldActionEvent->RewardRank = true;
    OpenWorldEvent([](auto screen) { screen->isCollectRewardMode = true; });
}

SAMPLE("Global Event Reward Widget") {
    WidgetManager::Instance().Show<GlobalEventRewardWidget>(
        [](auto popup) { popup->rewards = {TItem::Coins(300), TItem::Crystals(2), {TItemType::Ticket, 3000, 1}}; });
}

SAMPLE("Global Event Ranking Reward Widget") {
    WidgetManager::Instance().Show<GlobalEventRankingRewardWidget>(
        [](auto popup) { popup->globalEventRewards = SamplePlaces(); });
}
