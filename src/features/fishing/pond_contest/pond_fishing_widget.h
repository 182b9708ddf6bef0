#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"
#include "features/fishing/pond_contest/angler_grade_view.h"
#include "features/fishing/pond_contest/other_ponds_view.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"
#include <optional>

class PondFishingData;

// The fishing contest of the current town: how to take part, who is leading, and what the player has won. Two more tabs
// show the contests in other towns, and the player's grade as an angler. The screen updates itself when the contest
// changes.
class PondFishingWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Pond Fishing Widget";
    enum Tab { CurrentPond, OtherPonds, AnglerGrade };
    int startTab = CurrentPond; // the tab to show at the next update

    void UpdateRewardInfo();      // call this when there is a reward to collect
    void UpdatePondFishingInfo(); // call this when the contests of other towns arrive

    void OnTabChanged();
    void OnClickStart();
    void OnClickJoin();
    void OnClickReward();
    void OnClickSkipCoolTime();
    void OnClickRandomBox(); // collects the tickets for the angler's grade

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    // The state that the view of the current pond depends on.
    struct Situation {
        int joinState = 0;
        bool isRunning = false, isWaiting = false; // isWaiting: it is too early for the next contest
        bool hasTurn = false;
        DateTime updatedAt = {};
        bool operator==(const Situation&) const = default;
    };
    static Situation SituationNow();

    void ActivateTab();
    void UpdateCurrentPondView();
    void UpdateRewardView();
    void UpdateRankView();
    void UpdateCurrentInfoView();
    void UpdateJoinCountView();
    void GoToPond();

    Child<TabBar> tabs{"Child/Tab"};
    Child<SceneObject> current{"Child/Current"}, ranks{"Child/Rank"};
    Child<OtherPondsView> others{"Child/Others"};
    Child<AnglerGradeView> grade{"Child/Grade"};

    Child<SceneObject> reward{"Child/Current/Reward"}, nonReward{"Child/Current/NonReward"};
    Child<TextLabel> description{"Child/Current/Desc2"}, rewardDescription{"Child/Current/Desc1"};
    Child<TButtonEnabler> rewardEnabler{"Child/Current/Reward/Collect"};
    Child<TTimer> nextOpening{"Child/Current/NonReward/Time"};
    Child<TTimer> timeLeft{"Child/Current/Closes"}; // the time left, for players who haven't joined the contest
    Child<SceneObject> joinCount{"Child/Current/JoinCount"};
    Child<PriceView> turnPrice{"Child/Current/JoinCount/Crystal"};
    Child<ScrollGrid> ranking{"Child/Rank/View"};
    std::optional<Situation> shownSituation;
};
