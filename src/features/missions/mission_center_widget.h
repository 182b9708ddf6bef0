#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/reward_track.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/lists/recycling_grid.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Has three tabs: the daily missions, whose points unlock more rewards; invitations through a social network; and a
// guide to earning money and goods.
class MissionCenterWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Mission Center Widget";
    enum Tab { DailyMission = 1, FBfriend, MoneyGuide };

    Tab startTab = DailyMission; // the tab that is shown first

    void SetupView(); // call this after a change to the missions or invitations, and after a refused request
    void ChangeTab(int tab);
    void OnClickTab();
    void OnClickFBButton();                   // logs into the social network, or invites friends from there
    void ChangeContentCategory(int category); // selects a category of the money guide
    void OnTimeout() { SetupView(); }         // called when a countdown ends; other code requests new missions

    static bool IsNewDailyMission(); // whether a reward can be collected
    static bool IsNewInvite();

protected:
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void UpdateDailySlots();
    void UpdateDailyStep();
    void UpdateInviteSlots();
    void UpdateMoneyCategory();
    void UpdateMoneySlots();
    void OnClickLineReward(Ref<Blueprint::DailyMissionLine> line);
    void PointEffect(int points);
    void OnClickStepReward(int step, Vec2 from);

    Child<TabBar> tabs{"Child/Tabs"};
    Child<SceneObject> views{"Child/Views"}, categories{"Child/Views/3/Category"};
    Child<TextLabel> points{"Child/Views/1/Points"};
    Child<TTimer> renewal{"Child/Views/1/Renewal"};
    Child<TTimer> nextInvitation{"Child/Views/2/Time"};
    Child<ScrollGrid> inviteGrid{"Child/Views/2/List"};
    Child<SceneObject> inviteButton{"Child/Views/2/Invite"}, connectButton{"Child/Views/2/Connect"};
    Child<RewardTrack> track{"Child/Views/1/Track"};
    Child<RecyclingGrid> dailyGrid{"Child/Views/1/List"}, moneyGrid{"Child/Views/3/List"};
    int currentTab = 0; // 0: the widget hasn't been opened yet
    int currentCategory = 1;
};
