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

// The player's own score with its steps, and the goods that he hands in when the event asks for some.
class GlobalPersonalView final : public Component {
public:
    void UpdateView();
    void OnCountChanged();
    void OnClickSend();

private:
    Ptr<GlobalEventWidget> Screen() const;
    void ShowDelivery();
    void ShowSteps();
    void CollectStep(int step);

    Child<TextLabel> score{"Score"}, hint{"ActionHint"}, owned{"Delivery/Owned"};
    Child<TextureView> image{"Desc/Image"}, action{"Action"};
    Child<SceneObject> delivery{"Delivery"}, finish{"Finish"};
    Child<TItemView> item{"Delivery/Item"};
    Child<TSpinner> count{"Delivery/Count"};
    Child<TButtonEnabler> sendButton{"Delivery/Send"};
    Child<RewardTrack> track{"Track"};
};

// What all players have made together: the record on its wheels, the way to the goal and its reward, and the best players.
class GlobalCoopView final : public Component {
public:
    void UpdateView(); // fetches the record when the known one is too old
    void OnClickGoalReward();
    void OnClickRankingReward(); // what each place brings

private:
    Ptr<GlobalEventWidget> Screen() const;
    void ShowResults();
    void ShowRecord(int64_t record);
    Routine FillGauge(float share);
    void ShowRanking();
    void ShowGoalReward();
    void OfferRankingReward();

    Child<SceneObject> wheels{"Wheels"}, fail{"Fail"}, full{"Full"};
    Child<SlideBar> gauge{"Gauge"};
    Child<TextLabel> percent{"Gauge/Rate"}, target{"Target"};
    Child<TItemView> goalReward{"Reward"};
    Child<StateMarks> goalState{"Reward/State"};
    Child<RecyclingGrid> ranking{"Ranking"};
    Ptr<Running> filling;
};
