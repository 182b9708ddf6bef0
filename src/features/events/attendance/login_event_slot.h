#pragma once
#include "engine/ui/element.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/t_item_view.h"

// A day in a calendar, or the reward for all its days. Its template is the EventDay piece in assets/templates.
class LoginEventSlot final : public Component {
public:
    using State = StateMarks::State; // Done: the player has the reward; Ready: it can be collected now

    // `collected`: the number of collected rewards. `isNextOpen`: whether the next day's reward can be collected now.
    static State StateOf(int day, int collected, bool isNextOpen) {
        return day <= collected ? State::Done : day == collected + 1 && isNextOpen ? State::Ready : State::Plain;
    }

    // `reward`: any record of a day or a calendar. While the reward is ready, a tap calls `onCollect` with the UI
    // position that the reward flies from.
    template<class Reward>
    void UpdateSlot(const Reward& reward, std::string caption, State state, Action<Vec2> onCollect) {
        Ref<Orvo::RewardItem> frame;
        if constexpr (requires { reward.HeadImageFrame; }) frame = reward.HeadImageFrame;
        icon->SetItem(reward.Coin, reward.Crystal, reward.Heart, reward.Stuff, reward.Equipment, reward.Furniture,
            reward.Artifact, reward.Ticket, frame, /*Specialty=*/nullptr);
        SetSlotView(std::move(caption), state, std::move(onCollect));
    }
    void SetDoubled(bool on) { doubled->SetActive(on); } // on: the player has bought an offer that doubles the reward

private:
    void SetSlotView(std::string caption, State state, Action<Vec2> onCollect);

    Child<TItemView> icon{"Icon"};
    Child<StateMarks> marks{"State"};
    Child<TextLabel> day{"Day"};
    Child<SceneObject> doubled{"Double"};
};
