#pragma once
#include "engine/ui/controls.h"
#include "ui/framework/items/t_item_grid.h"

// One step of an event with a growing goal. Shows the goal and the rewards, and either the player's progress, a button
// to collect the rewards, or a stamp. Its template is the AccumulationRow piece in assets/templates.
class MoneyAccumulationSlot final : public Component {
public:
    struct Progress {
        int value = 0;
        bool completed = false; // the step's reward has been collected
        bool canReward = false; // the step's reward is the next one to collect
    };

    void UpdateSlot(
        const Orvo::GoalItemEvent& event, const Orvo::GoalItemEventStep& step, Action<> onClickSlot, Progress progress);
    void UpdateSlot(const Orvo::GoalAchieveEvent& event, const Orvo::GoalAchieveEventStep& step, Action<> onClickSlot,
        Progress progress);
    // Used by events that count how many crystals the player has spent.
    void UpdateSlot(const Orvo::MoneyAchieveEventStep& step, Action<> onClickSlot, Progress progress);
    void OnClickReward() { Call(onClick); }

private:
    template<class Step>
    void Fill(const Step& step, const std::string& goalText, Action<> onClickSlot, Progress progress);
    void UpdateButtonAndGage(Progress progress, int goalValue);

    Child<TextLabel> text{"Child/Text"}, gaugeText{"Child/Gage/Rate"};
    Child<TItemGrid> rewards{"Child/Grid"};
    Child<SlideBar> gauge{"Child/Gage"};
    Child<SceneObject> crystalMark{"Child/Gage/Crystal"}, button{"Child/Button"}, done{"Child/Done"};
    Action<> onClick;
};
