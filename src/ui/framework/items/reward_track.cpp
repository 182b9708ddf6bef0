/*
 * Draws a gauge with a mark for each step and lets the player collect the next one that has been
 * reached. Show scales the gauge to the highest step, adds or destroys marks until there is one
 * per step, and has ShowStep fill them in. Marks are reused between calls, so ShowStep sets their
 * state and handlers anew.
 */
#include "ui/framework/items/reward_track.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/tooltips/tooltip_reward_preview.h"
#include "ui/framework/widget_manager.h"

COMPONENT(RewardTrack, Component, (stepTemplate))

// Returns the place of `value` on the gauge, which has some room left after the last step.
float RewardTrack::XOf(int64_t value, int64_t last) const {
    constexpr float RoomAtEnd = 34;
    float width = gaugeFrame->size.x;
    // The result is measured from the gauge's centre. With a width of 234 and a last step of 100,
    // the value 50 is at -17 and 100 is at 83, which is 34 before the right end.
    return last > 0 ? (width - RoomAtEnd) * float(value) / float(last) - width / 2 : 0;
}

void RewardTrack::Show(int64_t value, int collected, const std::vector<Step>& steps, Action<int, Vec2> onCollect) {
    int64_t last = 0;
    for (auto& step : steps) last = std::max(last, step.value);
    // Adding half the width turns the position back into a share of the gauge, so that the bar
    // ends exactly at the marks: 50 of 100 fills 100 / 234, not half.
    float share = last > 0 ? (XOf(std::min(value, last), last) + gaugeFrame->size.x / 2) / gaugeFrame->size.x : 0;
    // Reaching the last step fills the room after it too.
    gauge->value = value >= last && last > 0 ? 1 : share;

    while (marks->Children().size() > steps.size()) DestroyNow(marks->Children().back());
    while (marks->Children().size() < steps.size()) Instantiate(stepTemplate, marks);
    for (int number = 1; auto& step : steps) {
        Ptr<SceneObject> mark = marks->Children()[size_t(number - 1)];
        mark->name = std::to_string(number);
        mark->position.x = XOf(step.value, last);
        // With 2 collected, only step 3 can be due, even if the value has already reached step 4.
        bool isDue = value >= step.value && number == collected + 1;
        ShowStep(mark, step, /*isCollected=*/number <= collected, isDue,
            [mark, number, onCollect] { onCollect(number, GUIUtil::UIWorldToUIScreenPoint(mark->WorldPosition())); });
        ++number;
    }
}

void RewardTrack::ShowStep(Ptr<SceneObject> mark, const Step& step, bool isCollected, bool isDue, Action<> onClick) {
    using enum StateMarks::State;
    mark->Find("Label")->Get<TextLabel>()->text = ToNumberString(step.value);
    mark->Find("State")->Get<StateMarks>()->Set(isCollected ? Done : isDue ? Ready : Plain);
    auto slot = mark->Find("Reward");
    slot->Find("Icon")->Get<TextureView>()->texture = step.rewards.empty() ? nullptr : step.rewards[0].Icon();
    // The empty action replaces a handler left from an earlier call.
    slot->Get<PushButton>()->onClick = isDue ? onClick : Action<>([] {});
    auto touch = slot->Get<TouchEvents>();
    // The rewards are copied because the press comes after Show has returned, when the caller's
    // steps may be gone.
    touch->onPress = [slot, rewards = step.rewards, isDue] {
        if (isDue) return;
        auto preview = WidgetManager::Instance().Show<TooltipRewardPreview>();
        preview->Items = rewards;
        preview->UpdateView(slot);
    };
    touch->onRelease = [] { WidgetManager::Instance().Hide(TooltipRewardPreview::Id); };
}
