// The two tabs of the world event's screen.
#pragma once
#include "engine/ui/controls.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/t_spinner.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/reward_track.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/recycling_grid.h"

class GlobalEventWidget;

// The player's own score, with its steps. If the event collects goods, the player can hand them in here.
class GlobalPersonalView final : public Component {
public:
    void UpdateView();
    void OnCountChanged();
    void OnClickSend();

private:
    Ptr<GlobalEventWidget> Screen() const;
    void SetUpDelivery();
    void SendGoods();
    void ShowSteps();
    void CollectStepReward(int step);

    Child<TextLabel> score{"Score"}, hint{"ActionHint"}, owned{"Delivery/Owned"};
    Child<TextureView> image{"Desc/Image"}, action{"Action"};
    Child<SceneObject> delivery{"Delivery"}, finish{"Finish"};
    Child<TItemView> item{"Delivery/Item"};
    Child<TSpinner> count{"Delivery/Count"};
    Child<TButtonEnabler> sendButton{"Delivery/Send"};
    Child<RewardTrack> track{"Track"};
};

// Shows the combined score of all players on number wheels, the progress towards the goal and its reward, and the best
// players.
class GlobalCoopView final : public Component {
public:
    void UpdateView(); // requests the score if the last known one is outdated
    void OnClickGoalReward();
    void OnClickRankingReward();

private:
    Ptr<GlobalEventWidget> Screen() const;
    void ShowProgress();
    void ShowTotalScore(int64_t score);
    Routine FillGauge(float share);
    void ShowRanking();
    void UpdateRewards();
    void OfferRankingReward();

    Child<SceneObject> wheels{"Wheels"}, fail{"Fail"}, full{"Full"};
    Child<SlideBar> gauge{"Gauge"};
    Child<TextLabel> percent{"Gauge/Rate"}, target{"Target"};
    Child<TItemView> goalReward{"Reward"};
    Child<StateMarks> goalState{"Reward/State"};
    Child<RecyclingGrid> ranking{"Ranking"};
    Ptr<Running> filling;
};
