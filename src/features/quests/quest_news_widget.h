#pragma once
#include "features/quests/quest_action_slot.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// Slides out beside the quest panel when something that the player has done counts for a quest: the step with its new
// count and, once that is done, what comes next, or that the reward waits. A tap on it is a tap on the quest's face.
class QuestNewsWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Quest News Widget";
    static void Tell(Ref<QuestData> quest, int32_t step); // the quest has moved on. Talks, movies and fish come first
    void OnClickNews();

protected:
    void OnUpdateView() override;
    void OnBeginExpand() override;
    void OnUpdateState() override;
    bool HasEnded() const override;

private:
    static constexpr int32_t Reward = 0; // in a step's place
    void SetLine(Ref<QuestData> ofQuest, int32_t ofStep);
    void ChangeLine(Ref<QuestData> toQuest, int32_t toStep); // while it is on the screen

    Ref<QuestData> quest;
    int32_t step = 0;
    double lineEndsAt = 0;

    Child<QuestActionSlot> stepLine{"Child/Step"};
    Child<SceneObject> rewardLine{"Child/Reward"};
};
