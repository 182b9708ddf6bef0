#pragma once
#include "features/events/event_page.h"
#include "features/events/money_accumulation_slot.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/lists/scroll_grid.h"

// The page of an event with several steps, each with a reward. The player reaches them by repeating one kind of action,
// or by spending crystals. Some of these events must be bought first.
class AchieveEventView final : public EventPage {
public:
    AchieveEventView()
        : EventPage({PayEventType::GoalAchieveEvent, PayEventType::GoalItemEvent, PayEventType::MoneyAchieveEvent}) {}
    void UpdateView(Ref<EventData> event) override;
    void OnClickGoalItemPayButton();

private:
    // `fill` shows a step in a slot:  fill(slot, *step, onClickSlot, progress)
    template<class Event, class Fill> void ShowSteps(const Event& event, Fill fill);
    void UpdatePayButton();
    void CollectStepReward(int16_t step, Vec2 from);

    Child<TTimer> expireTimer{"Desc/Expire"}, refreshTimer{"Desc/Refresh"};
    Child<TextLabel> message{"Desc/Message"}, imageTitle{"Desc/ImageTitle"};
    Child<PriceView> payPrice{"Desc/Button"};
    Child<TButtonEnabler> payEnabler{"Desc/Button"};
    Child<ScrollGrid> slots{"Slots"};
    Ref<EventData> eventData;
};
