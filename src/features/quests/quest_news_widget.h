#pragma once
#include "features/quests/quest_action_slot.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// Slides out beside the quest panel when the player makes progress in a quest. Shows the step with its new count. If
// the step is done, it then shows the next one, or that the reward can be collected. Tapping the widget does the same
// as tapping the quest's slot.
class QuestNewsWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Quest News Widget";
    // Call this when the quest advances. Waits while a conversation or movie is running, or a fish is on the line.
    static void ShowProgress(Ref<QuestData> quest, int32_t step);
    void OnClickNews();

protected:
    void OnUpdateView() override;
    void OnBeginExpand() override;
    void OnUpdateState() override;
    bool ShouldClose() const override;

private:
    static constexpr int32_t Reward = 0; // represents the reward, in place of a step's number
    void SetLine(Ref<QuestData> ofQuest, int32_t ofStep);
    void ChangeLineAnimated(Ref<QuestData> toQuest, int32_t toStep); // changes the line while it is on the screen

    Ref<QuestData> quest;
    int32_t step = 0;
    double lineEndsAt = 0;

    Child<QuestActionSlot> stepLine{"Child/Step"};
    Child<SceneObject> rewardLine{"Child/Reward"};
};
