/*
 * Shows how far all players together have come towards the world event's goal, and lets the player
 * collect the goal and ranking rewards. UpdateView uses the progress stored in DataManager or
 * requests it first, and both paths lead to ShowProgress, which fills the wheels, the gauge, the
 * ranking and the reward marks. The event, the mode flags and the request lock belong to the
 * enclosing GlobalEventWidget, so this view must sit below that screen. Each request takes the
 * lock before it is sent.
 */
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/events/global/global_event_popups.h"
#include "features/events/global/global_event_widget.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"
#include "protocol/list_search.h"
#include "requests/events/world_event_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/global_event_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/avatar_info.h"

COMPONENT(GlobalCoopView, Component, (), (OnClickGoalReward, OnClickRankingReward))

Ptr<GlobalEventWidget> GlobalCoopView::Screen() const { return object->GetInParents<GlobalEventWidget>(); }

static GlobalEventData& Progress() { return *DataManager::Instance().GlobalEvent; }

void GlobalCoopView::UpdateView() {
    int eventRef = Screen()->worldActionEvent->EventRef;
    // Stored progress must belong to this event. Final data is then used even past its expiry,
    // while other data is requested again once it has expired.
    bool isKnown =
        Progress().worldEventRef == eventRef && (Progress().finalData || !Progress().IsExpiredGlobalEventData());
    if (isKnown) return ShowProgress();
    if (auto requests = Screen()->requests; requests->TryLock())
        NetworkHelper::RequestWorldActionEventProgress(eventRef)->Unlock(requests)->OnSuccess(
            object, [SELF] { ShowProgress(); });
}

void GlobalCoopView::ShowProgress() {
    auto screen = Screen();
    // Until the result is final, the record and the ranks can still change, so no rewards are
    // offered on them.
    if (screen->isCollectRewardMode && !Progress().finalData) {
        WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "WorldAction_EndAt_Progress");
        return screen->OnClickClose();
    }
    auto event = screen->worldActionEvent;
    ShowTotalScore(Progress().worldRecord);
    // The casts keep the fraction: 41234 of 60000 gives about 0.687, where whole numbers would
    // give 0.
    float share = std::min(float(Progress().worldRecord) / float(event->GoalValue), 1.f);
    // An animation from an earlier call would go on towards its old share.
    if (filling) filling->Stop();
    StartUnlessRunning(filling, FillGauge(share));
    target->text = ToNumberString(event->GoalValue);
    goalReward->SetItem(event->Coin, event->Crystal, event->Heart, event->Stuff, event->Equipment, event->Furniture,
        event->Artifact, event->Ticket, event->HeadImageFrame, /*Specialty=*/nullptr);
    ShowRanking();
    UpdateRewards();
}

// ---- the record

// Shows the record on wheels, one for each digit. Each wheel counts up to its digit, and the last ones take longest.
// After the end of the event, all of them show their digits immediately.
void GlobalCoopView::ShowTotalScore(int64_t record) {
    constexpr float SecondsAWheel = 0.1f;
    std::string digits = Format("{0:D9}", record);
    // Leaves one digit for each wheel: with seven wheels, 41234 is first padded to 000041234 and
    // then cut to 0041234. The wheels must not outnumber the digits.
    digits.erase(0, digits.size() - wheels->Children().size());
    for (size_t place = 0; auto& wheel : wheels->Children()) {
        Ptr<TextLabel> label = wheel->Find("Digit")->Get<TextLabel>();
        float digit = float(digits[place] - '0'), seconds = SecondsAWheel * float(place);
        auto show = [label](float number) { label->text = std::to_string(int(std::round(number))); };
        Tween::CancelAll(label->object);
        // The first wheel would get 0 seconds, so it is set directly. The fourth takes 0.3
        // seconds.
        if (Screen()->IsScoringOver() || place == 0)
            show(digit);
        else
            Tween::Value(label->object, 0, digit, seconds, TweenType::linear, show);
        ++place;
    }
}

Routine GlobalCoopView::FillGauge(float share) {
    constexpr float StepAFrame = 0.01f;
    full->SetActive(false);
    percent->text = share == 0 ? "0%" : Format(share < 1 ? "{0:P2}" : "{0:P0}", share);
    float shown = Screen()->IsScoringOver() ? share : 0;
    // The condition sets the gauge before it compares, so the final value is shown too. Steps are
    // cut off at the share, which ends the loop exactly there: a share of 0.687 takes 69 steps.
    // Once scoring is over, the loop starts at the share and doesn't wait.
    for (; gauge->value = shown, shown < share; shown = std::min(share, shown + StepAFrame)) YIELD();
    full->SetActive(share >= 1);
}

// ---- the ranking

void GlobalCoopView::ShowRanking() {
    ranking->Fill(OrEmpty(Progress().recordList), [](Ptr<SceneObject> cell, auto record) {
        GUIUtil::SetCrown(cell->Find("Crown")->Get<SpriteView>(), record->Rank);
        cell->Find("Head")->Get<PortraitView>()->SetHead(record->AvatarId, record->Head);
        cell->Find("UserName")->Get<TextLabel>()->text = record->NickName;
        cell->Find("Score")->Get<TextLabel>()->text = ToNumberString(record->Score);
        // Copies the two values it needs instead of holding the record. A player without a
        // nickname can't be opened.
        cell->Get<PushButton>()->onClick = [id = record->AvatarId, isNamed = !record->NickName.empty()] {
            if (isNamed) Screens::ShowAvatarInfo(id);
        };
    });
    ranking->ScrollToStart();
}

void GlobalCoopView::OnClickRankingReward() {
    WidgetManager::Instance().Show<GlobalEventRankingRewardWidget>(
        [&](auto popup) { popup->globalEventRewards = Screen()->worldActionEvent->RankingRewardList; });
}

// ---- rewards after the end

void GlobalCoopView::UpdateRewards() {
    auto mine = DataManager::Instance().MyAvatar->AvatarWorldActionEvent;
    bool isOver = Screen()->isCollectRewardMode;
    bool isReached = Progress().worldRecord >= Screen()->worldActionEvent->GoalValue;
    bool hasShare = mine && mine->MyScore > 0;
    fail->SetActive(isOver && !isReached);
    using enum StateMarks::State;
    // The tests run from left to right, so mine is read only after hasShare has ruled out null. In
    // collect mode, a record of 61234, a goal of 60000 and a score of 95 give Ready until
    // RewardGoal is set.
    goalState->Set(!isOver || !isReached || !hasShare ? Plain : mine->RewardGoal ? Done : Ready);
    if (isOver && isReached && hasShare && !mine->RewardRank) OfferRankingReward();
}

void GlobalCoopView::OnClickGoalReward() {
    auto mine = DataManager::Instance().MyAvatar->AvatarWorldActionEvent;
    auto event = Screen()->worldActionEvent;
    bool isDue = Screen()->isCollectRewardMode && mine && mine->MyScore > 0 && !mine->RewardGoal;
    auto requests = Screen()->requests;
    // TryLock comes last, because a lock taken before a failed test would have no request to
    // release it.
    if (!isDue || Progress().worldRecord < event->GoalValue || !requests->TryLock()) return;
    NetworkHelper::CollectWorldActionEventGoalReward(event->EventRef)->Unlock(requests)->OnSuccess([] {
        // The player may have opened the screen again before the response.
        WidgetManager::Instance().TryWith<GlobalEventWidget>(
            [](auto screen) { screen->object->template GetInChildren<GlobalCoopView>()->UpdateRewards(); });
    });
}

void GlobalCoopView::OfferRankingReward() {
    int rank = Progress().myRank;
    // Both ends of a range count: rank 5 falls into 4 to 10. A rank outside all ranges brings up
    // no popup.
    auto reward = FindFirst(Screen()->worldActionEvent->RankingRewardList,
        [rank](auto& places) { return places.RankMin <= rank && rank <= places.RankMax; });
    if (!reward) return;
    // Runs when the popup closes, perhaps after the screen has gone, so it copies the lock, the
    // event's number and the rank.
    auto ask = [requests = Screen()->requests, eventRef = Screen()->worldActionEvent->EventRef, rank] {
        if (requests->TryLock()) NetworkHelper::CollectWorldActionEventRankingReward(eventRef, rank)->Unlock(requests);
    };
    WidgetManager::Instance().Show<GlobalEventRewardWidget>([&](auto popup) {
        popup->rewards = WorldEventRewards(*reward);
        popup->closeHandler = ask;
    });
}
