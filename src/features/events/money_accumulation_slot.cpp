/*
 * Fills one slot of an event list with a step's goal text, rewards and progress. The three
 * UpdateSlot overloads choose the text for their kind of event and pass the rest to the shared
 * Fill, which ends in UpdateButtonAndGage.
 */
#include "features/events/money_accumulation_slot.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "protocol/event.h"
#include "protocol/goal_event.h"

COMPONENT(MoneyAccumulationSlot, Component, (), (OnClickReward))

template<class Step>
void MoneyAccumulationSlot::Fill(
    const Step& step, const std::string& goalText, Action<> onClickSlot, Progress progress) {
    text->text = progress.completed ? "" : goalText;
    rewards->SetItems(TItems()
            .Add(TItemType::Equipment, step.Equipment)
            .Add(TItemType::Furniture, step.Furniture)
            .Add(TItemType::Artifact, step.Artifact)
            .Add(TItemType::Stuff, step.Stuff)
            .Add(TItemType::Ticket, step.Ticket)
            .Add(TItemType::Specialty, step.Specialty)
            .Add(TItem::Coins(step.Coin))
            .Add(TItem::Crystals(step.Crystal))
            .Add(TItem::Hearts(step.Heart)));
    onClick = std::move(onClickSlot);
    // Step is known at compile time, so the mark depends on which overload called Fill.
    crystalMark->SetActive(std::is_same_v<Step, Orvo::MoneyAchieveEventStep>);
    UpdateButtonAndGage(progress, step.GoalValue);
}

void MoneyAccumulationSlot::UpdateSlot(
    const Orvo::GoalItemEvent& event, const Orvo::GoalItemEventStep& step, Action<> onClickSlot, Progress progress) {
    // The key ends in the action's name, so each action needs a UI string of its own.
    std::string textID = "Event_GoalItem_" + Name(event.GoalItemEventAction);
    Fill(step, StringUtil::GetUIString(textID, std::to_string(step.GoalValue)), onClickSlot, progress);
}

void MoneyAccumulationSlot::UpdateSlot(const Orvo::GoalAchieveEvent& event, const Orvo::GoalAchieveEventStep& step,
    Action<> onClickSlot, Progress progress) {
    std::string textID = "Event_GoalAchieve_" + Name(event.GoalAchieveEventAction);
    Fill(step, StringUtil::GetUIString(textID, std::to_string(step.GoalValue)), onClickSlot, progress);
}

void MoneyAccumulationSlot::UpdateSlot(
    const Orvo::MoneyAchieveEventStep& step, Action<> onClickSlot, Progress progress) {
    Fill(step, StringUtil::GetUIString("Event_UsedDia"), onClickSlot, progress);
}

void MoneyAccumulationSlot::UpdateButtonAndGage(Progress progress, int goalValue) {
    bool isReached = progress.value >= goalValue;
    // Exactly one of the done mark, the button and the gauge is active. A reached goal with
    // canReward false keeps the gauge, which is then full.
    bool isDue = !progress.completed && isReached && progress.canReward;
    done->SetActive(progress.completed);
    button->SetActive(isDue);
    gauge->SetActive(!progress.completed && !isDue);
    // 30 of 120 gives 0.25, and 150 of 120 is held at 1 while the text shows both numbers. A goal
    // of 0 is reached at 0, which avoids a division by zero.
    gauge->value = isReached ? 1 : float(progress.value) / float(goalValue);
    gaugeText->text = Format("{0} / {1}", progress.value, goalValue);
}
